// On which page some windows open next. Whoever leads the player there says it; the windows inherit it.
#pragma once

struct GiftCenterPage {
    static inline int nextGiftId = -1; // none: the one where the player was last
};

struct ShopPage {
    static inline int GetInShopIndex = 0;
};
