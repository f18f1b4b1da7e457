/*
 * Turns keys and numbers from the tables into sprites, models, texts and colours for the windows.
 * Sprites asked for by key or item go through GetSprite, which finds their atlas in
 * spriteAtlasNames; ReaFiles has to fill that map first, or keys are taken for bare sprite names.
 * The rows of constant names go round the atlases: SpriteRow makes a sprite straight from the
 * name. Models come from resource paths, some with a more general one to fall back on.
 */
#include "shell/hub/displays.h"
#include "data/tables/item_kinds.h"
#include "data/tables/rows/gear.h"
#include "engine/core/resources.h"
#include "engine/text/delimited.h"
#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include "engine/ui/text.h"
#include "framework/core/m_debug.h"
#include "framework/text/language_manager.h"
#include "windows/views.h"

// --- Sprites

static constexpr const char *attackTypes[] = {"", "tag_Near", "tag_Far", "tag_Magic"};
static constexpr const char *species[] = {"", "race_Lanternfolk", "race_Tidekin", "race_Skyborn"};
// Counted from 0, whereas the names of attack types and species begin at place 1.
static constexpr const char *damageKinds[] = {"tag_Near", "tag_Magic"};
// Places 0, 3 and 4 share one picture, and 1 and 5 another, so a cell's state can't be told from
// its sprite.
static constexpr const char *cellGrounds[] = {"well", "chosen", "panel", "well", "well", "chosen"};
static constexpr const char *consumables[] = {"diamond", "gold", "荣誉币", "体力", "playerExp"};
static constexpr const char *litAndUnlit[] = {"mark-star", "mark-no-star"};
// Place 0 is for one star, so callers subtract one: three stars take place 2, "quality-3".
static constexpr const char *cardFrames[] = {"quality-1", "quality-2", "quality-3",
                                             "quality-4", "quality-5", "quality-6"};
// The rows only view the arrays above, which therefore have to be static.
const SpriteRow HubDisplays::Tags{attackTypes}, HubDisplays::Races{species},
    HubDisplays::SpriteOfAttackType{damageKinds}, HubDisplays::SpriteOfBackpackBox{cellGrounds},
    HubDisplays::_ConsumablesIcon{consumables}, HubDisplays::_StarIcon{litAndUnlit},
    HubDisplays::_CardQualityIcon{cardFrames};

static std::map<std::string, std::string> spriteAtlasNames; // by key

void HubDisplays::ReaFiles()
{
    for (const std::string &file : Resources::in("File")) {
        // The first part is the atlas and the rest are its keys: "roles:a:b" enters a and b under
        // roles. A key that is listed twice keeps the atlas that was read first.
        const auto names = split(Resources::text("File/" + file).value_or(""), ":");
        for (const std::string &key : std::span(names).subspan(1))
            spriteAtlasNames.try_emplace(key, names[0]);
    }
}

std::string HubDisplays::GetSpriteAlatsName(const std::string &name)
{
    const auto atlas = spriteAtlasNames.find(name);
    return atlas == spriteAtlasNames.end() ? "" : atlas->second;
}

Sprite HubDisplays::GetSprite(const std::string &key)
{
    const std::string atlas = GetSpriteAlatsName(key);
    const Sprite sprite = atlas.empty() ? key : atlas + '/' + key;
    // An empty key is returned as it is, without an error or the placeholder, so a caller may ask
    // for no picture.
    if (key.empty() || sprite.exists())
        return sprite;
    MDebug::LogError("出错的key" + key);
    return "name_xinjuese";
}

Sprite ResoucesLoadSprite::operator[](const std::string &key) const
{
    return HubDisplays::GetSprite(key);
}

Sprite HubDisplays::GetSprite(ItemId ID, bool remove)
{
    const std::string icon = GetItemsIcon(ID);
    // Only the last underscore and what follows are cut, so "a_b_2" becomes "a_b". Without an
    // underscore rfind() gives npos and the whole name stays.
    return GetSprite(remove ? icon.substr(0, icon.rfind('_')) : icon);
}

Sprite HubDisplays::numbered(const char *key, int number)
{
    return GetSprite(key + toText(number));
}

std::string HubDisplays::GetItemsIcon(ItemId itemId)
{
    return EnumOfItems::GetItemsType(itemId.id, ItemType::Icon);
}

std::string HubDisplays::GetItmeName(ItemId itemId)
{
    return EnumOfItems::GetItemsType(itemId.id, ItemType::Name);
}

// --- Models

// A hero who fights as a boss ("bosses/Pim") looks as ever.
const Object *HubDisplays::GetRoleModel(const std::string &ModelName)
{
    // Without a slash rfind() gives npos, and adding one wraps it to 0, so a plain name is used
    // whole.
    return Resources::pattern("figures/" + ModelName.substr(ModelName.rfind('/') + 1));
}

const Object *HubDisplays::GetDRoleModel(const std::string &ModelName)
{
    // A speaker's own figure wins over the hero's, and is looked for under the full name, with any
    // folder in it.
    const std::string speaker = "figures/speakers/" + ModelName;
    return Resources::has(speaker) ? Resources::pattern(speaker) : GetRoleModel(ModelName);
}

const Object *HubDisplays::GetCardEffect(const std::string &cardIcon)
{
    const std::string path = "UIPrefabs/" + cardIcon;
    return Resources::has(path) ? Resources::pattern(path) : Resources::pattern("UIPrefabs/card");
}

void HubDisplays::SetCardEffect(Object &parent, const std::string &cardIcon)
{
    // The first child is taken for the old effect, whatever it is, so the parent should hold
    // nothing else in that place. It goes even when no new effect is found.
    if (Object *old = parent.child(0))
        old->destroyNow();
    if (const Object *effect = GetCardEffect(cardIcon))
        effect->copy(&parent);
}

// --- Cells

void HubDisplays::CreatBackpackCell(const Object &Cell, Object &ParentNode, int Begin, int Num, int RowNum,
                                    const CreatBackpackCellSuccessEvent &events, const std::string &CellName)
{
    // The cell is switched on before the caller's function runs, so that function may hide it
    // again.
    const auto show = [&](Object &cell) {
        cell.setActive(true);
        if (events)
            events(cell);
    };
    ::CreatBackpackCell(Cell, ParentNode, Begin, Num, RowNum, show, CellName);

    const auto grid = ParentNode.get<GridLayout>();
    // A grid that fits its own size is left alone, and a RowNum below 1 would divide by zero
    // further down.
    if (!grid || grid->fitWidth || grid->fitHeight || RowNum < 1)
        return;
    const Padding &edge = grid->padding;
    // Everything below the parent counts, also cells of earlier calls. The division is one of
    // integers and drops an unfinished row: 12 children in rows of 5 give 2.
    const float columns = float(RowNum), fullRows = float(ParentNode.childCount() / RowNum);
    // There is one gap fewer than columns: five cells of 100, a spacing of 10 and 20 of padding in
    // all make 560.
    const float width = grid->cellSize.x * columns + grid->spacing.x * (columns - 1) + edge.left + edge.right;
    const float height = ParentNode.childCount() % RowNum
                             ? grid->cellSize.y * (fullRows + 1)
                             : (grid->cellSize.y + edge.top + edge.bottom) * fullRows;
    ParentNode.getOrAdd<RectTransform>().setSize({width, height});
}

// --- Rules of display

void HubDisplays::SetCardQuailty(Image &cardQuity, int cardStart)
{
    // No stars show the ground of an empty cell. A number outside the row gives an empty sprite,
    // and the image then keeps what it had.
    if (const Sprite frame = cardStart == 0 ? SpriteOfBackpackBox[3] : _CardQualityIcon[cardStart - 1])
        cardQuity.setSprite(frame);
}

void HubDisplays::SetZecNameColor(const ZectersData &zec, Text &zecName)
{
    static constexpr uint32_t colours[] = {0x63D27E, 0x62B0FF, 0xD27BFF, 0xFFA500, 0xFF5A50};
    zecName.set(zec.LName());
    // Outside 1 to 5 the text keeps its former colour, which matters where one text is used for
    // several items in turn.
    if (zec.Quality >= 1 && zec.Quality <= 5)
        zecName.setColor(Color::hex(colours[zec.Quality - 1]));
}

void HubDisplays::ShowPrisonStar(const std::vector<Ref<Image>> &yellowStarUI, int yellowStar)
{
    // The number is counted down past zero along the row: with 2 of 5, the first two are lit and
    // the other three are not.
    for (const Ref<Image> &star : yellowStarUI)
        star->setSprite(_StarIcon[yellowStar-- > 0 ? 0 : 1]);
}

static std::string textOfRow(std::initializer_list<const char *> keys, int place)
{
    // The cast turns a negative place into a huge one, so a single comparison guards both ends.
    // Rarity 0 arrives here as -1 and gives an empty text.
    return size_t(place) < keys.size() ? LanguageManager::GetText(keys.begin()[place]) : "";
}

std::string HubDisplays::GetRoleQuality(int Rarity)
{
    return textOfRow({"kqe_214", "kqe_215", "kqe_216", "kqe_217", "kqe_218"}, Rarity - 1);
}

std::string HubDisplays::ShowSkillType(int skillType)
{
    return textOfRow({"kqe_94", "kqe_94", "kqe_94", "kqe_94", "kqe_95", "kqe_94", "kqe_96"}, skillType - 1);
}

std::string HubDisplays::RankDescrib(int grade)
{
    return textOfRow({"rvo_65", "rvo_66", "rvo_67", "rvo_68", "rvo_69"}, grade);
}
