/*
 * Grants a story stage's rewards without a fight. begin() fixes kind and mode, empties the loot
 * and goes on to next(), which runs sweepOnce() in that mode to check, charge, roll and grant.
 * SweepMapData has to be set before, and IsSweepIng tells whether the run continues. Events follow
 * only a sweep that went through, and end() clears the flags. sweepFree() stands apart and leaves
 * the run's loot, kind and mode alone.
 */
#include "features/stages/sweeps.h"
#include "data/save/m_player_prefs.h"
#include "data/save/record_reader.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/rows/maps.h"
#include "economy/stamina/energys_manager.h"
#include "economy/videos/video_play_manager.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/core/draws.h"
#include "features/stages/story.h"
#include "framework/core/event_center.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "inventory/grants/grants.h"
#include "inventory/pay.h"

std::vector<Sweeps::Loot> Sweeps::loot;
Event<int> Sweeps::swept;
Event<> Sweeps::runCompleted;

static int fragmentDropsLeft(const MapData &stage)
{
    return MapDataManager::getDropTimes(stage, HubState::tollgateMode);
}

static Sweeps::Loot rollAndGrant(const MapData &stage, int coins)
{
    Sweeps::Loot found;
    HudState::GetItemInGame.clear(); // or the last fight's finds would come again
    found.goods = StageDrops::UpdateDropThing(stage);
    if (const GoodsInfo fragments = StageDrops::grantFragments(stage, OUTPUTTYPE::副本); fragments.Num > 0)
        found.goods.push_back(fragments);

    // Worked out once and kept, so the loot shows the same amount that is added.
    found.gold = VipTowerSys::goldOfFight(stage.Money, coins);
    ItemsManager::Instances().AddItems(Currencies::Gold, found.gold, OUTPUTTYPE::副本);
    found.experience = stage.PlayerExp;
    Grants::SetPlayData(found.experience);
    return found;
}

int Sweeps::tickets()
{
    return ItemsManager::Instances().GetItems(ticket);
}

bool Sweeps::isVideoLeft()
{
    constexpr auto position = VideoPosEnum::Null;
    constexpr auto onAndroid = VideoPosEnumAndroid::扫荡;
    return VideoPlayManager::GetPanelRemainVideoTimes(position, onAndroid) > 0 &&
           VideoPlayManager::IsHaveVideo(position, onAndroid);
}

bool Sweeps::drawFreeSweep()
{
    // The lower chance applies only from VIP level 4 on and without tickets: level 5 with no
    // ticket gets 30, with one ticket 50.
    const int percent = VipTowerSys::VipLevel() < 4 || tickets() > 0 ? 50 : 30;
    return Draws::below(0, 100) < percent && isVideoLeft();
}

Sweeps::Lack Sweeps::lack()
{
    // The first thing lacking is the one reported. Only elite stages are limited by fragment
    // drops, and for them SweepMapData must not be null.
    if (Story::isElite() && fragmentDropsLeft(*SweepMapData) < 1)
        return Lack::Tries;
    if (EnergysManager::GetEnergys() < energy)
        return Lack::Energy;
    return tickets() < 1 ? Lack::Ticket : Lack::None;
}

int Sweeps::nextRun()
{
    // An elite stage with 3 drops left allows a run of 3; a normal one, or none chosen, gives 10.
    return SweepMapData && Story::isElite() ? std::min(longestRun, fragmentDropsLeft(*SweepMapData))
                                            : longestRun;
}

// The player may look at the other mode by now, where the same number is another stage.
template<class Do> static auto inMode(TOLLGATE_MODE mode, Do act)
{
    // The destructor puts the player's mode back on every way out, even if the action throws.
    struct Back {
        const TOLLGATE_MODE chosen;
        ~Back() { HubState::tollgateMode = chosen; }
    } const back{std::exchange(HubState::tollgateMode, mode)};
    return act();
}

Sweeps::Lack Sweeps::begin(SweepKind wanted, int coins, TOLLGATE_MODE of)
{
    kind = wanted;
    mode = of;
    loot.clear();
    return next(coins);
}

Sweeps::Lack Sweeps::next(int coins)
{
    const Lack lacking = inMode(mode, [=] { return sweepOnce(coins); });
    if (lacking != Lack::None)
        return lacking;
    // The player's own mode is back before any listener runs. Only a run of ten gets this far,
    // since begin() empties the loot.
    if (loot.size() == longestRun)
        runCompleted();
    swept(SweepMapData->MapID);
    EventCenter::Broadcast("StoryCopy");
    return Lack::None;
}

Sweeps::Lack Sweeps::sweepOnce(int coins)
{
    // Cleared before the checks, so a lack found below also ends the run.
    IsSweepIng = false;
    // A video sweep skips both the checks and the payment.
    if (kind != SweepKind::Video) {
        if (const Lack lacking = lack(); lacking != Lack::None)
            return lacking;
        EnergysManager::Instance().UseEnergys(energy);
        ItemsManager::Instances().UseItem(ticket, 1, nullptr, nullptr, true);
    }
    // This and the last try are asked before the grant: nine entries in the loot make this the
    // tenth, and one drop left means none for a further sweep.
    const bool isTenth = loot.size() + 1 == longestRun;
    const bool isLastTry = Story::isElite() && fragmentDropsLeft(*SweepMapData) <= 1;
    HubState::IsSweep = true;
    IsSweepIng = kind == SweepKind::Ten && !isTenth && !isLastTry;
    MDebug::Log("是否正在扫荡", IsSweepIng);

    if (kind == SweepKind::Ten)
        MDebug::LogError("扫荡十次当前次数(刷新UI)", int(loot.size()));
    loot.push_back(rollAndGrant(*SweepMapData, coins));
    return Lack::None;
}

void Sweeps::end()
{
    HubState::IsSweep = IsSweepIng = false;
}

// --- For a video

Sweeps::Loot Sweeps::sweepFree(const MapData &stage, TOLLGATE_MODE of, int coins)
{
    const auto finds = std::exchange(HudState::GetItemInGame, {}); // of a fight that runs meanwhile
    // The roll empties the shared list of finds, which is why it was set aside above and is put
    // back afterwards.
    const Loot found = inMode(of, [&] { return rollAndGrant(stage, coins); });
    HudState::GetItemInGame = finds;
    swept(stage.MapID);
    EventCenter::Broadcast("StoryCopy");
    return found;
}
