#pragma once
#include "inventory/items_manager.h"

// Paying in a line:
//
//     if (pay({{Currencies::Gold, cost}}, PayPurpose::upgrade(100005, skill.Level)))
//         raise(skill);
struct ItemAmount {
    ItemId item;
    int count;
};

// What the logs are told of a payment.
struct PayPurpose {
    LPayReason reason = LPayReason::购买物品;
    int forItem = 0, level = 1;

    static PayPurpose buying(int item) { return {LPayReason::购买物品, item}; }
    static PayPurpose upgrade(int item, int level) { return {LPayReason::升级物品, item, level}; }
};

namespace Currencies {
inline constexpr int Diamond = 1, Gold = 2, Energy = 3, Honour = 21;
}

bool canPay(const std::vector<ItemAmount> &price);
// All of it or nothing. When it is short, `onShort` runs, or else the player is asked whether to go and get
// more.
bool pay(std::vector<ItemAmount> price, PayPurpose purpose = {}, std::function<void()> onShort = {});
