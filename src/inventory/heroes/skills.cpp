/*
 * A hero's skills are copies of table rows kept in the slots of ownSkills, where an empty slot
 * means that the hero does not have that skill yet. The setup and star functions fill slots
 * through SkillDataManager::CreateSkill, and the getters pick from them for windows and fights.
 * For a hero with several forms, the quality of the worn form decides how many active skills can
 * be used and whether the passive counts. A position in getInitiativeSkill's result is not a slot
 * number, since empty slots and the passive are dropped. Slots are indexed without a check, so
 * ownSkills must reach up to SkillSlot::zecter beforehand.
 */
#include "inventory/heroes/skills.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "engine/text/numbers.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "framework/text/language_manager.h"
#include "inventory/heroes/rows.h"
#include "inventory/heroes/skill_data_manager.h"
#include "inventory/heroes/skins.h"
#include "inventory/save_datas.h"

COMPONENT(SkillDataManager)

using Hero = HeroRows::Hero;
using Skill = std::shared_ptr<SkillData>;
using Skills = std::vector<Skill>;

int HeroSkills::skillOfSlot(const HeroData &hero, size_t slot)
{
    // SkillBox has another order than the slots: the passive slot 3 reads place 5, and slots 4 and
    // 5 read places 3 and 4. A box too short for the place gives 0. The slot itself must be below
    // SkillSlot::shown.
    static constexpr size_t places[SkillSlot::shown] = {0, 1, 2, 5, 3, 4};
    return places[slot] < hero.SkillBox.size() ? hero.SkillBox[places[slot]] : 0;
}

void HeroSkills::setInitialSkills(HeroData &hero)
{
    for (size_t slot = 0; slot < std::min(hero.Skill.size(), hero.ownSkills.size()); ++slot)
        hero.ownSkills[slot] = SkillDataManager::CreateSkill(hero.Skill[slot]);
    // Written after the loop, so the captain's skill holds its slot even if the hero's Skill list
    // is long enough to reach it.
    hero.ownSkills[SkillSlot::captain] = SkillDataManager::CreateSkill(hero.CaptainSkill);
}

// What the stars from the third on bring to the hero, as far as it does not have it yet.
void HeroSkills::addSkillsOfStars(HeroData &hero, int stars)
{
    // Four stars fill slots 2 and 3. A filled slot is left alone, because a new skill would start
    // again at level 1.
    for (size_t slot = 2; slot < SkillSlot::shown && int(slot) < stars; ++slot)
        if (!hero.ownSkills[slot])
            hero.ownSkills[slot] = SkillDataManager::CreateSkill(skillOfSlot(hero, slot));
}

void HeroSkills::addSkill(HeroData &hero)
{
    addSkillsOfStars(hero, hero.Quality);
}

void HeroSkins::addSkinSkill(HeroData &hero, int index)
{
    // A form counts its own stars; the hero's quality stands in when there is no form record. For
    // a hero with forms the index must be valid, as at() throws otherwise.
    const Hero form = hasForms(hero) ? FindSkinInfo(hero.skins.at(size_t(index))) : nullptr;
    HeroSkills::addSkillsOfStars(hero, form ? form->Quality : hero.Quality);
}

Skills HeroSkills::getInitiativeSkill(const HeroData &hero)
{
    Skills active;
    active.reserve(SkillSlot::shown); // the buttons of a fight ask in each frame
    for (size_t slot = 0; slot < SkillSlot::shown; ++slot)
        if (slot != SkillSlot::passive && hero.ownSkills[slot])
            active.push_back(hero.ownSkills[slot]);
    if (!hasForms(hero) || HubState::gameType == GameType::SkillShow)
        return active;
    // With quality 4 and five active skills, the entry at place 3 leaves the first three.
    // Qualities outside 1 to 6 count as the nearest end, and the minimum keeps resize from padding
    // a shorter list with nulls.
    static constexpr size_t usable[] = {2, 2, 3, 3, 4, 5}; // by the form's quality
    if (const Hero form = HeroSkins::FindSkinInfo(hero.RoleID))
        active.resize(std::min(active.size(), usable[std::clamp(form->Quality, 1, 6) - 1]));
    return active;
}

Skill HeroSkills::getPassivitySkill(const HeroData &hero)
{
    // A form of quality 1 or 2 hides the passive even when its slot is filled. Heroes without
    // forms get whatever the slot holds.
    const Hero form = hasForms(hero) ? HeroSkins::FindSkinInfo(hero.RoleID) : nullptr;
    return form && form->Quality < 3 ? nullptr : hero.ownSkills[SkillSlot::passive];
}

Skill HeroSkills::getZecterSkill(const HeroData &hero)
{
    return hero.ownSkills[SkillSlot::zecter];
}

std::vector<std::shared_ptr<const SkillData>> HeroSkills::getRoleSkills(const HeroData &hero)
{
    // Six entries in slot order, whatever the hero has opened. Empty entries are kept so that
    // places still match slots, so callers must expect nulls.
    std::vector<std::shared_ptr<const SkillData>> shown;
    for (size_t slot = 0; slot < SkillSlot::shown; ++slot)
        shown.push_back(SkillDataManager::GetSkillBaseInfo(skillOfSlot(hero, slot)));
    return shown;
}

Skills &HeroSkills::getOwnSkills(HeroData &hero)
{
    return hero.ownSkills;
}

int HeroSkills::getOpenSkillNum(const HeroData &hero)
{
    // The passive counts here, unlike in getInitiativeSkill; the captain's and the zecter's skills
    // lie behind the counted range.
    return int(std::count_if(hero.ownSkills.begin(), hero.ownSkills.begin() + SkillSlot::shown,
                             [](const Skill &skill) { return skill != nullptr; }));
}

int HeroSkills::getSkillPosition(const HeroData &hero, int skillId)
{
    // An unset std::function throws when called, hence the test. If it yields a list, the position
    // is counted in that list, else among the hero's active skills; -1 means that neither the id
    // nor a match was found there.
    const auto ofBody = skillsOfBody ? skillsOfBody() : std::nullopt;
    const Skills skills = ofBody ? *ofBody : getInitiativeSkill(hero);
    const auto skill =
        std::ranges::find_if(skills, [=](const Skill &skill) { return skill && skill->ID == skillId; });
    return skill == skills.end() ? -1 : int(skill - skills.begin());
}

std::shared_ptr<const SkillData> HeroSkills::getRoleSkill(const HeroData &hero, int index)
{
    // The index is a place in SkillBox itself, not a slot, and one out of range throws instead of
    // giving 0.
    return SkillDataManager::GetSkillBaseInfo(hero.SkillBox.at(size_t(index)));
}

std::vector<int> HeroSkills::GetBaseAddSkills(const HeroData &hero)
{
    const HeroRows::Row base = HeroRows::FindRoleNotClone(baseIdOf(hero));
    // The hero's own list counts when it has exactly three entries or no base row exists;
    // otherwise the base hero's list is taken.
    return hero.AddSkill.size() == 3 || !base ? hero.AddSkill : base->AddSkill;
}

const HeroSkills::Sets &HeroSkills::getEquipmentsCOmbination(const HeroData *hero)
{
    static Sets sets;
    // Cleared before the hero is tested, so a null hero gets an empty list and not the sets of the
    // hero asked about before.
    sets.clear();
    for (const auto &set : DataManager::EquipmentsCombinations)
        if (hero && set->Hero == baseIdOf(*hero))
            sets.push_back(set);
    return sets;
}

Skill HeroSkills::getEquipmentsCOmbinationSkill(const HeroData *hero)
{
    if (!hero)
        return nullptr;
    // An empty place becomes -1 to keep the later pieces in position. The comparison is by order
    // and length, so the right pieces in other places do not make a set.
    std::vector<int> worn;
    for (const auto &piece : hero->equipments)
        worn.push_back(piece ? piece->ID : -1);
    for (const auto &set : DataManager::EquipmentsCombinations)
        if (set->Hero == baseIdOf(*hero) && set->Equipments == worn)
            return SkillDataManager::CreateSkill(set->Skill);
    return nullptr;
}

// --- Single skills

Skill SkillDataManager::CreateSkill(int id)
{
    const auto row = GetSkillBaseInfo(id);
    if (!row)
        return nullptr;
    // The copy lets a hero's skill rise without changing the table row that others read. Its level
    // starts at 1 whatever the row says.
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
    // Indexed by the present level: going from 1 to 2 costs 3000, from 5 to 6 costs 100000. The
    // clamp keeps other levels inside the five prices.
    return cost[std::clamp(skill.Level, 1, highestLevel - 1) - 1];
}

void SkillDataManager::SkillLevelUp(HeroData &hero, SkillData *skill)
{
    if (!skill || skill->SkillType == captainsType)
        return;
    // A skill at the highest level stays there, though the hero is still saved. The skill must be
    // one of this hero's own, since the hero is what gets stored.
    skill->Level = std::min(skill->Level + 1, highestLevel);
    SaveDatas::Instance().SaveRole(hero);
}

Skill SkillDataManager::getSkillAfterGradeUp(const SkillData &skill)
{
    // Works on a copy, so showing the next level leaves the hero's skill as it is. There is no cap
    // here: ask CanSkillLevelUP first.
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
    // Types 0 to 5 have a text. For another type, only the number of the hurt rate is returned.
    const bool isKnown = skill.AttackType >= 0 && skill.AttackType < int(std::size(types));
    return (isKnown ? LanguageManager::GetText(types[skill.AttackType]) : "") +
           toText(skill.CurrentHurtRateAdd());
}
