#pragma once
#include "engine/ui/widget.h"
#include "ui/kit/fwd.h"

struct EquipmentsCombination;
struct HeroData;

// One set of equipment: its skill, and which of its pieces the hero wears.
class SuitInfo final : public Widget {
public:
    void show(const HeroData &hero, const EquipmentsCombination &set);

    Ref<Text> SkillName, info, SuitProgress;
    Ref<CellList> SuitPointTexts;
    FIELDS(SkillName, info, SuitProgress, SuitPointTexts)
};

// The one or two sets that were made for a hero.
class SuitDataManager final : public Widget {
public:
    void Show(const HeroData &hero, const EquipmentsCombination &set1, const EquipmentsCombination *set2);

    Ref<Text> Name;
    Ref<CellList> sets;
    FIELDS(Name, sets)
};

// A point for each piece that the hero wears of its set. While it is held, the panel tells more.
class SuitMarker final : public Widget {
public:
    void RefreshShowSuit(std::shared_ptr<HeroData> wearer); // hides it when the hero has no set
    void OnSuitButtonDown();
    void OnSuitButtonUp() { panel->hide(); }
    void hidden() override { OnSuitButtonUp(); }

    Ref<Text> setName;
    Ref<CellList> SuitPoint;
    Ref<Object> AllSuit;
    Ref<SuitDataManager> panel;
    FIELDS(setName, SuitPoint, AllSuit, panel)
    OPERATIONS(OnSuitButtonDown, OnSuitButtonUp)

private:
    std::shared_ptr<HeroData> hero;
};
