#include "inventory/pay.h"

bool canPay(const std::vector<ItemAmount> &price)
{
    std::map<int, int64_t> needed; // an item may be named twice
    for (const auto &[item, count] : price)
        if (ItemsManager::Instances().GetItems(item) < (needed[item] += count))
            return false;
    return true;
}

bool pay(std::vector<ItemAmount> price, PayPurpose purpose, std::function<void()> onShort)
{
    ItemsManager &ledger = ItemsManager::Instances();
    if (std::ranges::all_of(price, [](const ItemAmount &part) { return part.count == 0; }))
        return true;
    if (price.size() == 1)
        return ledger.UseItem(price[0].item, price[0].count, {}, onShort, purpose.reason, purpose.forItem,
                              purpose.level);
    std::vector<int> items, counts;
    for (const auto &[item, count] : price)
        items.push_back(item), counts.push_back(count);
    return ledger.UseItems(items, counts, {}, onShort, purpose.reason, purpose.forItem, purpose.level);
}
