#include "engine/ui/sprite.h"
#include "engine/core/mistakes.h"
#include "engine/core/resources.h"
#include "engine/draw/picture.h"
#include "engine/ui/icon.h"
#include "engine/ui/image.h"
#include "engine/world/portrait.h"
#include <optional>
#include <unordered_map>

struct Sprite::Entry {
    std::string name;
    std::shared_ptr<const Picture> picture;
    mutable std::optional<Portrait> portrait; // looked for when it is first drawn
};

// Drawn ones are as large as a cell of an item grid.
static constexpr Vec2 DrawnSize{100, 100};

Sprite::Sprite(std::string_view name)
{
    if (name.empty())
        return;
    static auto &all = *new std::unordered_map<std::string, Entry>; // its entries never move
    const auto [found, isNew] = all.try_emplace(std::string(name));
    entry = &found->second;
    if (!isNew)
        return;
    found->second.name = name;
    const std::string file = "sprites/" + found->first + ".png";
    if (Resources::has(file))
        found->second.picture = Picture::load(Resources::folder + "/" + file);
    else if (Mistakes::areWatched() && !exists())
        Mistakes::note("no sprite is named " + entry->name); // steps draw nothing, so they are told now
}

bool Sprite::exists() const
{
    return entry && (picture() || Image::isSurface(name()) || portrait() || hasIcon(name()));
}

const std::string &Sprite::name() const
{
    static const std::string none;
    return entry ? entry->name : none;
}

Vec2 Sprite::size() const
{
    const Picture *own = picture();
    return own ? Vec2{float(own->width()), float(own->height())} : entry ? DrawnSize : Vec2{};
}

const Picture *Sprite::picture() const
{
    return entry ? entry->picture.get() : nullptr;
}

const Portrait *Sprite::portrait() const
{
    if (entry && !entry->portrait)
        entry->portrait = Portrait::named(entry->name);
    return entry && !entry->portrait->figure.empty() ? &*entry->portrait : nullptr;
}

bool parseField(std::string_view text, Sprite &value)
{
    value = Sprite(text);
    return true;
}

void formatField(Sprite value, std::string &out)
{
    out += value.name();
}
