/*
 * Turns paths below one folder into texts and templates, and keeps a template that was read in a
 * table, so that the next request for its path gets the same shared pattern. A text given to
 * write() goes before a file of the same path. pattern(), keep() and make() reach the table
 * through borrow(), which does the reading. unloadUnused() drops the entries whose pattern nobody
 * else holds, except those that keep() has marked.
 */
#include "engine/core/resources.h"
#include "engine/core/log.h"
#include "engine/core/mistakes.h"
#include "engine/core/object.h"
#include "engine/core/shipped_file.h"
#include "engine/core/template_reader.h"
#include <algorithm>
#include <filesystem>
#include <unordered_map>

// The file of a path: as it stands, or with one of the endings of texts and templates.
static std::optional<std::string> fileOf(const std::string &path)
{
    std::string file = Resources::folder + "/" + path;
    const size_t bare = file.size();
    for (const char *ending : {"", ".xml", ".txt", ".json"}) {
        // Replaces the ending tried before: "ui/menu" is tried bare, then as "ui/menu.xml",
        // "ui/menu.txt" and "ui/menu.json", and the first regular file wins. A folder called
        // "ui/menu" doesn't count.
        file.replace(bare, file.npos, ending);
        if (std::error_code none; std::filesystem::is_regular_file(file, none))
            return file;
    }
    return {};
}

std::optional<std::string> Resources::text(const std::string &path)
{
    if (const auto file = fileOf(path))
        return readShippedFile(*file);
    Log::warning("no resource " + path);
    return {};
}

std::vector<std::string> Resources::in(const std::string &path)
{
    std::vector<std::string> names;
    std::error_code none;
    // A folder that can't be opened gives an empty list, for the error code keeps the iterator
    // from throwing.
    for (const auto &entry : std::filesystem::directory_iterator(folder + "/" + path, none))
        names.push_back(entry.path().stem().string());
    std::sort(names.begin(), names.end());
    return names;
}

// --- Templates

namespace {
struct KnownTemplate {
    std::shared_ptr<const Object> pattern; // none: it is missing, or is being read
    bool stays = false;
};
auto &knownTemplates = *new std::unordered_map<std::string, KnownTemplate>;
auto &writtenTemplates = *new std::unordered_map<std::string, std::string>;
}

void Resources::write(const std::string &path, std::string text)
{
    writtenTemplates[path] = std::move(text);
}

static Object *readFor(const std::string &path)
{
    if (const auto written = writtenTemplates.find(path); written != writtenTemplates.end())
        return readTemplate(path, written->second);
    const auto file = fileOf(path);
    return file ? readTemplate(*file, readShippedFile(*file).value_or("")) : nullptr;
}

bool Resources::has(const std::string &path)
{
    const auto known = knownTemplates.find(path);
    return (known != knownTemplates.end() && known->second.pattern) || fileOf(path);
}

std::shared_ptr<const Object> Resources::borrow(const std::string &path)
{
    // The entry is made before the reading, so a template that asks for itself while it is read
    // gets none here instead of reading itself without end.
    if (const auto [known, isNew] = knownTemplates.try_emplace(path); !isNew)
        return known->second.pattern;
    Object *made = readFor(path);
    if (!made) {
        Mistakes::report("no template " + path);
        return nullptr;
    }
    if (layOut)
        layOut(*made);
    return knownTemplates[path].pattern = std::shared_ptr<Object>(made, dropTemplate);
}

Maybe<const Object> Resources::pattern(const std::string &path)
{
    return Maybe(borrow(path).get());
}

Maybe<const Object> Resources::keep(const std::string &path)
{
    const Maybe<const Object> found = pattern(path);
    knownTemplates[path].stays = true;
    return found;
}

Maybe<Object> Resources::make(const std::string &path, Object *parent)
{
    const auto found = borrow(path);
    return Maybe(found ? &found->copy(parent) : nullptr);
}

void Resources::unloadUnused()
{
    // A count of 1 means that only the table holds the pattern. A missing template has a count of
    // 0, so its entry stays and it isn't searched for or reported again.
    std::erase_if(knownTemplates, [](const auto &known) {
        return !known.second.stays && known.second.pattern.use_count() == 1;
    });
}
