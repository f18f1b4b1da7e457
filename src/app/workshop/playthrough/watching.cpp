// The gifts for videos. Their windows are dealt with in hands.cpp, as they may also open unasked, and
// training is among what makes heroes grow.
#include "app/workshop/playthrough/errands.h"
#include "app/workshop/playthrough/hands.h"
#include "economy/videos/video_offers.h"
#include "economy/videos/video_play_manager.h"

namespace playthrough {
namespace {

constexpr struct VideoGift {
    const char *button;
    VideoPosEnum position;
} gifts[] = {
    {"MainPanel/VideoGoods", VideoPosEnum::免费金币},
    {"MainPanel/dailyADUI", VideoPosEnum::S级英雄助力广告礼包},
    {"MainPanel/Meridian", VideoPosEnum::星野助力广告礼包},
};

const VideoGift *nextGift()
{
    const auto isReady = [](const VideoGift &gift) {
        return sees(gift.button) && VideoOffer::at(gift.position).hasVideo();
    };
    const auto found = std::ranges::find_if(gifts, isReady);
    return VideoPlayManager::haveVideo() && found != std::end(gifts) ? found : nullptr;
}

constexpr Errand videos[] = {
    {"a video", [] { return nextGift() != nullptr; }, [] { press("{}", nextGift()->button); }},
};

} // namespace

std::span<const Errand> watching()
{
    return videos;
}

} // namespace playthrough
