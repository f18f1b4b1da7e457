// The HUD's skill buttons, and the icons of what lies on the hero in control.
#include "data/tables/rows/skills.h"
#include "combat/core/actors/player.h"
#include "combat/core/input/my_joystick_manager.h"
#include "combat/core/rules/fight.h"
#include "combat/core/scene/level_manager.h"
#include "combat/core/scene/player_manager.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "engine/ui/canvas.h"
#include "framework/core/m_debug.h"
#include "framework/widgets/entrance.h"
#include "inventory/heroes/rows.h"
#include "inventory/heroes/skill_data_manager.h"
#include "inventory/heroes/skills.h"
#include "inventory/heroes/skin_rules.h"
#include "shell/hub/displays.h"
#include "ui/battle/hud/fighting_panel_manager.h"
#include "ui/kit/kit.h"

// --- Which skills

void FightingPanelManager::showSkills(const HeroData &hero)
{
    const auto skills = HeroSkills::getInitiativeSkill(hero);
    for (size_t i = 0; i < SkillInfo.size(); ++i) {
        SkillInfo[i].Self->setActive(i < skills.size());
        if (i >= skills.size())
            continue;
        SkillInfo[i].show(*skills[i]);
        if (!combat::isLevel(LevelType::MultiPvP))
            SkillInfo[i].CDMask->setActive(false);
    }
}

void FightingPanelManager::SwitchSkillIcon(int id)
{
    if (size_t(id) >= FightRole.size())
        return;
    MyJoystickManager::role = FightRole[size_t(id)];
    showSkills(*MyJoystickManager::role);
    for (const _SkillInfo &each : SkillInfo)
        each.ColdBlueImage->object().setActive(false);
}

void FightingPanelManager::changeModel()
{
    const HeroData &hero = *FightRole.at(size_t(PlayerManager::RoleID));
    const int form =
        SkinRules::GetRoleSkinList(&hero).at(size_t(PlayerManager::curPlayer->roleInfo->curModel));
    showSkills(*HeroRows::CreateRole(form, hero.Quality, hero.Level));
}

void FightingPanelManager::ChangeSkillIcon(int index, int skillId)
{
    if (const auto skill = SkillDataManager::GetSkillBaseInfo(skillId))
        slot(index).show(*skill);
}

// 0 to 4: so many skills, and the attack with any of them. 5: only the fifth answers.
void FightingPanelManager::CtrlSkillUI(int id)
{
    if (id < 0 || id > 5)
        return;
    for (int i = 0; i < int(SkillInfo.size()); ++i)
        slot(i).Self->setActive(i < id);
    AttackButton->setActive(id > 0);
    if (id < 5)
        return;
    for (int i = 0; i < 4; ++i)
        slot(i).setUsable(false);
    AttackButton->get<CanvasGroup>()->interactable = false;
    showUsable(*AttackButton->get<Image>(), false);
}

void FightingPanelManager::ResetSkillUI()
{
    for (const _SkillInfo &each : SkillInfo) {
        each.Self->setActive(true);
        each.setUsable(true);
    }
    AttackButton->get<CanvasGroup>()->interactable = true;
    showUsable(*AttackButton->get<Image>(), true);
}

void FightingPanelManager::OpenSilenceMask(bool isOpen)
{
    for (const _SkillInfo &each : SkillInfo)
        each.SilenceMask->setActive(isOpen);
}

// --- Cool-downs

_SkillInfo *FightingPanelManager::slotOfSkill(int skillId)
{
    const auto &hero = MyJoystickManager::role;
    const int index = hero ? HeroSkills::getSkillPosition(*hero, skillId) : -1;
    return size_t(index) < SkillInfo.size() ? &slot(index) : nullptr;
}

void FightingPanelManager::OpenCDMask(int SkillId, float CDTime)
{
    if (_SkillInfo *found = slotOfSkill(SkillId)) {
        found->CurrentRoleCD = CDTime;
        UpdateCDMask(SkillId, CDTime);
    }
}

void FightingPanelManager::UpdateCDMask(int SkillId, float CDTime)
{
    _SkillInfo *found = slotOfSkill(SkillId);
    if (!found)
        return;
    // A skill may cool down from the start of the fight, without having been cast.
    found->CurrentRoleCD = std::max(found->CurrentRoleCD, CDTime);
    found->CDMask->setActive(true);
    found->CDTime->set(int(CDTime + 1));
    found->ColdDownImage->setFillAmount(CDTime > 0 ? CDTime / found->CurrentRoleCD : 0);
}

void FightingPanelManager::CloseCDMask(int SkillId)
{
    const _SkillInfo *found = slotOfSkill(SkillId);
    if (!found || !found->CDMask->isActive())
        return;
    found->CDMask->setActive(false);
    AnimatedEntrance::play(found->Icon->object(), 1.3f);
}

void FightingPanelManager::OpenCDBlue(int index)
{
    slot(index).ColdBlueImage->object().setActive(true);
}

void FightingPanelManager::UpdateCDBlue(int index, float rate)
{
    slot(index).ColdBlueImage->setFillAmount(rate);
}

void FightingPanelManager::CloseCDBlue(int index)
{
    slot(index).ColdBlueImage->object().setActive(false);
}

// --- Other shapes

void FightingPanelManager::showRobotTime(float partLeft)
{
    robotTimeImage->setFillAmount(partLeft);
}

void FightingPanelManager::OpenTransModelEffect(int id)
{
    Object &flash = *modelEffects.at(size_t(id));
    flash.setActive(false); // it plays when it is shown
    flash.setActive(true);
}

void FightingPanelManager::SetQTEPosition(Vec3 vec)
{
    QTEUI->setPosition(vec);
    QTEUI->setActive(true);
}

// --- Buffs and passives

_BuffInfo FightingPanelManager::makeBuffIcon(const std::string &iconName)
{
    constexpr std::string_view prefix = "buff";
    const bool isBuff = iconName.starts_with(prefix);
    Object &cell = (isBuff ? BuffCell_buff : BuffCell_skill)->copy(BuffParent.get());
    cell.setActive(true);
    const Sprite sprite = HubDisplays::GetSprite(iconName.substr(isBuff ? prefix.size() : 0));
    const Ref<Image> mask = cell.find("IconCD")->get<Image>();
    cell.find("Icon")->get<Image>()->setSprite(sprite);
    mask->setSprite(sprite);
    return {0, iconName, cell, mask, cell.find("CD")->get<Text>()};
}

// One of a kind needs no number.
static std::string buffCount(int num)
{
    return num == 1 ? "" : toText(num);
}

void FightingPanelManager::AddBuffShow(int ID, float CD, int num)
{
    RemoveBuffShow(ID);
    const auto row = DataManager::Buffs.find(ID);
    if (!row || row->Icon.empty())
        return;
    _BuffInfo &buff = BuffInfo.emplace_back(makeBuffIcon(row->Icon));
    buff.id = ID;
    buff.buffMask->object().setActive(CD != noCountdown);
    buff.CD->set(buffCount(num));
}

void FightingPanelManager::UpdateBuffCD(int ID, float totalCD, float CD, int num)
{
    const auto buff = std::ranges::find(BuffInfo, ID, &_BuffInfo::id);
    if (buff == BuffInfo.end())
        return;
    const bool endsSoon = CD < 3 && buff->buffMask->isShown();
    buff->Self->get<CanvasGroup>()->setAlpha(endsSoon ? 0.65f + 0.35f * std::cos(CD * 4 * Pi) : 1);
    buff->buffMask->setFillAmount(totalCD > 0 ? 1 - CD / totalCD : 0);
    buff->CD->set(buffCount(num));
}

static void removeIcon(std::vector<_BuffInfo> &icons, std::vector<_BuffInfo>::iterator icon)
{
    if (icon == icons.end())
        return;
    icon->Self->destroyNow();
    icons.erase(icon);
}

void FightingPanelManager::RemoveBuffShow(int ID)
{
    removeIcon(BuffInfo, std::ranges::find(BuffInfo, ID, &_BuffInfo::id));
}

void FightingPanelManager::AddPassSkillShow(const std::string &buffName, int skillID)
{
    if (buffName.empty()) {
        MDebug::LogError("buffName为空！");
        return MDebug::LogError("skillID为" + toText(skillID));
    }
    BuffInfo2.push_back(makeBuffIcon(buffName));
}

void FightingPanelManager::RemovePassSkillShow(const std::string &BuffName)
{
    removeIcon(BuffInfo2, std::ranges::find(BuffInfo2, BuffName, &_BuffInfo::iconName));
}

void FightingPanelManager::ClearBuff()
{
    for (auto *icons : {&BuffInfo, &BuffInfo2})
        while (!icons->empty())
            removeIcon(*icons, icons->begin());
}
