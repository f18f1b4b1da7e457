#include "inventory/heroes/exp_choice.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/items.h"
#include "inventory/heroes/growth.h"
#include "inventory/heroes/power_news.h"
#include "inventory/item_data_manager.h"
#include "inventory/pay.h"
#include "inventory/save_datas.h"

ExpChoice::ExpChoice(std::shared_ptr<HeroData> hero, Food food) : hero_(std::move(hero)), food(food)
{
    for (const auto &item : ItemDataManager::Instance().propList)
        if (hero_ && item->ItemType == int(food) && item->Amount > 0 && item->Value > 0)
            kinds_.push_back({item->ItemID, item->Value, item->Amount});
}

int ExpChoice::totalExp() const
{
    int sum = 0;
    for (const Kind &kind : kinds_)
        sum += kind.chosen * kind.value;
    return sum;
}

bool ExpChoice::isMaxExp() const
{
    return !hero_ || totalExp() >= HeroGrowth::getNeedExp(*hero_);
}

void ExpChoice::add(int index, int count)
{
    Kind &kind = kinds_.at(size_t(index));
    if (count < 0 || !isMaxExp())
        kind.chosen = std::clamp(kind.chosen + count, 0, kind.owned);
}

int ExpChoice::most(int index) const
{
    const Kind &kind = kinds_.at(size_t(index));
    const int need = hero_ ? HeroGrowth::getNeedExp(*hero_) - totalExp() + kind.chosen * kind.value : 0;
    return need > 0 ? std::min(kind.owned, need / kind.value + 1) : 0;
}

void ExpChoice::addMost(int index)
{
    if (!isMaxExp())
        add(index, most(index) - kinds_.at(size_t(index)).chosen);
}

// Capsules do not go through the ledger.
bool ExpChoice::spend() const
{
    ItemDataManager &backpack = ItemDataManager::Instance();
    const auto isThere = [&](const Kind &kind) { return kind.chosen <= backpack.getItemAmount(kind.item); };
    if (!std::ranges::all_of(kinds_, isThere))
        return false;
    const int level = HeroGrowth::PreGetLevel(*hero_, totalExp()).first;
    for (const Kind &kind : kinds_)
        if (kind.chosen > 0 && food == Food::Chips)
            pay({{kind.item, kind.chosen}}, PayPurpose::upgrade(hero_->RoleID, level));
        else if (kind.chosen > 0)
            backpack.RemoveFromPackage(backpack.getItemFormPackage(kind.item), kind.chosen);
    SaveDatas::Instance().SavePropList();
    return true;
}

bool ExpChoice::feed()
{
    const int exp = totalExp();
    const bool hasRoom = HeroGrowth::getNeedExp(*hero_) > 0; // paid levels may have come meanwhile
    if (exp == 0 || !hasRoom || !spend())
        return false;
    HeroGrowth::AddExp(*hero_, exp, true);
    HeroGrowth::LevelUp(*hero_, true);
    PowerNews::ShowPower(hero_.get());
    *this = ExpChoice(hero_, food);
    return true;
}
