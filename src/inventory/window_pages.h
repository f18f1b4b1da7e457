// On which page some windows open next. Whoever leads the player there says it; the windows inherit it.
#pragma once
#include "inventory/item_id.h"
#include <functional>
#include <memory>
#include <string>

struct HeroData;

struct GiftCenterPage {
    static inline int nextGiftId = -1; // none: the one where the player was last
};

struct GetHeroFragmentArgs {
    static inline int type = 0; // what becomes fragments: 0 the month card's award, 1 item 200, 2 item 24
    static void OnShow(int mode) { type = mode; }
};

struct VipPrivilegePage {
    static inline int defaultLevel = -1; // none: the player's own
    static void OnShow(int level) { defaultLevel = level; }
};

struct ShopPage {
    enum Page { Summons, Limited, Packs, Honour, Stars };
    static inline int GetInShopIndex = Summons;
    static inline ItemId sought = 0;                   // what the player comes for; for one showing
    static void leaveFor(int page, ItemId sought = 0); // also out of a pop-up
};

struct RateShowPage {
    static inline int curId = 0; // the table of odds
};

struct ChargePage {
    static inline std::function<void()> onShowAction; // runs once, when the window of charges closes
    static void OnShow(std::function<void()> onShow) { onShowAction = std::move(onShow); }
    static inline bool opensOnGold = false; // for one showing
};

struct EquipmentPage {
    static inline std::shared_ptr<HeroData> role;
    static inline int SelectedInEquipBox = 0; // the hero's slot
};

struct BlessPage {
    static inline std::shared_ptr<HeroData> role;
    static inline bool leadsToAltar = false; // opens at the altar, not at the hero's slots; for one showing
    static inline int pressedSlot = -1;      // the slot whose rune is chosen at first; for one showing
};

struct WelfareCenterPage {
    static inline int nextGiftId = -1; // none: the one where the player was last
};

struct FestivalCenterPage {
    static inline int DefaltIndex = 0;
};

struct AdsUseChipPage {
    static inline std::shared_ptr<HeroData> levelRole;
};

struct HerosMapPage {
    static inline bool IsNeedUpdate = false;
};

struct CueNotOpenPage {
    static inline int ShowID = 0; // the feature that is still closed
};

struct FaceBookGroupPage {
    static inline std::string faceBookUrl;
    static inline void (*UpdateFaceBookBtn)() = nullptr; // of the main menu, after a visit to the group
};
