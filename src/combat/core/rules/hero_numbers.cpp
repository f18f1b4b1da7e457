// Where a hero's numbers, skills and passives come from: the player's record of it, with all that it wears.
#include "combat/core/actors/player.h"
#include "combat/core/rules/fight.h"
#include "combat/core/rules/passives.h"
#include "combat/core/rules/set_up.h"
#include "combat/core/scene/level_manager.h"
#include "combat/core/scene/player_manager.h"
#include "combat/ports/battle_hud.h"
#include "data/stages/fight_setup.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "inventory/gear/card_data_manager.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/heroes/skill_data_manager.h"
#include "inventory/heroes/skills.h"

using namespace combat;

namespace {

constexpr int mostStars = 6, showLevel = 60;
constexpr int revivalBuff = 100;

// Also false while no PlayerManager exists, so callers need no check of their own.
bool isRosterTest()
{
    return PlayerManager::Instance && PlayerManager::Instance->IsTest;
}

// The buttons and icons are those of the controlled hero; what the others would show goes nowhere.
BattleHud &hudOfHero(const Player &hero)
{
    return hero.isControlled() ? hud() : BattleHud::silent();
}

// Null while the line-up is empty, which callers have to allow for.
std::shared_ptr<HeroData> firstFighter()
{
    const auto &lineUp = HeroRoster::Instance().fightRoleList;
    return lineUp.empty() ? nullptr : lineUp[0];
}

// --- Models

void showModelOnHud(const Player &hero)
{
    const RoleInfo &info = *hero.roleInfo;
    if (isRosterTest())
        return;
    hudOfHero(hero).changeModel();
    // Only the icon is read from this record, so quality 1 and level 1 will do.
    if (const auto model = recordOfModel(info.RoleID, info.curModel, 1, 1))
        hud().SetRoleHead(info.RoleID, model->RoleIcon);
}

// Outside PvP a model kept in CurModels wins over the one already in curModel. All animators are
// switched off before one is switched on, so no two models are left standing in the same place.
void chooseModel(Player &hero)
{
    RoleInfo &info = *hero.roleInfo;
    const auto kept = PlayerManager::CurModels.find(info.RoleID);
    if (kept != PlayerManager::CurModels.end() && !isPvpLevel())
        info.curModel = kept->second;
    for (const Ref<Animator> &model : info.allAnimators)
        if (model)
            model->object().setActive(false);
    // The cast turns a negative index into a huge one, so a single comparison refuses both ends.
    // In that case hero.animator stays as it was and every model remains off.
    if (size_t(info.curModel) < info.allAnimators.size()) {
        hero.animator = info.allAnimators[size_t(info.curModel)];
        hero.animator->object().setActive(true);
    }
    info.splitIntoModels();
    showModelOnHud(hero);
}

// For the HUD, which finds a skill's button by its place among these.
std::optional<std::vector<std::shared_ptr<SkillData>>> skillsOfControlledModel()
{
    const Player *hero = FightState::curPlayer.get();
    // No value, as opposed to an empty list, tells that there is no controlled hero or that its
    // model was never listed. The check also keeps the at() below from failing.
    if (!hero || !hero->roleInfo || !hero->HeroSkills.contains(hero->roleInfo->curModel))
        return {};
    std::vector<std::shared_ptr<SkillData>> rows;
    // The rows are copies: what a caller changes in them does not reach HeroSkills.
    for (const SkillData &row : hero->HeroSkills.at(hero->roleInfo->curModel))
        rows.push_back(std::make_shared<SkillData>(row));
    return rows;
}

// The skills of every model are as far as those in the same places of the record.
void listSkillsOfModels(Player &hero, const HeroData *record, int quality, int level)
{
    const std::vector<SkillData> learnt = activeSkills(record);
    // Models are numbered from 0 without gaps; the first index that has no record ends the list.
    for (int index = 0; const auto model = recordOfModel(hero.roleInfo->RoleID, index, quality, level);
         ++index) {
        std::vector<SkillData> rows = activeSkills(model.get());
        // Places beyond the end of the record borrow its last level: with levels 4, 3 and 2
        // learnt, a model's fourth skill gets level 2. With nothing learnt the rows keep the
        // levels they came with.
        for (size_t place = 0; place < rows.size() && !learnt.empty(); ++place)
            rows[place].Level = std::max(1, learnt[std::min(place, learnt.size() - 1)].Level);
        // A model that is already listed keeps its rows, as try_emplace does not overwrite.
        hero.HeroSkills.try_emplace(index, std::move(rows));
    }
    // The function itself is handed over, not its result, so each call goes by the hero and the
    // model of that moment.
    HeroSkills::skillsOfBody = skillsOfControlledModel;
}

// Each star opens a model. The effects of the others' attacks would only take up memory.
void dropEffectsOfLockedModels(RoleInfo &info)
{
    // How many attack steps belong to the first so many models. It is clamped to the length of the
    // list, or first() and subspan() below would reach outside it.
    const auto stepsOf = [&](int models) {
        return std::min(info.Kavroattcks.size(), size_t(std::max(0, models) * RoleInfo::attacksPerModel));
    };
    // Models may share effects, so those of the open models are gathered first and spared below.
    // With slv 3 and a ModelCount of 5 these are the effects of the first three models.
    std::vector<Ref<Object>> needed;
    for (const auto &step : std::span(info.Kavroattcks).first(stepsOf(std::min(info.ModelCount, info.slv))))
        for (const EffectPoint &point : step->effectPoints)
            needed.insert(needed.end(), point.effectShow.begin(), point.effectShow.end());

    for (const auto &step : std::span(info.Kavroattcks).subspan(stepsOf(info.slv)))
        for (EffectPoint &point : step->effectPoints) {
            for (const Ref<Object> &effect : point.effectShow)
                if (effect && !std::ranges::count(needed, effect))
                    effect->destroyNow();
            // These entries let go of their effects in any case, even where the loop above has
            // spared one.
            for (Effect &effect : point.effectIns)
                effect.effect = nullptr;
        }
}

// --- Passives

bool hasIcon(const SkillData &passive)
{
    // Both an empty string and "0" count as no icon.
    return !passive.NeedIcon.empty() && passive.NeedIcon != "0";
}

// One that always holds shows as its buff.
void showPassive(const Player &hero, const SkillData &passive)
{
    if (passive.ConditionID != Always && hasIcon(passive))
        hudOfHero(hero).AddPassSkillShow(passive.NeedIcon, passive.ID);
}

// Separate from collectPassives because a change of model clears the list and then needs these
// again, through takeHeroPassivesOfModel.
void addPassivesOfGear(Player &hero, const HeroData &record)
{
    addPassive(hero, HeroSkills::getZecterSkill(record));
    addPassive(hero, HeroSkills::getEquipmentsCOmbinationSkill(&record));
}

void collectPassives(Player &hero, const HeroData &record)
{
    // A hero in noPassID goes without its own passive, those of the cards, the helpers' and those
    // of its record; what the gear gives is added all the same.
    if (!std::ranges::count(PlayerManager::noPassID, hero.roleInfo->RoleID)) {
        addPassive(hero, HeroSkills::getPassivitySkill(record));
        addPassives(hero, CardDataManager::Instance().GetCradSkillData());
        if (isSpecialBossLevel() && HubState::gameType == GameType::渊魔兽挑战)
            addPassives(hero, WorldBossHelp::helpSkills);
        addPassives(hero, record.Passive);
    }
    addPassivesOfGear(hero, record);
}

// Runs once for each passive during set-up. setUpFromRecord assigns colddown before this adds to
// it; the other way round the bonus would be overwritten.
void applyHeroPassive(Player &hero, const SkillData &passive)
{
    RoleInfo &info = *hero.roleInfo;
    if (givesLastingBuff(passive))
        hero.addBuffToList(lastingBuff(passive, info.attckNum), false, true);
    showPassive(hero, passive);
    addCommonBonus(info, passive);
    if (PassiveBonus(passive.PassiveAttri) == PassiveBonus::Cooldown)
        info.colddown += passive.PassiveNum;
}

// --- Skills

Skill &learn(Player &hero, const SkillData &row, float attack)
{
    // The slot is found by the row's id, so rows need not come in the order of the slots.
    Skill &skill = hero.roleInfo->skill(hero.getSkillIndex(row.ID));
    takeRow(skill, row, attack);
    makeReady(skill, *hero.roleInfo);
    // setUpHeroVariants later reads this level for the variants of the skill, so skills have to be
    // learnt before it runs.
    skill.curSkillLevel = row.Level;
    return skill;
}

// Without several models, a hero at level 3 with an attack of 100 and a slot with HurtRate 50 and
// HurtRateAdd 10 gets 100 + 50 + 10 * 2 = 170 damage.
void learnActiveSkills(Player &hero, const HeroData &record)
{
    RoleInfo &info = *hero.roleInfo;
    // For a hero with several models listSkillsOfModels must have run already; otherwise the
    // brackets would add an empty list for this model and no skill would be learnt.
    const std::vector<SkillData> rows =
        info.haveSerialModel ? hero.HeroSkills[info.curModel] : activeSkills(&record);
    for (size_t place = 0; place < rows.size(); ++place) {
        Skill &skill = learn(hero, rows[place], info.attckNum);
        hero.curSkills.push_back(info.haveSerialModel ? skill.skillId : rows[place].ID);
        // A plain sum, which holds until the first buff works the damage out anew.
        if (!info.haveSerialModel)
            skill.damage = info.attckNum + skill.HurtRate + skill.HurtRateAdd * float(info.level - 1);
        // The condition also stores: in PvP the slot takes the cooldown for its place, and a mask
        // opens only if that is above zero. In other levels curCDtime is left alone.
        if (isLevel(LevelType::PVP) && (skill.curCDtime = duelCooldown(place)) > 0)
            hudOfHero(hero).OpenCDMask(skill.skillId, skill.curCDtime);
    }
}

void setUpHeroVariants(Player &hero)
{
    RoleInfo &info = *hero.roleInfo;
    for (const auto &variant : info.SeveralSkill) {
        // A variant shares the level of the skill whose id comes first among its skillIDs. An
        // empty list searches for -1, and where nothing is found the variant keeps the level it
        // had.
        const int firstId = variant->skillIDs.empty() ? -1 : variant->skillIDs[0];
        if (const auto first = std::ranges::find(info.skills, firstId, &Skill::skillId);
            first != info.skills.end())
            variant->curSkillLevel = (*first)->curSkillLevel;
        takeVariantRow(*variant, variant->curSkillLevel, info);
    }
    for (int slot = 0; slot < int(info.skills.size()); ++slot) {
        if (!info.skill(slot).isBrotherSkill || info.skill(slot).skillIDs.empty())
            continue;
        info.skill(slot).curBrother = hero.GetBrotherSkill();
        hero.ChangeToBro(slot);
        // Read only after ChangeToBro, so that the icon and the cooldown are those the slot has
        // after the change.
        const Skill &skill = info.skill(slot);
        // The remainder keeps the index inside the list: with three ids, a curBrother of 4 shows
        // the one at index 1.
        hudOfHero(hero).ChangeSkillIcon(slot,
                                        skill.skillIDs[size_t(skill.curBrother) % skill.skillIDs.size()]);
        // The mask goes by the first id, whichever of the ids the icon shows.
        if (skill.curCDtime > 0)
            hudOfHero(hero).OpenCDMask(skill.skillIDs[0], skill.curCDtime);
    }
}

void setUpTransformedSkills(RoleInfo &info)
{
    // A slot whose id is 0, or whose id has no row, stays as it is.
    for (const auto &skill : info.transSkills)
        if (const auto row = skill->skillId != 0 ? SkillDataManager::CreateSkill(skill->skillId) : nullptr) {
            skill->skillCD = float(row->CD);
            takeEffects(*skill, *row);
        }
}

// --- The four kinds of set-up

void setUpForTest(Player &hero)
{
    // No numbers are set here, since a roster test leaves InitData before any record is looked up.
    for (int slot = 0; slot < int(hero.roleInfo->skills.size()); ++slot)
        if (hero.roleInfo->skill(slot).isBrotherSkill) {
            hero.ChangeToBro(slot);
            MDebug::Log("change brother");
        }
}

void setUpForShow(Player &hero)
{
    RoleInfo &info = *hero.roleInfo;
    MDebug::Log("test");
    setFullHp(info, 1000);
    // The levels come from the first in the line-up, whichever hero is shown, while the rows are
    // those of mostStars and showLevel.
    if (info.haveSerialModel)
        listSkillsOfModels(hero, firstFighter().get(), mostStars, showLevel);
    for (const SkillSlots *list : {&info.skills, &info.SeveralSkill})
        for (const auto &skill : *list) {
            skill->skillCD = 5;
            // Below zero no cooldown is running: setUpHeroVariants, called at the end, opens a
            // mask only for a time above zero.
            skill->curCDtime = -1;
        }
    for (const auto &skill : info.skills)
        hero.curSkills.push_back(skill->skillId);
    setUpHeroVariants(hero);
}

// It fights with half of its attack and hit points, but its skills have their whole force.
void setUpGuest(Player &hero, const HeroData &record)
{
    RoleInfo &info = *hero.roleInfo;
    DataManager &tables = DataManager::Instance();
    // Skills are learnt with the whole attack before attckNum is set to the halved one. Where the
    // whole attack is 200, the skills reckon with 200 and attckNum becomes 100.
    const float wholeAttack = tables.getFightAttribute(record, false, true).Attack;
    for (const SkillData &row : activeSkills(&record))
        hero.curSkills.push_back(learn(hero, row, wholeAttack).skillId);

    const FightAttribute halved = tables.getFightAttribute(record, true, true);
    // A guest's ratings are taken straight from the record, whereas setUpFromRecord takes them
    // from the worked-out numbers. No passives are collected for a guest either.
    takeRatings(info, record);
    info.critDamage = record.CritDamage;
    info.attckNum = halved.Attack;
    // Works from info alone, so attckNum has to be in place by now.
    setAttackDamage(info);
    setFullHp(info, halved.HP);
}

// A hero who was wounded in an earlier team fight comes with what was left.
void setHeroHp(Player &hero, float ownHp)
{
    RoleInfo &info = *hero.roleInfo;
    // These bonuses multiply one after another: two of 10 percent turn 1000 hit points into 1210,
    // not 1200.
    for (const SkillData &passive : hero.PassiveSkills)
        if (PassiveBonus(passive.PassiveAttri) == PassiveBonus::Hp)
            ownHp *= 1 + float(passive.PassiveNum) / 100;
    setFullHp(info, isPvpLevel() ? pvpShareOfHp * ownHp : ownHp);
    // Wounds are filed under the base id of this row, not under RoleID, so a hero without a row
    // keeps the full hit points just set.
    const auto row = HeroRows::FindRoleNotClone(info.RoleID);
    if (!isLevel(LevelType::MultiPvP) || !row)
        return;
    if (const auto kept = MultiPvpState::MutliPvPHp.find(baseIdOf(*row));
        kept != MultiPvpState::MutliPvPHp.end())
        info.curHp = std::min(info.HP, kept->second);
}

// The order matters. The models' skills are listed before learnActiveSkills reads them, and the
// passives are collected before setHeroHp multiplies by them.
void setUpFromRecord(Player &hero, const HeroData &record)
{
    RoleInfo &info = *hero.roleInfo;
    if (info.haveSerialModel)
        listSkillsOfModels(hero, &record, info.slv, info.level);
    collectPassives(hero, record);

    const FightAttribute numbers = DataManager::Instance().getFightAttribute(record, false, true);
    takeRatings(info, numbers);
    setHeroHp(hero, numbers.HP);
    // A trial gets the highest value whatever the record says; otherwise the fraction is dropped
    // and the rest is cut at that same limit.
    info.colddown = PlayerManager::isTry ? RoleInfo::mostColddown
                                         : std::min(int(numbers.ColdDown), RoleInfo::mostColddown);
    setAttackDamage(info); // without what passives add
    for (const SkillData &passive : hero.PassiveSkills)
        applyHeroPassive(hero, passive);

    // Comes after the passives, so the skills are learnt with attckNum as it stands once these
    // have been applied.
    learnActiveSkills(hero, record);
    setUpHeroVariants(hero);
    setUpTransformedSkills(info);
}

// Null is a valid answer, on which InitData makes do without a record. On trial the hero need not
// be in the line-up: the first fighter serves if the id fits, and otherwise the whole roster is
// searched.
std::shared_ptr<HeroData> recordOfHero(const Player &hero)
{
    if (hero.isRandomRole)
        return BattleHud::DisorderlyRole;
    const auto first = firstFighter();
    if (isLevel(LevelType::Guide))
        return first;

    const int id = hero.roleInfo->RoleID;
    MDebug::Log("初始化出战英雄", id);
    if (!HeroTrialState::IsTryHero && !SkinTrialState::IsTryRole_Ads) {
        MDebug::Log("在角色礼包中获取");
        return HeroRoster::Instance().FindRoleInFightRoleList(id);
    }
    if (!first || first->RoleID != id)
        return HeroRoster::Instance().FindRoleInRolelist(id);
    MDebug::Log("默认第一个");
    return first;
}

// --- After a change of model

void learnSkillsOfModel(Player &hero)
{
    RoleInfo &info = *hero.roleInfo;
    const auto record = isRosterTest() ? HeroRows::FindRole(info.RoleID)
                                       : HeroRoster::Instance().FindRoleInFightRoleList(info.RoleID);
    const std::vector<SkillData> learnt = activeSkills(record.get());
    const std::vector<SkillData> rows =
        activeSkills(recordOfModel(info.RoleID, info.curModel, info.slv, info.level).get());
    for (size_t place = 0; place < rows.size(); ++place) {
        Skill &skill = info.skill(hero.getSkillIndex(rows[place].ID));
        hero.curSkills.push_back(skill.skillId);
        // A place the record does not reach gets level 1, unlike in listSkillsOfModels: with
        // levels 4 and 3 learnt, the third skill gets 1 here and 3 there.
        fillSlotOfModel(skill, rows[place], place < learnt.size() ? learnt[place].Level : 1, info);
    }
}

void takeHeroPassivesOfModel(Player &hero)
{
    const RoleInfo &info = *hero.roleInfo;
    if (const auto model = recordOfModel(info.RoleID, info.curModel, mostStars, info.level)) {
        hud().SetRoleHead(info.RoleID, model->RoleIcon);
        addPassive(hero, HeroSkills::getPassivitySkill(*model));
    }
    // Gear goes with the owned hero and not with a model, so it is looked up by RoleID in the
    // roster; a hero not found there gets none.
    if (const auto owned = HeroRoster::Instance().FindRoleInRolelist(info.RoleID))
        addPassivesOfGear(hero, *owned);
    // Gives buffs and icons but adds no bonuses to info, unlike applyHeroPassive. colddown, for
    // one, still holds what was added at the start and would grow with every change of model.
    for (const SkillData &passive : hero.PassiveSkills) {
        if (givesLastingBuff(passive))
            hero.addBuffToList(lastingBuff(passive, info.attckNum), false, true, true);
        showPassive(hero, passive);
    }
}

} // namespace

void Player::InitData()
{
    isInit = true;
    RoleInfo &info = *roleInfo;
    // The model is settled first, because the skills are later picked by info.curModel.
    if (info.haveSerialModel)
        chooseModel(*this);
    if (isRosterTest())
        return setUpForTest(*this);
    if (isLevel(LevelType::TestMod))
        return setUpForShow(*this);

    attackRadius = float(info.attack(0).attackRadius);
    skillRadius = float(info.skill(0).skillRadius);
    // A random hero is made automatic; for the others the flag stays as it was.
    automatic |= isRandomRole;
    const auto record = recordOfHero(*this);
    if (!record)
        return makeDoWithoutRecord(info);
    // Both are written before the set-up, because listing the models' skills, working out damage
    // and dropping locked effects go by info and not by the record.
    info.level = record->Level;
    info.slv = record->Quality;
    if (isRandomRole)
        setUpGuest(*this, *record);
    else
        setUpFromRecord(*this, *record);
    if (info.haveSerialModel)
        dropEffectsOfLockedModels(info);
}

void Player::PassiveInit()
{
    for (const SkillData &passive : PassiveSkills) {
        // Buffs go to the controlled hero alone, and one who has been revived does not get the
        // revival buff a second time.
        if (givesLastingBuff(passive) && isControlled() && !(relived && passive.BuffID == revivalBuff))
            addBuffToList(lastingBuff(passive, roleInfo->attckNum));
        showPassive(*this, passive);
    }
}

void Player::zecterSkillRest()
{
    // The gear is that of the first in the line-up, not looked up by this hero's id. An empty
    // line-up or gear without a passive ends the matter here.
    const auto first = firstFighter();
    const auto passive = first ? HeroSkills::getZecterSkill(*first) : nullptr;
    if (!passive)
        return;
    if (givesLastingBuff(*passive) && isControlled())
        addBuffToList(lastingBuff(*passive, 0));
    showPassive(*this, *passive);
}

void Player::RestBuffIcon()
{
    // Unlike showPassive this does not leave out passives that always hold. The buffs then show
    // their own icons.
    for (const SkillData &passive : PassiveSkills)
        if (hasIcon(passive))
            hudOfHero(*this).AddPassSkillShow(passive.NeedIcon, passive.ID);
    for (const auto &buff : buffLists)
        buff->showBuffIcon();
}

void Player::HeroRest()
{
    RoleInfo &info = *roleInfo;
    Restmaterial();
    collectRenderers();
    AddForce({}, false);
    stopMove = false;
    if (isLevel(LevelType::TestMod)) {
        for (const auto &skill : info.skills)
            curSkills.push_back(skill->skillId); // also those that nobody has learnt yet
        if (isControlled())
            showModelOnHud(*this);
        return;
    }
    // Has to precede the lookup of the switch slot, so that the slots are already filled for the
    // new model.
    if (info.haveSerialModel)
        learnSkillsOfModel(*this);

    Skill &modelSwitch = info.skill(info.switchSlot());
    BattleHud &shown = hudOfHero(*this);
    shown.changeModel();
    shown.OpenCDMask(modelSwitch.skillId, modelSwitch.skillCD);
    // The icons go while the list still names them; after the clear nothing here would know which
    // to remove.
    for (const SkillData &passive : PassiveSkills)
        if (!passive.NeedIcon.empty())
            shown.RemovePassSkillShow(passive.NeedIcon);
    PassiveSkills.clear();
    // Buffs are cleared before takeHeroPassivesOfModel gives the new ones, or those would be lost
    // at once.
    if (!info.switchesWithFirstSkill())
        BuffClear();
    modelSwitch.curCDtime = modelSwitch.cooldown(info.CDnumber);

    takeHeroPassivesOfModel(*this);
    // Comes last, when PassiveSkills holds the passives of the new model.
    resetConditionData(*this);
}
