// On which page some windows open next. Whoever leads the player there says it; the windows inherit it.
#pragma once
#include <memory>

struct HeroData;

struct GiftCenterPage {
    static inline int nextGiftId = -1; // none: the one where the player was last
};

struct ShopPage {
    static inline int GetInShopIndex = 0;
};

struct EquipmentPage {
    static inline std::shared_ptr<HeroData> role;
    static inline int SelectedInEquipBox = 0; // the hero's slot
};
