#include "ui/heroes/gem_views.h"
#include "data/tables/rows/gear.h"
#include "engine/ui/dropdown.h"
#include "ui/kit/kit.h"
#include "windows/lasting.h"

COMPONENT(GemOrder)

void showGem(ItemCell &cell, const PowerGemDataManager::Gem &gem)
{
    const auto row = gem ? PowerGemDataManager::FindPowerGem(gem->ID) : nullptr;
    if (!row)
        return cell.showEmpty("mark-plus");
    cell.show({row->NameIcon, row->LName(), gem->Rarity + 1, gem->Rarity, "", text("kit_level", gem->Level)});
}

std::string gemTitle(const SkinPowerGemData &gem)
{
    const auto row = PowerGemDataManager::FindPowerGem(gem.ID);
    return text("gem_title", gem.Level, PowerGemDataManager::PowerGemRarityName(gem.Rarity),
                row ? row->LName() : "");
}

FightAttribute statsOfGems(const std::array<float, 7> &values)
{
    const auto &[attack, health, dodge, armour, resistance, chance, damage] = values;
    return {.HP = health,
            .Attack = attack,
            .PhysicsDefense = armour,
            .MagicDefense = resistance,
            .Dodge = dodge,
            .CritChance = chance,
            .CritDamage = damage};
}

FightAttribute statsOfGem(const PowerGemDataManager::Gem &gem)
{
    std::array<float, 7> values{};
    if (gem)
        for (const auto &[id, value] : gem->Attribute)
            if (id >= 1)
                values[size_t(id - 1) % values.size()] += value; // as their names go on
    return statsOfGems(values);
}

PowerGemDataManager::Gems GemOrder::sortedBag() const
{
    return PowerGemDataManager::JointsortPowerGemList(PowerGemDataManager::Instance().skinPowerGemList,
                                                      PowerGemAttributeType(byAttribute->value()),
                                                      byGrade->value());
}

void GemOrder::offer()
{
    constexpr size_t glance = 8;
    setVisible(PowerGemDataManager::Instance().skinPowerGemList.size() > glance);
}

static std::pair<int, int> &lastOrder(const GemOrder &order)
{
    return lasting<std::pair<int, int>>("GemOrder." + order.object().path());
}

// At each showing, since the language may have changed.
void GemOrder::shown()
{
    byAttribute->setOptions({text("hero_all"), text("kqe_232"), text("kqe_227"), text("kqe_228"),
                             text("kqe_229"), text("kqe_230"), text("kqe_231"),
                             text("hero_critical_damage")});
    byGrade->setOptions({text("gem_by_level"), text("gem_by_rarity")});
    byAttribute->set(lastOrder(*this).first);
    byGrade->set(lastOrder(*this).second);
}

void GemOrder::hidden()
{
    lastOrder(*this) = {byAttribute->value(), byGrade->value()};
}
