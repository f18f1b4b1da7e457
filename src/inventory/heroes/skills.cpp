// Which skills heroes have. They lie in numbered slots: the first ones from the start, one more with each
// star from the third on, then the captain's skill and the zecter's.
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "engine/text/numbers.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "framework/text/language_manager.h"
#include "inventory/heroes/role_data_manager.h"
#include "inventory/heroes/skill_data_manager.h"
#include "inventory/save_datas.h"

COMPONENT(SkillDataManager)

using Skill = std::shared_ptr<SkillData>;
using Skills = std::vector<Skill>;

int RoleDataManager::skillOfSlot(const HeroData &role, size_t slot)
{
    static constexpr size_t places[SkillSlot::shown] = {0, 1, 2, 5, 3, 4};
    return places[slot] < role.SkillBox.size() ? role.SkillBox[places[slot]] : 0;
}

void RoleDataManager::setInitialSkills(HeroData &role)
{
    for (size_t slot = 0; slot < std::min(role.Skill.size(), role.ownSkills.size()); ++slot)
        role.ownSkills[slot] = SkillDataManager::CreateSkill(role.Skill[slot]);
    role.ownSkills[SkillSlot::captain] = SkillDataManager::CreateSkill(role.CaptainSkill);
}

// What the stars from the third on bring to the hero, as far as it does not have it yet.
static void addSkillsOfStars(HeroData &role, int quality)
{
    for (size_t slot = 2; slot < SkillSlot::shown && int(slot) < quality; ++slot)
        if (!role.ownSkills[slot])
            role.ownSkills[slot] = SkillDataManager::CreateSkill(RoleDataManager::skillOfSlot(role, slot));
}

void RoleDataManager::addSkill(HeroData &role)
{
    addSkillsOfStars(role, role.Quality);
}

void RoleDataManager::addSkinSkill(HeroData &role, int index)
{
    const Hero form = hasForms(role) ? FindSkinInfo(role.skins.at(size_t(index))) : nullptr;
    addSkillsOfStars(role, form ? form->Quality : role.Quality);
}

Skills RoleDataManager::getInitiativeSkill(const HeroData &role) const
{
    Skills active;
    for (size_t slot = 0; slot < SkillSlot::shown; ++slot)
        if (slot != SkillSlot::passive && role.ownSkills[slot])
            active.push_back(role.ownSkills[slot]);
    if (!hasForms(role) || HubState::gameType == GameType::SkillShow)
        return active;
    static constexpr size_t usable[] = {2, 2, 3, 3, 4, 5}; // by the form's quality
    if (const Hero form = FindSkinInfo(role.RoleID))
        active.resize(std::min(active.size(), usable[std::clamp(form->Quality, 1, 6) - 1]));
    return active;
}

Skill RoleDataManager::getPassivitySkill(const HeroData &role) const
{
    const Hero form = hasForms(role) ? FindSkinInfo(role.RoleID) : nullptr;
    return form && form->Quality < 3 ? nullptr : role.ownSkills[SkillSlot::passive];
}

Skill RoleDataManager::getZecterSkill(const HeroData &role)
{
    return role.ownSkills[SkillSlot::zecter];
}

std::vector<std::shared_ptr<const SkillData>> RoleDataManager::getRoleSkills(const HeroData &role)
{
    std::vector<std::shared_ptr<const SkillData>> shown;
    for (size_t slot = 0; slot < SkillSlot::shown; ++slot)
        shown.push_back(SkillDataManager::GetSkillBaseInfo(skillOfSlot(role, slot)));
    return shown;
}

Skills &RoleDataManager::getOwnSkills(HeroData &role)
{
    return role.ownSkills;
}

int RoleDataManager::getOpenSkillNum(const HeroData &role)
{
    return int(std::count_if(role.ownSkills.begin(), role.ownSkills.begin() + SkillSlot::shown,
                             [](const Skill &skill) { return skill != nullptr; }));
}

int RoleDataManager::getSkillPosition(const HeroData &role, int skillId) const
{
    const auto ofBody = skillsOfBody ? skillsOfBody() : std::nullopt;
    const Skills skills = ofBody ? *ofBody : getInitiativeSkill(role);
    const auto skill =
        std::ranges::find_if(skills, [=](const Skill &skill) { return skill && skill->ID == skillId; });
    return skill == skills.end() ? -1 : int(skill - skills.begin());
}

std::shared_ptr<const SkillData> RoleDataManager::getRoleSkill(const HeroData &role, int index)
{
    return SkillDataManager::GetSkillBaseInfo(role.SkillBox.at(size_t(index)));
}

std::vector<int> RoleDataManager::GetBaseAddSkills(const HeroData &role)
{
    const Row base = FindRoleNotClone(baseIdOf(role));
    return role.AddSkill.size() == 3 || !base ? role.AddSkill : base->AddSkill;
}

Skill RoleDataManager::getEquipmentsCOmbinationSkill(const HeroData *role)
{
    if (!role)
        return nullptr;
    std::vector<int> worn;
    for (const auto &piece : role->equipments)
        worn.push_back(piece ? piece->ID : -1);
    for (const auto &set : DataManager::EquipmentsCombinations)
        if (set->Hero == baseIdOf(*role) && set->Equipments == worn)
            return SkillDataManager::CreateSkill(set->Skill);
    return nullptr;
}

// --- Single skills

Skill SkillDataManager::CreateSkill(int id)
{
    const auto row = GetSkillBaseInfo(id);
    if (!row)
        return nullptr;
    const Skill skill = DataManager::Clone(*row);
    skill->Level = 1;
    return skill;
}

std::shared_ptr<const SkillData> SkillDataManager::GetSkillBaseInfo(int id)
{
    return DataManager::Skills.find(id);
}

static constexpr int highestLevel = 6, captainsType = 5, passiveType = 7;

// Neither a captain's skill nor a passive has anything that grows with a level.
bool SkillDataManager::CanSkillLevelUP(const SkillData &skill)
{
    return skill.Level < highestLevel && skill.SkillType != captainsType && skill.SkillType != passiveType;
}

int SkillDataManager::getSkillLevelUpCost(const SkillData &skill)
{
    static constexpr int cost[] = {3000, 10000, 30000, 60000, 100000};
    return cost[std::clamp(skill.Level, 1, highestLevel - 1) - 1];
}

void SkillDataManager::SkillLevelUp(HeroData &role, SkillData *skill)
{
    if (!skill || skill->SkillType == captainsType)
        return;
    skill->Level = std::min(skill->Level + 1, highestLevel);
    SaveDatas::Instance().SaveRole(role);
}

Skill SkillDataManager::getSkillAfterGradeUp(const SkillData &skill)
{
    const Skill next = DataManager::Clone(skill);
    ++next->Level;
    return next;
}

std::string SkillDataManager::getSkillDescribe(const SkillData &skill)
{
    MDebug::LogError(toText(skill.ID) + ' ' + toText(skill.Level));
    return skill.LDescribe();
}

std::string SkillDataManager::GetAttackDes(const SkillData &skill)
{
    static constexpr const char *types[] = {"kqe_102", "kqe_103", "kqe_104", "kqe_105", "kqe_106", "kqe_107"};
    const bool isKnown = skill.AttackType >= 0 && skill.AttackType < int(std::size(types));
    return (isKnown ? LanguageManager::GetText(types[skill.AttackType]) : "") +
           toText(skill.CurrentHurtRateAdd());
}
