#pragma once
#include "data/tables/all_items.h"
#include "engine/core/component.h"
#include "engine/core/event.h"
#include "inventory/item_id.h"
#include "inventory/output_type.h"
#include "sdk/common/log_data.h"
#include <functional>
#include <map>

// The ledger, through which every grant and every cost of the game goes. It keeps the four currencies itself;
// all other items lie in the backpack.
class ItemsManager final : public Component {
public:
    using Action = std::function<void()>;

    static ItemsManager &Instances();
    static inline Ref<ItemsManager> self;

    static inline std::map<int, int> ItemsDic; // the currencies
    // All that was ever spent
    static inline int64_t consumeCoin = 0;
    static inline int consumeDia = 0, consumePyrelle = 0, consumeHonorCurrency = 0;
    static inline int totalDiamond = -1; // spent today
    static inline int weeklyDiamondConsume = 0;

    int GetItems(ItemId item) const;
    // Grants, or takes away what was paid for already: neither asks whether there is enough. The new amount
    // is returned.
    int AddItems(ItemId item, int Num = 1, OUTPUTTYPE type = OUTPUTTYPE::不发送,
                 bool fromEndlessMode = false);
    int AddItemsInCache(ItemId item, int Num = 1, OUTPUTTYPE type = OUTPUTTYPE::不发送,
                        bool fromEndlessMode = false);
    void AddItems(const std::vector<int> &items, const std::vector<int> &Num, OUTPUTTYPE type);
    int SetItems(ItemId currency, int amount);

    // Pays, if there is enough: then `success` runs. If not, nothing is taken, and `failure` runs or the
    // player is asked whether to go and get more.
    bool UseItem(ItemId item, int Num, Action success = {}, Action failure = {},
                 LPayReason Type = LPayReason::购买物品, int forItemID = 0, int Level = 1, bool send = true);
    // Does not count for the seven-day tasks, and names the item when it asks.
    bool UseItem(ItemId item, int Num, Action success, Action failure, bool send);
    // All of them or none.
    bool UseItems(const std::vector<int> &items, const std::vector<int> &Num, Action success = {},
                  Action failure = {}, LPayReason Type = LPayReason::购买物品, int forItemID = 0,
                  int Level = 1, bool send = true);

    // Leads the player to where the item is to be had. Owners of an event that gives one enter the way there.
    void JudgePanel(ItemId item);
    static inline std::map<int, Action> sources;

    static void ReadData();                                      // what was spent
    static void ResetData();                                     // the currencies
    static int GetTodayConsumeDiamond() { return totalDiamond; } // spare
    static int GetWeeklyDiamondConsume();
    static void ClearData(); // a new day
    static void WeeklyClearData();
    static void SaveCurrency(bool send = true);
    static void SaveConsumeData(ItemId item, int count, bool send = true);
    static void SaveTodayConsumeDiamond(int count);
    static void SaveWeeklyDiamondConsume(int count);

    // What others are told, in the order in which it happens.
    struct Spending {
        int item, count, forItem;
        LPayReason reason;
        int level;
    };
    static inline Event<> currencyChanged;                               // the bar with the currencies
    static inline Event<int /*item*/, int /*count*/> spent;              // the player's statistics
    static inline Event<int /*today's diamonds*/> diamondsSpent;         // the spring festival
    static inline Event<OUTPUTTYPE, int /*item*/, int /*count*/> gained; // the item-flow log
    static inline Event<> onAddItems;                                    // after each change
    static inline Event<int /*item*/, int /*count*/> spentForTask;       // seven-day tasks
    static inline Event<const Spending &>
        paid; // after the goods came: the festival's energy, the consumption log

    void created() override;

private:
    int change(int item, int count, OUTPUTTYPE type, bool fromEndlessMode, bool send);
    void take(const Spending &spending, const Action &success, bool isForTask, bool send);
};
