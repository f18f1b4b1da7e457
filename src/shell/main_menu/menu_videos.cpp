#include "shell/main_menu/menu_videos.h"
#include "data/clock/time_data_manager.h"
#include "economy/videos/video_play_manager.h"
#include "engine/core/draws.h"
#include "engine/text/numbers.h"
#include "inventory/grants/gains.h"
#include "inventory/grants/grants.h"
#include "shell/hub/services.h"

FreeVideo FreeVideo::gold({VideoPosEnum::免费金币, VideoPosEnumAndroid::免费金币}, 2, 20'000);
FreeVideo FreeVideo::diamonds({VideoPosEnum::免费钻石, VideoPosEnumAndroid::免费钻石}, 1, 20);

bool MenuVideo::canWatch() const
{
    return MenuRows::holds(MenuFact::HaveVideo) &&
           VideoPlayManager::GetPanelRemainVideoTimes(position, onAndroid) > 0;
}

void MenuVideo::watch(MenuRows::Action watched) const
{
    VideoPlayManager::PlayVideo(position, std::move(watched), onAndroid);
}

static bool deviceCountsDown()
{
    return HubServices::IsAndroid() || HubServices::IsEditor();
}

void FreeVideo::play()
{
    if (secondsToWait() <= 0 || VideoPlayManager::closeVideoAdsCD())
        video.watch([this] { reward(); });
}

void FreeVideo::reward()
{
    GainedGoods::SetGetWindowUI(item, count, 1);
    Grants::AddAllData(item, count, OUTPUTTYPE::看视频);
    if (deviceCountsDown() && !VideoPlayManager::closeVideoAdsCD())
        videoDTime = TimeDataManager::NowTime();
}

int FreeVideo::secondsToWait() const
{
    constexpr int cooldown = 300;
    const int waited =
        videoDTime ? TimeDataManager::GetDeltaTime(TimeDataManager::NowTime(), *videoDTime) : cooldown;
    return waited < 0 ? 0 : std::max(0, cooldown - waited); // the clock may have been set back in this run
}

std::string FreeVideo::cooldownText() const
{
    const int left = secondsToWait();
    return left > 0 ? toText(left / 60) + (left % 60 < 10 ? ":0" : ":") + toText(left % 60) : "";
}

// --- The chest

bool AltarChest::canShowLightVariation()
{
    return Draws::below(0, 100) <= 19 && video.canWatch();
}

template<class T, int size> static T anyOf(const T (&pool)[size])
{
    return pool[Draws::below(0, size)];
}

AltarChest::Award AltarChest::drawAward()
{
    static constexpr int RanomHeroDebris[] = {2001, 2002, 2003, 2004, 2005, 2007, 2008, 2009, 2010,
                                              2012, 2015, 2016, 2017, 2019, 2020, 2021, 2022, 2023};
    static constexpr LightVariationItemInfo award1[] = {{4002, 1}, {4005, 1}, {4008, 1}},
                                            award2[] = {{1, 10}, {2, 8000}};
    const LightVariationItemInfo award3[] = {{anyOf(RanomHeroDebris), 3}};
    return {anyOf(award1), anyOf(award2), anyOf(award3)};
}

void AltarChest::grant(const Award &award)
{
    std::vector<GoodsInfo> gains;
    for (const auto &[ID, Num] : award) {
        Grants::AddAllData(ID, Num, OUTPUTTYPE::看视频);
        gains.emplace_back(ID, Num);
    }
    GainedGoods::SetGetWindowUI(gains);
}
