/*
 * Keeps the player's SDK goods in memory and in the player's saved settings. LoadConfig must run
 * first: it fills the list from the configuration and adds the saved count and level of each item.
 * Later changes go through find, are saved at once and, except for SynchronizeItem, are then told
 * through LGameEventDispatcher. LRank does the same kind of saving for the day's best results.
 */
#include "sdk/items/items.h"
#include "engine/core/time.h"
#include "engine/text/dates.h"
#include "sdk/common/config_file.h"
#include "sdk/common/l_log.h"
#include "sdk/common/player_utils.h"
#include "sdk/items/game_events.h"
#include <algorithm>

// The saved text is the scrambled form and is taken over as it is. The fallback goes in scrambled
// as well, so a key that was never saved gives back the fallback's number.
static ScrambledInt stored(const std::string &key, ScrambledInt otherwise)
{
    otherwise.scrambled = LPlayerUtils::GetString(key, otherwise.scrambled);
    return otherwise;
}

void LItem::Init()
{
    Count = stored(KEY_COUNT + std::to_string(itemId), 0);
    Level = stored(KEY_LEVEL + std::to_string(itemId), 1);
    if (Count.scrambled.empty())
        LLog::e("item of : " + name + "_and id is_" + std::to_string(itemId) + " cout str is null");
}

void LItem::Save() const
{
    LPlayerUtils::Save(KEY_COUNT + std::to_string(itemId), Count.scrambled);
    LPlayerUtils::Save(KEY_LEVEL + std::to_string(itemId), Level.scrambled);
}

LItemManager &LItemManager::Instance()
{
    static LItemManager manager;
    return manager;
}

void LItemManager::LoadConfig()
{
    for (LItem &item : LFileUtil::loadConfig<LItem>("items")) {
        item.Init();
        // Of two entries with one id the later wins, but in the place of the earlier. A second
        // LoadConfig therefore refreshes the items and does not double them.
        if (LItem *known = find(item.itemId)) {
            LLog::w("存在相同的物品信息 : " + std::to_string(item.itemId));
            *known = std::move(item);
        } else {
            items.push_back(std::move(item));
        }
    }
}

LItem *LItemManager::find(int itemId)
{
    const auto found = std::ranges::find(items, itemId, &LItem::itemId);
    return found == items.end() ? nullptr : &*found;
}

const LItem *LItemManager::GetItem(int itemId) const
{
    return const_cast<LItemManager *>(this)->find(itemId);
}

// The pointers lead into the manager's own list. A LoadConfig that adds items may move them, so
// they should not be kept across it.
std::vector<const LItem *> LItemManager::getItemsByTag(const std::string &tag) const
{
    std::vector<const LItem *> tagged;
    for (const LItem &item : items)
        if (item.tag == tag)
            tagged.push_back(&item);
    return tagged;
}

std::optional<LItem> LItemManager::CloneItem(int itemId, int count, int level) const
{
    const LItem *item = GetItem(itemId);
    if (!item)
        return std::nullopt;
    LItem clone = *item;
    if (count >= 0)
        clone.Count = count;
    if (level >= 0)
        clone.Level = level;
    return clone;
}

bool LItemManager::DealChangeItem(int itemId, int change, const std::optional<LogData> &logData)
{
    LItem *item = find(itemId);
    if (!item) {
        LLog::e("没有找到 " + std::to_string(itemId) + " 的物品信息");
        return false;
    }
    // With a count of 3, a change of -5 is refused because 3 < 5, while +5 passes because 3 is not
    // below -5. The 64-bit step is needed because the lowest int has no positive counterpart in
    // int.
    if (item->Count < -std::int64_t(change))
        return false;
    item->Count += change;
    item->Save();
    // Told after the save, so a listener that reads the item or the saved settings finds the new
    // count.
    LGameEventDispatcher::dispatcherEvent(LItemCountChangeEvent{itemId, change, logData});
    return true;
}

bool LItemManager::UseItem(int itemId, int number, const std::optional<LogData> &logData)
{
    // A missing reason is only logged. The money is still spent.
    if (Constants::isMoney(itemId) && !logData)
        LLog::e("金币/钻石的消耗需要附加物品消耗原因");
    return DealChangeItem(itemId, -number, logData);
}

void LItemManager::UpgradeItem(int itemId, int levels)
{
    if (LItem *item = find(itemId)) {
        item->Level += levels;
        item->Save();
        LGameEventDispatcher::dispatcherEvent(LItemUpgradeEvent{itemId});
    }
}

void LItemManager::UpgradeItemTo(int itemId, int level)
{
    if (const LItem *item = GetItem(itemId))
        UpgradeItem(itemId, level - item->Level);
}

void LItemManager::SynchronizeItem(int itemId, int count, int level)
{
    if (LItem *item = find(itemId)) {
        item->Count = count;
        item->Level = level;
        item->Save();
    }
}

std::string LItemManager::GetItemDataString() const
{
    std::string text;
    // Three of item 7 at level 2 give "7_3_2,". The comma also follows the last item, and an item
    // with a count of 0 is left out whatever its level.
    for (const LItem &item : items)
        if (item.Count > 0)
            text += std::to_string(item.itemId) + '_' + std::to_string(item.Count) + '_' +
                    std::to_string(item.Level) + ',';
    return text;
}

void LItemManager::SaveItemJsonData(int itemId, const std::string &json)
{
    LPlayerUtils::Save("item_json_" + std::to_string(itemId), json);
}

std::string LItemManager::GetItemJsonData(int itemId, const std::string &otherwise)
{
    return LPlayerUtils::GetString("item_json_" + std::to_string(itemId), otherwise);
}

void LRank::Read()
{
    const int today = DateTime::fromUnix(Clock::seconds()).day();
    // No day is -1, so the first run resets too. The zeros are saved before the two reads below,
    // which then pick them up.
    if (LPlayerUtils::GetInt("highestScoreDay", -1) != today) {
        LPlayerUtils::Save("highestScoreDay", today);
        LPlayerUtils::Save("highestScore", ScrambledInt(0).scrambled);
        LPlayerUtils::Save("highestDistance", ScrambledInt(0).scrambled);
    }
    highestScore = stored("highestScore", 0);
    highestDistance = stored("highestDistance", 0);
}
