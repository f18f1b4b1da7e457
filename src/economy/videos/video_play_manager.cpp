#include "economy/videos/video_play_manager.h"
#include "data/clock/time_data_manager.h"
#include "data/save/record_reader.h"
#include "data/save/saved.h"
#include "economy/videos/special_ad_data_manager.h"
#include "engine/core/hold.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/core/time.h"
#include "engine/device/device.h"
#include "framework/core/m_debug.h"
#include "framework/notice/notices.h"
#include "framework/widgets/audio_manager.h"
#include "sdk/ads/l_ads_api.h"
#include "sdk/common/server_params.h"
#include "sdk/overseas/ads.h"
#include <array>
#include <set>
#include <utility>

namespace {

bool countsByAndroidPosition()
{
    return Device::isAndroid() || Device::isEditor();
}

constexpr const char *SAVE_VIDEO = "video";

// A slot for each position. Only those of the last positions have a limit.
// Android has twelve at first, to which reading adds one.
struct ViewsLeft {
    static constexpr int noLimit = 999'999, limit = 5;
    std::vector<int> remainNum;

    ViewsLeft() : remainNum(countsByAndroidPosition() ? 11 : 13, noLimit)
    {
        remainNum.front() = 0;
        remainNum.resize(countsByAndroidPosition() ? 12 : 15, limit);
    }

    static std::optional<ViewsLeft> Parse(const std::string &text)
    {
        RecordReader pieces(text, "_");
        MDebug::LogError("老存档的长度" + toText(pieces.size()));
        ViewsLeft views;
        views.remainNum.clear();
        while (pieces.left())
            views.remainNum.push_back(pieces.number());
        if (pieces.size() <= 12)
            views.remainNum.push_back(limit);
        return pieces.sound() ? std::optional(views) : std::nullopt;
    }
    std::string ToString() const { return join(remainNum, "_"); }

    int *slotOf(VideoPosEnum pos, VideoPosEnumAndroid posAndroid)
    {
        const bool onAndroid = countsByAndroidPosition();
        const auto slot = size_t(onAndroid ? -int(posAndroid) : -int(pos));
        const bool hasOne =
            slot < remainNum.size() && !(onAndroid && posAndroid == VideoPosEnumAndroid::Null);
        return hasOne ? &remainNum[slot] : nullptr;
    }
};
Saved<ViewsLeft> viewsLeft(SAVE_VIDEO, SavedEntry::Preference);

// Videos that are shown or expected, by a number of their own: game and music stand still meanwhile. A second
// request, which is refused, does not end the first one's hold.
std::set<int> underWay;

void holdGame()
{
    static TimeHold time;
    time.set(!underWay.empty());
    AudioManager::Instance().holdMusic(!underWay.empty());
}

int beginVideo()
{
    static int last = 0;
    underWay.insert(++last);
    VideoPlayManager::askedAt = Time::sinceStart;
    holdGame();
    return last;
}

bool endVideo(int video) // false when it had ended
{
    const bool wasUnderWay = underWay.erase(video);
    if (wasUnderWay)
        holdGame();
    return wasUnderWay;
}

void noteWatched(VideoPosEnum position, VideoPosEnumAndroid posAndroid, int sent)
{
    if (position == VideoPosEnum::星穹按钮 && SpecialAdDataManager::ADLevel() == 2)
        VideoPlayManager::ReduceRemainTimes(position, posAndroid);
    SpecialAdDataManager::record().WatchAdsDay = TimeDataManager::NowTime();
    SpecialAdDataManager::record().LastAdPosition = sent;
    SpecialAdDataManager::SaveData();
}

} // namespace

// The compiler knows them: "... V = VideoPosEnum::Null ...", or "(VideoPosEnum)99" where there is none.
template<VideoPosEnum V> static constexpr std::string_view writtenName()
{
    std::string_view text = __PRETTY_FUNCTION__;
    text.remove_prefix(text.find("V = ") + 4);
    text = text.substr(0, text.find_first_of(";]"));
    return text.starts_with('(') ? std::string_view() : text.substr(text.find("::") + 2);
}

// By which the SDK knows it.
static int numberOf(VideoPosEnum position, VideoPosEnumAndroid posAndroid)
{
    return Device::isEditor() || posAndroid == VideoPosEnumAndroid::Null ? int(position) : int(posAndroid);
}

static std::string nameOf(VideoPosEnum position)
{
    constexpr int first = int(VideoPosEnum::星穹按钮), count = int(VideoPosEnum::无限挑战) - first + 1;
    static constexpr auto names = []<int... place>(std::integer_sequence<int, place...>)
    {
        return std::array{writtenName<VideoPosEnum(first + place)>()...};
    }
    (std::make_integer_sequence<int, count>());
    const int place = int(position) - first;
    const bool isNamed = place >= 0 && place < count && !names[size_t(place)].empty();
    return isNamed ? std::string(names[size_t(place)]) : std::to_string(int(position));
}

void VideoPlayManager::PlayVideo(VideoPosEnum position, Action videoOverAction,
                                 VideoPosEnumAndroid posAndroid)
{
    const std::string where = " 广告位置id=" + nameOf(position);
    MDebug::Log("点击广告按钮" + where);
    const bool isEditor = Device::isEditor();
    const int sent = numberOf(position, posAndroid);

    const int video = beginVideo();
    const auto answered = [=](bool played, PushType kind, AdPlayResultCode code, int value) {
        endVideo(video); // first: the window with the reward may stop the game again
        if (kind != PushType::Video)
            return;
        if (code == AdPlayResultCode::跳过 || code == AdPlayResultCode::上限)
            return toast(code == AdPlayResultCode::跳过 ? "kqe_393" : "kqe_392");
        if (code != AdPlayResultCode::成功) {
            MDebug::LogError(
                formatted("失败原因{0}+{1}+{2}+{3}+{4}", {played, kind, code, value, nameOf(position)}));
            Log::warning("videos: " + nameOf(position) + ": " + LAdsAPI::failure);
            return toast("kqe_394");
        }
        MDebug::Log("成功播放广告" + where);
        noteWatched(position, posAndroid, sent);
        videoOverAction();
    };
    if (isEditor)
        return answered(true, PushType::Video, AdPlayResultCode::成功, 0);

    // A device that keeps silent does not hold the game for ever. Its late answer still counts.
    constexpr double patience = 60;
    Loop::postAfter(patience, [=] {
        if (!endVideo(video))
            return;
        Log::warning("videos: " + nameOf(position) + ": the device keeps silent");
        toast("kqe_394");
    });
    MDebug::Log("准备播放广告" + where);
    OverseasAds::ShowAdAndVideo(sent, answered);
}

bool VideoPlayManager::isPlaying()
{
    return !underWay.empty();
}

void VideoPlayManager::stopWaiting()
{
    if (std::exchange(underWay, {}).empty())
        return;
    Log::warning("videos: the player goes on, and the device has not answered yet");
    holdGame();
}

bool VideoPlayManager::IsHaveVideo(int position)
{
    return OverseasAds::checkCanDisplayVideoEnter(position);
}

bool VideoPlayManager::IsHaveVideo(VideoPosEnum position, VideoPosEnumAndroid posAndroid)
{
    const int number = numberOf(position, posAndroid);
    return IsHaveVideo(number) && !LAdsAPI::isPastLimit(number);
}

bool VideoPlayManager::closeVideoAdsCD()
{
    const bool isClosed = haveVideo() && LBaseData::GetServerParamS("closeVideoAdsCD", "0") == "1";
    MDebug::Log(std::string("是否关闭广告CD：") + (isClosed ? "是" : "否"));
    return isClosed;
}

// --- Today's views

int VideoPlayManager::GetPanelRemainVideoTimes(VideoPosEnum pos, VideoPosEnumAndroid posAndroid)
{
    const int *left = haveVideo() ? viewsLeft->slotOf(pos, posAndroid) : nullptr;
    return left ? *left : -1;
}

void VideoPlayManager::ReduceRemainTimes(VideoPosEnum pos, VideoPosEnumAndroid posAndroid)
{
    if (int *left =
            viewsLeft->slotOf(pos == VideoPosEnum::星穹按钮 ? VideoPosEnum::免费光之石 : pos, posAndroid)) {
        --*left;
        SaveData();
    }
}

void VideoPlayManager::ReadData()
{
    viewsLeft.forget();
    if (viewsLeft.load().empty())
        ClearData();
}

void VideoPlayManager::SaveData()
{
    viewsLeft.save();
}

void VideoPlayManager::ClearData()
{
    *viewsLeft = {};
    SaveData();
}
