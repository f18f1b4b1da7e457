#pragma once
// How power gems are shown, wherever the player has to do with them.
#include "data/tables/rows/fight_attribute.h"
#include "engine/ui/widget.h"
#include "inventory/gear/power_gem_data_manager.h"
#include "ui/kit/fwd.h"
#include <array>

class Dropdown;

void showGem(ItemCell &cell, const PowerGemDataManager::Gem &gem); // none: an empty slot
std::string gemTitle(const SkinPowerGemData &gem);
FightAttribute statsOfGem(const PowerGemDataManager::Gem &gem); // in percent
FightAttribute statsOfGems(const std::array<float, 7> &values); // by the ids of their attributes

// Two drop-downs by which the player orders the bag.
class GemOrder final : public Widget {
public:
    Ref<Dropdown> byAttribute, byGrade;
    FIELDS(byAttribute, byGrade)

    PowerGemDataManager::Gems sortedBag() const;
    void offer(); // once there are more than can be seen at a glance
    void shown() override;
    void hidden() override;
};
