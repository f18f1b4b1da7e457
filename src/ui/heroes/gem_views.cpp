/*
 * Turns power gems into what the windows show: a cell, a title, lines of attributes, and a bag in
 * the player's order. A gem's name and icon are looked up by its ID at the time of drawing.
 * GemOrder fills its two drop-downs when shown and puts back the last choice, then stores the
 * choice when hidden, so sortedBag is meant for the time in between.
 */
#include "ui/heroes/gem_views.h"
#include "data/tables/rows/gear.h"
#include "engine/ui/dropdown.h"
#include "ui/kit/kit.h"
#include "windows/lasting.h"

COMPONENT(GemOrder)

void showGem(ItemCell &cell, const PowerGemDataManager::Gem &gem)
{
    // A gem whose ID has no row is drawn like no gem at all.
    const auto row = gem ? PowerGemDataManager::FindPowerGem(gem->ID) : nullptr;
    if (!row)
        return cell.showEmpty("mark-plus");
    cell.show({row->NameIcon, row->LName(), gem->Rarity + 1, gem->Rarity, "", toText(gem->Level)});
}

std::string gemTitle(const SkinPowerGemData &gem)
{
    const auto row = PowerGemDataManager::FindPowerGem(gem.ID);
    return text("gem_title", gem.Level, PowerGemDataManager::PowerGemRarityName(gem.Rarity),
                row ? row->LName() : "");
}

// Their ids go on with the same seven again and again.
static const char *nameOfAttribute(int id)
{
    static constexpr const char *names[] = {"C_Cartt_1571", "C_Cartt_1572", "C_Cartt_1575", "C_Cartt_1573",
                                            "C_Cartt_1574", "C_Cartt_1576", "C_Cartt_1579"};
    // Id 8 gives (8 - 1) % 7 = 0, the same name as id 1. Zero and negative ids are lifted to 1, so
    // the index cannot go below 0.
    return names[size_t(std::max(id, 1) - 1) % std::size(names)];
}

std::vector<StatFact> factsOfGem(const PowerGemDataManager::Gem &gem)
{
    std::vector<StatFact> facts;
    if (gem)
        for (const auto &[id, value] : gem->Attribute)
            facts.push_back({nameOfAttribute(id), value, !facts.empty()});
    return facts;
}

std::vector<StatFact> factsOfGems(const std::array<float, 7> &totals)
{
    std::vector<StatFact> facts;
    for (const float total : totals)
        facts.push_back({nameOfAttribute(int(facts.size()) + 1), total});
    return facts;
}

PowerGemDataManager::Gems GemOrder::sortedBag() const
{
    // The position in the first list is cast straight to the enum, so the order of options in
    // shown() must agree with its values.
    return PowerGemDataManager::JointsortPowerGemList(PowerGemDataManager::Instance().skinPowerGemList,
                                                      PowerGemAttributeType(byAttribute->value()),
                                                      byGrade->value());
}

static std::pair<int, int> &lastOrder(const GemOrder &order)
{
    // The key holds the object's path, so drop-downs in different places keep separate orders.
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
