/*
 * Draws one row for each skill slot of the hero and hands a pressed slot on to the window that
 * raises skills. Each refresh reads the hero anew and decides for each slot whether its row is
 * open, waits for a star or is hidden. A press changes the chosen slot and refreshes. The raise
 * itself is left to the other window, which gets hero and slot through LevelUpSkillArgs.
 */
#include "data/tables/rows/heroes.h"
#include "engine/ui/layout.h"
#include "framework/widgets/entrance.h"
#include "inventory/heroes/hero_steps.h"
#include "inventory/heroes/skill_data_manager.h"
#include "inventory/heroes/skills.h"
#include "shell/hub/displays.h"
#include "ui/heroes/heros_panel_manager.h"
#include "ui/heroes/skill_args.h"
#include "ui/kit/kit.h"

class _Skill final : public Widget {
public:
    Ref<ItemCell> SkillIcon;
    Ref<Text> SkillName, SkillType, Level, SkillTipInfo, skillDes;
    Ref<Image> AttackType;
    Ref<Object> BtnAddSkillLv;
    Ref<Cost> price;
    FIELDS(SkillIcon, SkillName, SkillType, Level, SkillTipInfo, skillDes, AttackType, BtnAddSkillLv, price)

    // `opensAt` is the star that a closed one waits for; 0: it is open.
    void show(const SkillData &skill, int opensAt, bool isChosen) const
    {
        const bool isOpen = opensAt == 0;
        get<Image>()->setSprite(isOpen ? "plate" : "well"); // what is still to come stands back
        const Sprite badge = HubDisplays::SpriteOfAttackType[skill.AttackType];
        SkillIcon->show({skill.Icon, skill.LName(), 3});
        SkillIcon->setLocked(!isOpen);
        const float size = isOpen ? 72 : 56; // what is still to come is a line
        SkillIcon->object().getOrAdd<LayoutElement>().preferred = {size, size};
        const std::string level = text("kqe_1") + toText(skill.Level);
        // The row still holds the texts of the previous fill, so this must stand before the two
        // are set below. The same name with another level means a raise; a row that now shows
        // another skill differs in name and stays still.
        if (SkillName->text() == skill.LName() && Level->text() != level) // it was raised
            AnimatedEntrance::play(Level->object(), 2.2f);
        SkillName->set(skill.LName());
        SkillType->set(HubDisplays::ShowSkillType(skill.SkillType));
        skillDes->set(SkillDataManager::getSkillDescribe(skill));
        skillDes->setVisible(isChosen);
        Level->setVisible(isOpen);
        Level->set(level);
        AttackType->setVisible(isOpen && badge);
        AttackType->setSprite(badge);
        SkillTipInfo->setVisible(!isOpen);
        SkillTipInfo->set(text("kqe_93") + ": " + toText(opensAt));
        BtnAddSkillLv->setActive(isOpen && SkillDataManager::CanSkillLevelUP(skill));
        price->show(Currencies::Gold, SkillDataManager::getSkillLevelUpCost(skill));
    }
};
COMPONENT(_Skill)

// The hero's six skills: those that it has, and the stars that bring the others. The chosen one is explained.
class HeroSkillsTab final : public HeroTab {
public:
    Ref<CellList> Skill;
    FIELDS(Skill)

    void select() override
    {
        chosen = 0;
        Skill->reveal(0);
    }
    void refresh() override { UpdateSkillBox(); }

    void UpdateSkillBox()
    {
        const int open = HeroSteps::openSkills(hero());
        // The row number is the slot number in both lists, and also what the presses send back. A
        // slot without a skill therefore hides its row instead of being left out, which would
        // shift those after it.
        Skill->fill<_Skill>(HeroSkills::getRoleSkills(hero()), [&](_Skill &row, const auto &skill, int slot) {
            const auto &own = hero().ownSkills[size_t(slot)];
            row.setVisible(bool(skill));
            // With 4 open slots, slot 3 shows the hero's own skill with 0, which means open. Slot
            // 4 shows the general one with 4 + 1 = 5, the star it waits for. That sum is at least
            // 1, so a closed row can't pass for an open one.
            if (own && slot < open)
                row.show(*own, 0, slot == chosen);
            else if (skill)
                row.show(*skill, slot + 1, slot == chosen);
        });
    }

    void ChooseSkill(int slot)
    {
        chosen = slot;
        refresh();
    }

    void BtnAddSkillLv(int slot)
    {
        ChooseSkill(slot); // afterwards it tells what it does now
        LevelUpSkillArgs::CurLevelSkillIndex = slot;
        LevelUpSkillArgs::LevelUpSkillRole = HerosPanelArgs::role;
        window().ShowPanel(PanelName::LevelUpSkill_Window);
    }
    OPERATIONS(ChooseSkill, BtnAddSkillLv)

private:
    int chosen = 0;
};
COMPONENT(HeroSkillsTab)
