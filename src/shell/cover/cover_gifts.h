#pragma once

// Goods that the cover hands out. It inherits this.
struct CoverGifts {
    static constexpr const char *ISFIRSTCOMING = "isvipfirstcomein";
    static void VIPVersionRewards(); // the VIP edition's welcome, once

    // In developer mode: gives back a fixed set of purchases.
    static void TestRecover();
};
