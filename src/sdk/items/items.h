#pragma once
#include "engine/core/fields.h"
#include "sdk/common/log_data.h"
#include "sdk/common/scrambler.h"
#include <optional>
#include <string>
#include <vector>

struct Constants {
    static constexpr int DIAMOND = 1, COIN = 2;          // the game's money has these ids here too
    static constexpr const char *PKG_PATH = "com.qorv."; // before the publisher's Java classes
    static bool isMoney(int itemId) { return itemId == DIAMOND || itemId == COIN; }
};

// One of the goods that the SDK's rewards, gift codes and purchases speak of. They are not the game's own
// goods: the game only hears of them.
struct LItem {
    int itemId = 0;
    std::string name, description, spriteName;
    std::string tag; // of its group
    FIELDS(itemId, name, description, spriteName, tag)

    static constexpr const char *KEY_COUNT = "itemNum", *KEY_LEVEL = "itemLevel"; // the id follows
    ScrambledInt Count = 0, Level = 1;

    void Init(); // reads what the player has
    void Save() const;
};

// What the player has of them. Changes are told through LGameEventDispatcher.
class LItemManager {
public:
    static LItemManager &Instance();

    void LoadConfig();
    const std::vector<LItem> &getItems() const { return items; } // as the configuration lists them
    const LItem *GetItem(int itemId) const;                      // none when there is no such item
    std::vector<const LItem *> getItemsByTag(const std::string &tag) const;
    // One that belongs to nobody. A negative count or level stands for that of the player's own.
    std::optional<LItem> CloneItem(int itemId, int count, int level) const;

    void AddItem(int itemId, int number) { DealChangeItem(itemId, number); }
    bool UseItem(int itemId, int number, const std::optional<LogData> &logData);
    // False when there are too few, and nothing changes.
    bool DealChangeItem(int itemId, int change, const std::optional<LogData> &logData = {});
    void UpgradeItem(int itemId, int levels);
    void UpgradeItemTo(int itemId, int level);
    void SynchronizeItem(int itemId, int count, int level); // takes over the game's values, without an event

    // "id_count_level," of everything that the player has.
    std::string GetItemDataString() const;
    // A text that somebody wants kept with an item.
    static void SaveItemJsonData(int itemId, const std::string &json);
    static std::string GetItemJsonData(int itemId, const std::string &otherwise);

private:
    LItem *find(int itemId);
    std::vector<LItem> items;
};

enum class LRewardType { 添加物品, 升级物品, 解锁关卡 };

// One entry of a reward list.
struct LRewardItem {
    int itemId = 0, count = 0;
    LRewardType type = LRewardType::添加物品;
};

// With whom a player sets out.
struct GamingRoleInfo {
    int roleId = 0, petId = 0, riderId = 0;
};

// The best of this day of the month.
struct LRank {
    static inline int highestScore = 0, highestDistance = 0;
    static void Read();
};
