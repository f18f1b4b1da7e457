#pragma once
#include "economy/videos/video_positions.h"
#include <functional>

// The one entry for all videos with a reward. It grants nothing itself: the caller does, when it hears that
// the video was watched.
struct VideoPlayManager {
    using Action = std::function<void()>;

    // Game and music stand still meanwhile. The action runs once, or the player is told why not.
    static void PlayVideo(VideoPosEnum position, Action videoOverAction, VideoPosEnumAndroid posAndroid = {});
    static bool isPlaying();   // or expected; the back key is the device's meanwhile
    static void stopWaiting(); // the player went on, so none is on the screen; a late one still counts

    static inline double askedAt = 0; // when the latest was asked for

    static bool haveVideo() { return !isSwitchedOff; }
    static bool IsHaveVideo(int position); // the SDK could show one there
    static bool IsHaveVideo(VideoPosEnum position, VideoPosEnumAndroid posAndroid);
    static bool closeVideoAdsCD(); // the server wants no waits between free videos

    // Views left today. Android counts only what has a position of its own, and says -1 of the rest.
    static int GetPanelRemainVideoTimes(VideoPosEnum pos, VideoPosEnumAndroid posAndroid = {});
    static void ReduceRemainTimes(VideoPosEnum pos, VideoPosEnumAndroid posAndroid = {});
    static void ReadData();
    static void SaveData();
    static void ClearData(); // a new day

    // For scripted play, which chance must not disturb: no video is offered, and none is pushed.
    static inline bool isSwitchedOff = false;
};
