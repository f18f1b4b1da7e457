/*
 * Builds power gems from table rows, fuses three into one, prices, names and sorts them, and keeps
 * the loose ones in `skinPowerGemList`. New, fused and loaded gems alike start in
 * `CreatePowerGem`, which fills in what the row fixes, and the caller then adds the attributes. A
 * gem's first attribute is its main one, and sorting relies on that place. Gems are shared
 * pointers and are told apart by pointer, so two gems with equal values remain two. Adding,
 * removing and fusing write the list to the archive at once, and `created` reads it back.
 */
#include "data/save/m_player_prefs.h"
#include "data/save/save_data_manager.h"
#include "data/save/save_key.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/gear.h"
#include "engine/core/log.h"
#include "engine/store/preferences.h"
#include "engine/text/delimited.h"
#include "framework/core/m_debug.h"
#include "framework/text/text.h"
#include "inventory/gear/power_gem_data_manager.h"
#include "inventory/odds.h"
#include "inventory/save_datas.h"

COMPONENT(PowerGemDataManager)

using Gem = PowerGemDataManager::Gem;
using Gems = PowerGemDataManager::Gems;

static constexpr int attributeIds = 28;
static const std::string startFlag = "InitPowerGem";

// The flag once marked the first start, which emptied the list. A restored archive may hold gems by then.
void PowerGemDataManager::created()
{
    preferences().setString(startFlag, "false");
    preferences().save();
    skinPowerGemList = SaveDatas::Instance().ReadSkinPowerGemList();
}

// --- Making gems

std::shared_ptr<const PowerGemData> PowerGemDataManager::FindPowerGem(int id)
{
    return DataManager::PowGems.find(id);
}

std::shared_ptr<const PowerGemAttributeXML> PowerGemDataManager::FindPowerGemAttribute(int id)
{
    return DataManager::PowerAttribute.find(&PowerGemAttributeXML::ID, id);
}

// An id without a row gives a blank gem, not null, so callers can fill in the result unchecked.
// The attributes start empty in both cases.
Gem PowerGemDataManager::CreatePowerGem(int id)
{
    const auto row = FindPowerGem(id);
    return std::make_shared<SkinPowerGemData>(
        row ? SkinPowerGemData{row->ID, row->Level, row->Type, row->Rarity, {}} : SkinPowerGemData());
}

static float drawnValue(float low, float high)
{
    // Rounds to one decimal: a draw of 3.14 becomes 31.4, then 31, then 3.1.
    return std::round(Draws::between(low, high) * 10) / 10;
}

float PowerGemDataManager::getRandomMainAttribute(const std::string &range)
{
    // The range is written as "low,high". A text with a single number serves as both ends and
    // fixes the value, and an end that is no number counts as 0.
    const auto ends = split(range, ",");
    return drawnValue(toFloat(ends.front()).value_or(0), toFloat(ends.back()).value_or(0));
}

static AttributeSaveData drawnAttribute(int id)
{
    const auto row = PowerGemDataManager::FindPowerGemAttribute(id);
    // An id without a row still yields an attribute, with the value 0.
    return {id, row ? drawnValue(row->ValueMin, row->ValueMax) : 0};
}

Gem PowerGemDataManager::CreateNewPowerGem(int id)
{
    const Gem gem = CreatePowerGem(id);
    const auto row = FindPowerGem(id);
    if (!row)
        return gem;
    // The main attribute has to go in first, since sorting reads the front one as the main one.
    gem->Attribute.push_back({row->Attribute, getRandomMainAttribute(row->AttributeProb)});
    // A gem has as many attributes as its rarity says: rarity 3 gets the main one and two drawn
    // ones, rarity 1 only the main one. The draws are independent, so an id can come up twice.
    for (int gained = 1; gained < gem->Rarity; ++gained)
        gem->Attribute.push_back(drawnAttribute(Draws::upTo(1, attributeIds)));
    return gem;
}

// --- The bag

void PowerGemDataManager::AddPowerGemToPackage(const Gem &gem)
{
    skinPowerGemList.push_back(gem);
    SaveDatas::Instance().SaveSkinPowerGemList();
}

// The gem comes by value because a reference to an element of the list would change while
// std::erase shifts the elements.
void PowerGemDataManager::RemovePowerGems(Gem gem)
{
    std::erase(skinPowerGemList, gem);
    SaveDatas::Instance().SaveSkinPowerGemList();
}

int PowerGemDataManager::GetPowerGemSellPrice(const SkinPowerGemData &gem)
{
    // The price hangs on level and rarity alone, so the first row that matches both will do,
    // whatever its id. Without such a row the gem is worth 0.
    for (const auto &[id, row] : DataManager::PowGems)
        if (row->Level == gem.Level && row->Rarity == gem.Rarity)
            return row->Price;
    Log::error("未找到该宝石的价格");
    return 0;
}

// --- Fusing

int PowerGemDataManager::getFusionPrice(int Level, int Rarity)
{
    // Rarity 1 makes the step 0, which leaves only 50 * Level. For level 2 and rarity 3 the step
    // is 2, the growth is 2 to the power 2.036, cut to 4, and the price is 12000 + 50 * 2 * 3 * 4
    // = 13200.
    const int step = Rarity - 1;
    const int growth = int(std::pow(float(Level), 1.018f * float(step)));
    return step * step * 3000 + 50 * Level * Rarity * growth;
}

// The weights of the targets are percents, either whole or with one decimal.
static int targetOf(const PowerGemData &row)
{
    // Draw and weights are both counted in tenths of a percent, so that one comparison serves both
    // notations. The weights "70,30" become 700 and 300, and a whole draw of 70 becomes 700, which
    // falls to the second target.
    const auto targets = split(row.ComposeTarget, ","), weights = split(row.ComposeProb, ",");
    const bool isFine = row.ComposeProb.find("0.") != std::string::npos;
    const int draw = isFine ? int(std::round(Draws::between(0, 99.9f) * 10)) : Draws::upTo(0, 99) * 10;
    const int place = placeInShares(draw, weights, [](const std::string &weight) {
        return int(std::round(toFloat(weight).value_or(0) * 10));
    });
    // The place can lie past the targets, for instance when the weights do not add up to 100. The
    // id is then 0, and the fusion gives up if no row has it.
    if (size_t(place) < targets.size())
        return toInt(targets[size_t(place)]).value_or(0);
    MDebug::LogError("未找到");
    return 0;
}

Gem PowerGemDataManager::FusionPowerGem(const std::array<Gem, 3> &picks)
{
    // The picks must be three different gems from the bag with the same level and rarity, though
    // their ids may differ. The null test comes first and all_of stops at the first failure, so
    // `picks[0]` is not read through when it is null.
    const bool areAlike = std::ranges::all_of(picks, [&](const Gem &gem) {
        return gem && std::ranges::count(picks, gem) == 1 && std::ranges::count(skinPowerGemList, gem) &&
               gem->Level == picks[0]->Level && gem->Rarity == picks[0]->Rarity;
    });
    // The row of the first pick stands for all three: it gives the odds of the target, the range
    // of the main value and the ids for the further attributes. The order of the picks therefore
    // matters when their ids differ.
    const auto row = areAlike ? FindPowerGem(picks[0]->ID) : nullptr;
    const auto target = row ? FindPowerGem(targetOf(*row)) : nullptr;
    if (!target)
        return nullptr;
    const Gem gem = CreatePowerGem(target->ID);
    gem->Attribute.push_back({target->Attribute, getRandomMainAttribute(row->AttributeProb)});
    const auto gained = split(row->AddId, ",");
    if (row->AddId.empty() && gem->Rarity > 1)
        MDebug::LogError("读取xml失败");
    for (int i = 1; i < gem->Rarity; ++i)
        gem->Attribute.push_back(drawnAttribute(toInt(anyOf(gained)).value_or(0)));
    // The picks go only once the new gem is complete, so a fusion that fails leaves the bag as it
    // was. The call below then saves the loss and the gain in one write. The fusion price is not
    // charged here.
    for (const Gem &pick : picks)
        std::erase(skinPowerGemList, pick);
    AddPowerGemToPackage(gem);
    return gem;
}

// --- Names

std::string PowerGemDataManager::PowerGemRarityName(int rarity)
{
    return rarity >= 1 && rarity <= 4 ? text("gem_rarity_" + toText(rarity)) : "";
}

std::string PowerGemDataManager::powGemAttributeName(int attributeId)
{
    // The names repeat after every seven ids: 1, 8, 15 and 22 share the first name, and 7 and 28
    // the seventh. An id outside the range has an empty name.
    const bool exists = attributeId >= 1 && attributeId <= attributeIds;
    return exists ? text("gem_attribute_" + toText((attributeId - 1) % 7 + 1)) : "";
}

// --- Lists

std::vector<int> PowerGemDataManager::FindPowGemAttributeWithType(PowerGemAttributeType type)
{
    // The type is the index into these names, so their order has to follow the enum. They are
    // compared with the text in the attribute table and must match it exactly.
    static constexpr const char *names[] = {"全部",     "攻击力",   "生命值", "闪避",
                                            "魔法防御", "物理防御", "暴击率", "暴击伤害"};
    std::vector<int> ids;
    for (const auto &row : DataManager::PowerAttribute)
        if (row->Attribute == names[size_t(type)])
            ids.push_back(row->ID);
    return ids;
}

static float sumOf(const SkinPowerGemData &gem, const std::vector<int> &attributes)
{
    float sum = 0;
    for (const auto &[id, value] : gem.Attribute)
        if (std::ranges::count(attributes, id))
            sum += value;
    return sum;
}

float PowerGemDataManager::FindTotalPowerGemAttributeValue(const SkinPowerGemData &gem,
                                                           PowerGemAttributeType type)
{
    return sumOf(gem, FindPowGemAttributeWithType(type));
}

std::vector<int> PowerGemDataManager::GetSameLevelID(int level)
{
    std::vector<int> ids;
    for (const auto &[id, row] : DataManager::PowGems)
        if (row->Level == level)
            ids.push_back(id);
    return ids;
}

Gems PowerGemDataManager::JointsortPowerGemList(Gems gems, PowerGemAttributeType type, int isRarityFirst)
{
    // The gems came by value, so sorting them leaves the order of the bag alone.
    const auto wanted = FindPowGemAttributeWithType(type); // none for all kinds: all sums are alike then
    // Negated keys put the larger ones first. With `isRarityFirst` set, rarity 3 at level 2 comes
    // before rarity 2 at level 5, and otherwise after it. Further ties go by the lower main id,
    // then the higher main value, and full ties keep their order.
    std::ranges::stable_sort(gems, {}, [&](const Gem &gem) {
        const auto main = gem->Attribute.empty() ? AttributeSaveData() : gem->Attribute.front();
        const auto [first, second] =
            isRarityFirst ? std::pair(gem->Rarity, gem->Level) : std::pair(gem->Level, gem->Rarity);
        return std::tuple(-sumOf(*gem, wanted), -first, -second, main.ID, -main.Value);
    });
    return gems;
}

// --- Saves

static const std::string PowGemSaving = SaveKey::GetEnumIntValue(SAVE_KEY_ENUM::能量宝石);

void SaveDatas::SaveSkinPowerGemList(Given<SkinPowerGemData> gems)
{
    // Without a list given, the whole bag is written. The semicolon separates the records, so no
    // record may contain one.
    std::vector<std::string> records;
    for (const Gem &gem : gems ? *gems : PowerGemDataManager::Instance().skinPowerGemList)
        records.push_back(gem->ToString());
    SaveDataManager::SaveData(PowGemSaving, join(records, ";"));
}

Gems SaveDatas::ReadSkinPowerGemList()
{
    Gems gems;
    for (const std::string &record : split(SaveDataManager::GetGameArchiveDic(PowGemSaving), ";")) {
        // An empty archive can split into one empty record, which must not turn into a gem.
        if (record.empty())
            continue;
        // Only the id and the attributes are taken from the record. Level, type and rarity come
        // from the present table, so a changed row also changes gems saved earlier, while their
        // rolled values stay.
        SkinPowerGemData saved = SkinPowerGemData::Parse(record);
        gems.push_back(PowerGemDataManager::CreatePowerGem(saved.ID));
        gems.back()->Attribute = std::move(saved.Attribute);
    }
    return gems;
}

void PowerGemDataManager::ResetSaveList()
{
    preferences().setString(startFlag, "true");
    MPlayerPrefs::DeleteKey("dsdfwee45ew5154dq1");
    // The list is written as it stands, not emptied.
    SaveDatas::Instance().SaveSkinPowerGemList();
}

// --- For the test panels

static void addAnyGem(PowerGemDataManager &bag)
{
    // Picks among the level 1 gems, so the table needs at least one. Each call also saves the bag.
    bag.AddPowerGemToPackage(
        PowerGemDataManager::CreateNewPowerGem(anyOf(PowerGemDataManager::GetSameLevelID(1))));
    MDebug::Log("能量宝石数量:" + std::to_string(bag.skinPowerGemList.size()));
}

void PowerGemDataManager::TestCreatePowerGem()
{
    for (int i = 0; i < 10; ++i)
        addAnyGem(*this);
}

void PowerGemDataManager::TestCreateTwoPowerGem()
{
    addAnyGem(*this);
}
