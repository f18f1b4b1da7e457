/*
 * Fills a tile from goods, a hero, gear or a card, and tells its name in a bubble. The overloads
 * turn their row into a Look and hand it to show(const Look &), which sets every part anew, so
 * whatever a caller adds, such as a tick or a tag, has to come after it. The bubble is one object
 * shared by all cells: tell() fills and places it, letGo() hides it, and the pointer methods tie
 * both to a finger that goes down and up.
 */
#include "ui/kit/item_cell.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/maps.h"
#include "engine/core/resources.h"
#include "engine/ui/canvas.h"
#include "framework/notice/toast.h"
#include "inventory/goods_look.h"
#include "ui/kit/kit.h"
#include "windows/ui_manager_base.h"
#include "windows/views.h"

COMPONENT(ItemCell)

// Never more than there is: 1,390,000 are "1.3M".
std::string shortCount(int64_t count)
{
    constexpr int64_t thousand = 1000, million = 1'000'000;
    // Up to 99,999 the number is written in full, and 100,000 is the first to become "100K". The
    // divisions cut off the rest, so nothing is rounded up.
    if (count < 100 * thousand)
        return toText(count);
    if (count < million)
        return toText(count / thousand) + "K";
    // 1,390,000 gives 13 tenths and so "1.3M", while 2,000,000 gives 20 and drops the zero: "2M".
    // From ten millions on the tenth is left out: 12,700,000 is "12M".
    const int64_t tenths = count / (million / 10);
    return toText(tenths / 10) + (tenths < 100 && tenths % 10 ? "." + toText(tenths % 10) : "") + "M";
}

// Some windows write a count beside its tile.
static bool isInside(const Text &count)
{
    const Rect own = count.rect().inParent(), tile = count.object().parent()->get<RectTransform>()->rect();
    return own.x >= tile.x && own.y >= tile.y && own.right() <= tile.right();
}

void ItemCell::show(const Look &look)
{
    frame_->setSprite(look.quality > 0 ? SpriteOfQuality(look.quality) : "slot");
    icon->setSprite(look.icon);
    icon->setVisible(bool(look.icon));
    // A thing stands above its stars or its count. Stars may lie before a face. What only marks an empty slot
    // is small.
    const bool isMark = look.quality == 0 && look.name.empty();
    // The foot is the part of the tile kept free below the icon. A count inside the tile comes
    // first, then stars unless the icon is a portrait. A mark keeps 0.16 free on all sides, so it
    // spans 0.16 to 0.84.
    const float edge = isMark ? 0.16f : 0, foot = !look.count.empty() && isInside(*count)   ? 0.2f
                                                  : look.stars > 0 && !look.icon.portrait() ? 0.15f
                                                                                            : edge;
    icon->rect().setAnchors({edge, foot}, {1 - edge, 1 - edge});
    stars->show(look.stars);
    stars->setVisible(look.stars > 0);
    count->set(look.count);
    count->setColor(Theme::Text);
    level->set(look.level);
    caption->set(look.name);
    for (const Ref<Object> &mark : {chosen, tick, lock, Dot, Ref<Object>(object().find("Enough"))})
        mark->setActive(false);
    setTag("");
    setGrey(false);
    // Otherwise a cell that is filled again would tell where to find its former item.
    source.clear();
}

void ItemCell::show(int id, int64_t amount, int quality)
{
    const GoodsLook look = GoodsLook::of(id, quality);
    // A count and stars would share the foot of the tile, so a counted thing shows no stars.
    const bool isCounted = amount > 1;
    show({look.icon, look.name, look.quality, isCounted ? 0 : look.stars,
          isCounted ? shortCount(amount) : ""});
}

void ItemCell::show(const HeroData &hero)
{
    const int quality = GoodsLook::of(hero.RoleID).quality;
    show({hero.RoleIcon, hero.LRoleName(), quality, hero.Quality, "", toText(hero.Level)});
}

void ItemCell::show(const EquipmentData &piece)
{
    show({piece.Icon, piece.LName(), piece.Quality, piece.Quality, "",
          piece.Level > 0 ? "+" + toText(piece.Level) : ""});
}

void ItemCell::show(const RunesData &rune)
{
    show({rune.Icon, rune.LName(), rune.Quality, rune.Quality, "", toText(rune.Level)});
}

void ItemCell::show(const ZectersData &zecter)
{
    show({zecter.Icon, zecter.LName(), GoodsLook::of(zecter.ID, zecter.Quality).quality, zecter.Quality});
}

// A card of the highest quality shines instead. Its picture fills it.
void ItemCell::show(const CardData &card)
{
    show({card.icon, card.Lname(), card.Quality, card.Quality < 6 ? card.Quality : 0});
    // Has to follow show(), which has just set the anchors by stars and edge.
    icon->rect().setAnchors({0, 0}, {1, 1});
}

void ItemCell::showNeed(int id, int needed)
{
    const GoodsLook look = GoodsLook::of(id);
    const int owned = ItemsManager::Instances().GetItems(id);
    // Two numbers share the room of one. Thousands are exact enough for what is plenty, and for a round need.
    const auto inThousands = [](int amount) {
        return amount >= 10'000 && amount < 100'000 ? toText(amount / 1000) + "K" : shortCount(amount);
    };
    // Owned is cut to whole thousands before it is compared, so a shortened number never looks
    // like too few. 12,345 of 500 reads "12K/500", but 12,345 of 12,100 keeps its digits, as
    // 12,000 would not reach the price.
    const bool isRound = needed % 1000 == 0, isPlenty = owned / 1000 * 1000 >= needed;
    const std::string held = isRound || isPlenty ? inThousands(owned) : shortCount(owned),
                      price = isRound ? inThousands(needed) : shortCount(needed);
    // When the player has enough, that number is grey, and the price stands out.
    const bool isEnough = owned >= needed;
    // The tag greys only the owned part; the price takes the colour set below. That colour,
    // "Enough" and the source all come after show(), which resets them.
    show({look.icon, look.name, look.quality, 0,
          isEnough ? "<color=#A9B0C4>" + held + "/</color>" + price : held + "/" + price});
    count->setColor(isEnough ? Theme::Good : Theme::Bad);
    object().find("Enough")->setActive(isEnough);
    if (const auto stage = MapDataManager::stageWith(id))
        source = "\n" + text("item_in_story", stage->MapChapter);
}

void ItemCell::setTag(const std::string &words)
{
    tag->set(words);
    tag->object().parent()->setActive(!words.empty());
}

void ItemCell::setGrey(bool on)
{
    for (const Ref<Image> &image : {frame_, icon})
        image->setMaterial(on ? "grey" : "");
}

// One bubble serves all cells. It lies on the canvas itself, where no list cuts it off.
static Ref<Object> bubble;
// The cell that spoke last. hidden() compares itself with it, so that a cell going away does not
// close the bubble of another.
static Ref<ItemCell> named;

void ItemCell::TellName()
{
    tell(false);
}

void ItemCell::tell(bool isHeld)
{
    if (caption->text().empty())
        return;
    named = this;
    if (!bubble)
        bubble = Resources::make("parts/NameBubble", &UIManagerBase::Instances->object());
    bubble->get<Toast>()->stays = isHeld;
    const Ref<Text> words = bubble->getBelow<Text>(true);
    words->set(caption->text() + source);
    const Rect cell = rect().onCanvas();
    constexpr float widest = 460;
    const float width = std::min(words->preferredWidth(), widest);
    // How far the bubble may stand from the middle of the screen with 24 to spare. On a screen
    // 1080 wide, a bubble of 300 may move 540 - 150 - 24 = 366 to either side.
    const Vec2 room = Canvas::screenSize() / 2 - Vec2{width / 2 + 24, words->preferredHeight(width) + 24};
    bubble->setPosition({clamp(cell.center().x, -room.x, room.x), std::min(cell.top() + 6, room.y), 0});
    // Switched off first, so that a bubble still open from another cell is shown anew at its new
    // place.
    bubble->setActive(false);
    bubble->setActive(true);
}

void ItemCell::letGo()
{
    if (bubble)
        bubble->setActive(false);
}

// The bubble does not stay behind over another window.
void ItemCell::hidden()
{
    if (named == this)
        letGo();
}

bool ItemCell::takes(Pointer::Kind kind) const
{
    const auto button = get<Button>();
    // Only a cell whose single click operation is TellName reacts to being held. The size is
    // checked before front(), which needs at least one entry.
    return (kind == Pointer::Down || kind == Pointer::Up) && button && button->answers() &&
           button->onClick.size() == 1 && button->onClick.front().operation == "TellName";
}

void ItemCell::pointer(Pointer::Kind kind, const Pointer &)
{
    kind == Pointer::Down ? hold() : letGo();
}
