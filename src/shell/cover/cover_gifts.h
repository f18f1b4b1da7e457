#pragma once
#include "engine/core/event.h"

// Goods that the cover hands out. It inherits this.
struct CoverGifts {
    static constexpr const char *ISFIRSTCOMING = "isvipfirstcomein";
    static void VIPVersionRewards(); // the VIP edition's welcome, once

    // In developer mode: gives back a fixed set of purchases. The offers keep their own records of them.
    static void TestRecover();
    enum class Recovered { SkinCardGiftOfToday, GorthiaPack, SkarnelPack };
    static inline Event<Recovered> recovered;
};
