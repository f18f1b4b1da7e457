#include "economy/videos/video_offers.h"
#include "data/clock/daily.h"
#include "data/tables/rows/gear.h"
#include "data/tables/rows/heroes.h"
#include "economy/videos/free_ad_reward_data_manager.h"
#include "economy/videos/special_ad_data_manager.h"
#include "economy/videos/video_play_manager.h"
#include "engine/core/draws.h"
#include "engine/core/log.h"
#include "framework/core/m_debug.h"
#include "framework/notice/notices.h"
#include "inventory/gear/rune_data_manager.h"
#include "inventory/grants/gains.h"
#include "inventory/grants/grants.h"
#include "inventory/heroes/rows.h"
#include "windows/ui_manager_base.h"

// --- The table

template<auto field> static void countVideo()
{
    ++(SpecialAdDataManager::record().*field);
    SpecialAdDataManager::SaveData();
}

template<auto field> static void takeGift()
{
    SpecialAdDataManager::record().*field = true;
    SpecialAdDataManager::SaveData();
}

template<auto field> static bool isGiftOpen()
{
    return !(SpecialAdDataManager::record().*field);
}

static VideoOffer::Goods fragmentsOfGreatHero()
{
    const GoodsInfo hero = SpecialAdDataManager::GetRewardGoods(SpecialAdType::SS级英雄助力广告礼包).front();
    return {{HeroRows::FindRoleNotClone(hero.Type)->DebrisID, hero.Num}};
}

static VideoOffer::Goods blessedRune()
{
    return {{RuneDataManager::BlessByDiamond()->ID, 1}};
}

std::span<const VideoOffer> VideoOffer::all()
{
    using enum VideoPosEnum;
    using Android = VideoPosEnumAndroid;
    using Record = VideoGiftRecord;
    constexpr const char *rewarded = "观看视频成功获取奖励";
    const auto lucky = [](VideoPosEnum position, Goods goods = {{2, 1000}, {200, 2}, {20, 2}}) {
        return VideoOffer{.position = position, .fixed = goods, .logLine = rewarded};
    };
    const auto support = [](VideoPosEnum position, Android onAndroid, GoodsInfo goods) {
        return VideoOffer{
            .position = position, .onAndroid = onAndroid, .fixed = {goods}, .thanks = "kqe_301"};
    };

    static const VideoOffer offers[] = {
        {免费金币, Android::免费金币, {{2, 10'000}}},
        {免费星辉核心, {}, {{4, 20}}},
        {免费装备礼包, {}, {{4002, 1}}},
        {.position = 免费源晶, .pick = blessedRune},
        {免费万能碎片, {}, {{200, 3}}},
        {免费炽焰精魄, {}, {{2032, 100}}},
        {团队万能碎片, {}, {{200, 3}}},
        {星穹按钮, Android::免费体力, {{108, 2}}},
        {免费体力, Android::免费体力, {{9, 1}}},
        {免费光之石,
         Android::免费光之石,
         {{22, 1}},
         nullptr,
         FreeAdRewardDataManager::CanOpenStoneAD,
         FreeAdRewardDataManager::SetStoneAD},
        {.position = 体力补充,
         .fixed = {{3, 30}},
         .source = OUTPUTTYPE::不发送,
         .thanks = "kqe_302",
         .logLine = "观看视频成功获取体力"},
        {.position = 开场视频,
         .onAndroid = Android::开场视频,
         .pick = OpeningVideo::rewardList,
         .isOpen = [] { return OpeningVideo::GetPlayStatus() == 0; },
         .note = [] { OpeningVideo::SaveData(1); },
         .logLine = rewarded},

        support(钻石支援, Android::钻石支援, {1, 20}),
        support(金币支援, Android::金币支援, {2, 20'000}),
        support(荣誉币支援, Android::Null, {21, 100}),

        lucky(幸运航空港视频, {{18, 5}, {65, 2}, {62, 1}}),
        lucky(幸运剧情界面视频),
        lucky(幸运火花塔界面视频),
        lucky(幸运宇宙监狱界面视频),
        lucky(幸运无限挑战视频, {{1, 20}, {5, 5}, {9, 1}}),

        {.position = SS级英雄助力广告礼包,
         .pick = fragmentsOfGreatHero,
         .isOpen = isGiftOpen<&Record::IsGetOneDaysAdsReward>,
         .note = takeGift<&Record::IsGetOneDaysAdsReward>,
         .source = OUTPUTTYPE::特殊广告},
        // What these give is in video_gifts.h.
        {.position = 新人英雄选人礼包广告,
         .isOpen = isGiftOpen<&Record::IsGetForceADReward>,
         .note = takeGift<&Record::IsGetForceADReward>},
        {.position = S级英雄助力广告礼包, .note = countVideo<&Record::WatchDailyAdsCount>},
        {.position = 星野助力广告礼包, .note = countVideo<&Record::WatchMeridianGiftCount>},
        {.position = 装备助力广告, .note = countVideo<&Record::WatchAdsCountEquip>},
        {.position = 额外经验,
         .onAndroid = Android::额外经验,
         .thanks = "kqe_238",
         .logLine = "视频观看成功获取相应经验值"},
    };
    return offers;
}

const VideoOffer &VideoOffer::at(VideoPosEnum position)
{
    const auto found = std::ranges::find(all(), position, &VideoOffer::position);
    if (found == all().end())
        throw std::out_of_range("no video offer has this position");
    return *found;
}

int VideoOffer::viewsLeft() const
{
    return VideoPlayManager::GetPanelRemainVideoTimes(position, onAndroid);
}

bool VideoOffer::hasVideo() const
{
    return viewsLeft() != 0 && VideoPlayManager::IsHaveVideo(position, onAndroid);
}

void VideoOffer::sell(Action granted, Action gainsClosed) const
{
    const auto watched = [=, this] {
        if (isOpen && !isOpen()) // a second video ran while the answer to the first was late
            return Log::warning("videos: what this one brings has come already");
        if (logLine)
            MDebug::Log(logLine);
        const Goods gains = goods();
        if (note)
            note();
        for (const GoodsInfo &gain : gains)
            Grants::AddAllData(gain.Type, gain.Num, source);
        if (granted)
            granted();
        if (!gains.empty())
            GainedGoods::SetGetWindowUI(gains, gainsClosed);
        if (thanks)
            toast(thanks);
    };
    VideoPlayManager::PlayVideo(position, watched, onAndroid);
}

// --- Offers with a state of their own

static constexpr DailyCounter openingWatched("adsp");

int OpeningVideo::GetPlayStatus()
{
    return openingWatched.today();
}

void OpeningVideo::SaveData(int playValue)
{
    openingWatched.set(playValue);
}

VideoOffer::Goods OpeningVideo::rewardList()
{
    static const GoodsInfo GiftReward[] = {{4002, 1}, {4005, 1}, {4008, 1}},
                           CurrencyReward[] = {{1, 15}, {2, 8000}};
    static const VideoOffer::Goods ofThisRun{
        GiftReward[Draws::below(0, 3)], CurrencyReward[Draws::below(0, 2)], {200, 3}};
    return ofThisRun;
}

void ReviveVideo::playIfOwed()
{
    if (std::exchange(IsPlayRelive, false))
        VideoPlayManager::PlayVideo(VideoPosEnum::死亡复活, [] { MDebug::Log("中途退出游戏播放视频"); });
}

VideoOffer::Action SupportVideo::haveAward(VideoPosEnum supportType, bool isShow,
                                           VideoOffer::Action onVideoSuccess)
{
    if (isShow || VideoOffer::at(supportType).viewsLeft() < 1)
        return nullptr;
    return [=] {
        SupportType = supportType;
        OnVideoSuccess = onVideoSuccess;
        UIManagerBase::Instances->OpenPanel(PanelName::AdsEgySup_Window);
    };
}
