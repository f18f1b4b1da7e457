#pragma once

enum class FreeADType { 体力, 光之石 };

// In the life of a save, a flask of tea is offered twice for a video, and a light stone is given once.
struct FreeAdRewardDataManager {
    static inline FreeADType AdType = FreeADType::体力; // which of them its window shows

    // These open the window when the offer stands.
    static bool offerStamina();
    static void offerStone();
    static bool prepareStone(); // for whoever opens it

    static int GetOpenEnergyNum();
    static void SetOpenEnergyNum();
    static bool CanOpenStoneAD();
    static void SetStoneAD();
};
