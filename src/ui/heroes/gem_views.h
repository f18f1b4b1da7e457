#pragma once
// How power gems are shown, wherever the player has to do with them.
#include "engine/ui/widget.h"
#include "inventory/gear/power_gem_data_manager.h"
#include "ui/kit/stat_list.h"
#include <array>

class Dropdown;

void showGem(ItemCell &cell, const PowerGemDataManager::Gem &gem); // none: an empty slot
std::string gemTitle(const SkinPowerGemData &gem);
std::vector<StatFact> factsOfGem(const PowerGemDataManager::Gem &gem); // the main attribute first
std::vector<StatFact> factsOfGems(const std::array<float, 7> &totals); // by the ids of their attributes

// Two drop-downs by which the player orders the bag.
class GemOrder final : public Widget {
public:
    Ref<Dropdown> byAttribute, byGrade;
    FIELDS(byAttribute, byGrade)

    PowerGemDataManager::Gems sortedBag() const;
    void shown() override;
    void hidden() override;
};
