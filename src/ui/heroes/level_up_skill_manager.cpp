#include "ui/heroes/level_up_skill_manager.h"
#include "data/tables/rows/heroes.h"
#include "inventory/heroes/skill_data_manager.h"
#include "inventory/support_offer.h"
#include "ui/heroes/hero_views.h"
#include "ui/kit/kit.h"

WINDOW(LevelUpSkillManager, LevelUpSkill_Window)

static std::shared_ptr<SkillData> skillToRaise()
{
    const auto &hero = LevelUpSkillArgs::LevelUpSkillRole;
    return hero ? hero->ownSkills.at(size_t(LevelUpSkillArgs::CurLevelSkillIndex)) : nullptr;
}

void SkillUI::show(const SkillData &skill) const
{
    skillName->set(skill.LName());
    skillIcon->setSprite(skill.Icon);
    skillLevel->set(text("kqe_1") + toText(skill.Level));
    skillEffet->set(SkillDataManager::GetAttackDes(skill));
    skillClod->set(text("kqe_97") + toText(skill.CD - skill.CurrentCdRateAdd()));
}

void LevelUpSkillManager::_OnEnable()
{
    ShowSkillInfo();
    stopRoutines();
    if (LevelUpSkillRole) {
        showFigure(*hero, *LevelUpSkillRole);
        start(perform());
    }
}

Routine LevelUpSkillManager::perform()
{
    const bool isLater = CurLevelSkillIndex > int(SkillSlot::passive); // the passive one has no motion
    const std::string motion = "Skill" + toText(CurLevelSkillIndex - isLater);
    for (;;) {
        co_await unscaledSeconds(0.3f);
        hero->play(motion);
        co_await unscaledSeconds(1.2f);
        hero->play("Idle");
        co_await unscaledSeconds(1.5f);
    }
}

void LevelUpSkillManager::ShowSkillInfo()
{
    const auto skill = skillToRaise();
    if (!skill)
        return;
    LevelUpSkillUIList[0].show(*skill);
    LevelUpSkillUIList[1].show(*SkillDataManager::getSkillAfterGradeUp(*skill));
    const bool isQuicker = LevelUpSkillUIList[0].skillClod->text() != LevelUpSkillUIList[1].skillClod->text();
    LevelUpSkillUIList[1].skillClod->setColor(isQuicker ? Theme::Good : Theme::DimText);
    DescText->set(SkillDataManager::getSkillDescribe(*skill));
    levelUpNeedMoney->show(Currencies::Gold, SkillDataManager::getSkillLevelUpCost(*skill));
}

void LevelUpSkillManager::_OnDisable()
{
    SupportOffer::IsShowCoin = false;
}

void LevelUpSkillManager::ClickSure()
{
    constexpr int logId = 100005;
    const auto skill = skillToRaise();
    if (!skill)
        return;
    if (!SkillDataManager::CanSkillLevelUP(*skill))
        return toast("kqe_35");
    if (!pay({{Currencies::Gold, SkillDataManager::getSkillLevelUpCost(*skill)}},
             PayPurpose::upgrade(logId, skill->Level),
             SupportOffer::forGold(answer([this] { ShowSkillInfo(); }))))
        return;
    SkillDataManager::Instance().SkillLevelUp(*LevelUpSkillRole, skill.get());
    raised();
    HidePanelSelf(); // not the way back, which is barred without a network
}
