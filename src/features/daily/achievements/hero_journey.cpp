/*
 * Leads a new player through the journey one step at a time. The first unclaimed row is the
 * current step: the Finish methods raise its counts, CheckHeroJourney compares them with the
 * target and marks it as reached, and claimStep marks it as claimed and pays. Once a row counts as
 * claimed it drops out of the list, and the next one becomes current. Steps about growth look at
 * the chosen hero instead of a count.
 */
#include "data/save/tutorial_record.h"
#include "data/tables/rows/events.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/items.h"
#include "economy/stamina/energys_manager.h"
#include "features/daily/achievements/achievement_data_manager.h"
#include "inventory/grants/gains.h"
#include "inventory/grants/grants.h"
#include "inventory/heroes/growth.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/pay.h"

using Achievements = AchievementDataManager;

// The first is the ID of the row whose claim ends the journey; the second is an item number that
// rewardOfStep replaces by the fragment of the chosen hero.
static constexpr int lastJourneyStep = 125, anyHeroFragment = 200;

Achievements::Rows Achievements::getHeroJourneyList()
{
    Rows steps = ScreenAchieveList(journeyTag);
    // Removes pointers from this list only; the rows themselves are shared, so a change made
    // through the result reaches the row.
    std::erase_if(steps, [](const Row &step) { return step->isAwardGet; });
    return steps;
}

Achievements::Row Achievements::getCurrentHeroJourney()
{
    const Rows steps = getHeroJourneyList();
    return steps.empty() ? nullptr : steps.front();
}

// --- Its hero

std::shared_ptr<HeroData> Achievements::SelecteRole()
{
    // An id of 0 means that no hero is chosen.
    return GetSelectHeroId() ? HeroRoster::Instance().FindRoleInRolelist(GetSelectHeroId()) : nullptr;
}

void Achievements::SaveSelectHeroId(int id)
{
    record().selectRoleId = id;
    SaveAchievementData();
}

void Achievements::SaveEndJoureny()
{
    record().endJoureny = true;
    SaveAchievementData();
}

bool Achievements::chooseJourneyHero(const HeroData &hero)
{
    // The stored id is what makes this work once, so it has to be saved after the hero is granted.
    if (GetSelectHeroId())
        return false;
    HeroRoster::Instance().RoleActivation(hero, true);
    SaveSelectHeroId(baseIdOf(hero));
    TutorialRecord::SetTutorial("teach22", 1);
    return true;
}

// --- Progress

daily::Goal Achievements::progressOfStep(const Achievement &step)
{
    switch (step.MissionType) {
    case Strengthen:
        return {step.intensifyTimes, step.EquipmentLevelUpTimes};
    case GrowHero:
        // A row with a quality shows that and not its level: quality 2 where 3 is asked gives 2 of
        // 3. Without a hero the result is 0 of 0.
        if (const auto hero = SelecteRole())
            return step.RoleQuality ? daily::Goal{hero->Quality, step.RoleQuality}
                                    : daily::Goal{hero->Level, step.RoleLevel};
        break;
    case Bless:
        return {step.intensifyTimes, step.RuneAmount};
    case RaiseCard:
        return {step.intensifyTimes, step.CardAmount};
    case WinStage:
        return {step.passedTimes, step.LevelPassedTimes};
    }
    return {};
}

// In the rows of steps -1 means the journey's hero, any rune or any card.
static bool isStepDone(const Achievement &step)
{
    // A goal of 0 of 0 counts as met, so the cases below must check for themselves whatever has no
    // progress to show.
    const bool isMet = Achievements::progressOfStep(step).isMet();
    switch (step.MissionType) {
    case Achievements::Strengthen:
    case Achievements::WinStage:
        return isMet;
    case Achievements::GrowHero: {
        const auto hero = Achievements::SelecteRole();
        // The level is compared again because a quality goal hides it. With quality 3 and level 20
        // asked, a hero of quality 3 and level 15 shows 3 of 3 but is not done.
        return step.RoleID == -1 && hero && isMet && hero->Level >= step.RoleLevel;
    }
    case Achievements::Bless:
        return step.RuneQuality == -1 && isMet;
    case Achievements::RaiseCard:
        return step.CardQuality == -1 && isMet;
    case Achievements::Lesson:
        // A row whose Teach is 0 does not pass, whatever its flag says.
        return step.Teach && step.isTeachFinish;
    }
    return false;
}

void Achievements::FinishLevel(int levelType, int mapId)
{
    // Both the kind of level and its id must match the current step; wins that belong to a later
    // step are not kept for it.
    const Row step = getCurrentHeroJourney();
    if (IsEndJoureny() || !step || step->LevelType != levelType || step->LevelID != mapId)
        return;
    ++step->passedTimes;
    saveList(false);
}

void Achievements::FinishIntensify(int missionType)
{
    const Row step = getCurrentHeroJourney();
    if (!step || step->MissionType != missionType)
        return;
    // One call counts as one, and only while a step of this type is current.
    ++step->intensifyTimes;
    saveList();
}

void Achievements::FinishTeach(int teachId)
{
    const Row step = getCurrentHeroJourney();
    if (!step || step->Teach != teachId)
        return;
    step->isTeachFinish = true;
    saveList();
}

void Achievements::CheckHeroJourney()
{
    // The flag is only set here, never taken back, and this method does not save it.
    if (const Row step = getCurrentHeroJourney(); step && isStepDone(*step))
        step->isReached = true;
}

// --- Rewards

GoodsInfo Achievements::rewardOfStep(const Achievement &step)
{
    // The first amount that is not 0 wins and the others are ignored: 0 diamonds, 500 gold and 20
    // vigor give 500 gold. The item is looked at when all four are 0.
    for (const GoodsInfo &reward : {GoodsInfo(Currencies::Diamond, step.AwardDiamond),
                                    {Currencies::Gold, step.AwardGold},
                                    {daily::playerExp, step.AwardPlayerExp},
                                    {Currencies::Energy, step.AwardVigor}})
        if (reward.Num)
            return reward;
    const auto hero = SelecteRole();
    // Without a chosen hero the placeholder number stays as it is.
    const bool isOwnFragment = step.AwardItemID == anyHeroFragment && hero;
    return {isOwnFragment ? HeroGrowth::getDebrisOfRole(*hero)->ItemID : step.AwardItemID,
            step.AwardItemNumber};
}

static void grantStepReward(const GoodsInfo &reward)
{
    // Experience and energy each have their own way in; everything else is granted by its type.
    if (reward.Type == daily::playerExp)
        Grants::SetPlayData(reward.Num);
    else if (reward.Type == Currencies::Energy)
        EnergysManager::Instance().AddEnergys(reward.Num);
    else
        Grants::AddAllData(reward.Type, reward.Num, OUTPUTTYPE::游戏内活动);
    GainedGoods::SetGetWindowUI({reward});
}

bool Achievements::claimStep()
{
    const Row step = getCurrentHeroJourney();
    if (!step || !step->isReached)
        return false;
    // The step is marked before it is paid. The local pointer keeps the row at hand even when it
    // is no longer the current one.
    setAwardGot(*step);
    if (step->ID == lastJourneyStep)
        SaveEndJoureny();
    // A reward of 0 is skipped, but the step still counts as claimed.
    if (const GoodsInfo reward = rewardOfStep(*step); reward.Num)
        grantStepReward(reward);
    return true;
}
