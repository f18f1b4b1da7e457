#include "data/save/profile.h"
#include "data/save/records.h"
#include "economy/offers/gift_center_record.h"
#include "economy/shop/shelves.h"
#include "economy/shop/summons.h"
#include "economy/shop/value_packs.h"
#include "economy/videos/special_ad_data_manager.h"
#include "economy/vip/vip_gifts.h"
#include "engine/core/log.h"
#include "engine/store/places.h"
#include <cstdlib>

// What opponents send of themselves, and what a damaged save holds: it is read or refused, and what was read
// comes back the same once it was written.
template<class Record> static void readBack(const std::string &text)
{
    const auto record = Record::Parse(text);
    if (!record)
        return;
    const std::string written = record->ToString();
    const auto again = Record::Parse(written);
    if (!again || again->ToString() != written)
        __builtin_trap();
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t *data, size_t size)
{
    [[maybe_unused]] static const bool hasFolder = [] { // for the records that are put aside
        char folder[] = "/tmp/lantern-islesXXXXXX";
        return Places::useDataFolder(mkdtemp(folder)), true;
    }();
    const Log::Capture quiet([](Log::Level, std::string_view) {});
    const std::string text(reinterpret_cast<const char *>(data), size);
    readBack<RoleSaveData>(text + ";;"); // as heroes are saved: the cards behind are not read
    readBack<GoodsSaveData>(text);
    readBack<AchievementSaveData>(text);
    readBack<PlayerData>(text);
    readBack<SummonRecord>(text);
    readBack<LimitedGoodsRecord>(text);
    readBack<ValuePackRecord>(text);
    readBack<GiftCenterSaveRecord>(text);
    readBack<VipPrivilegeSaveRecord>(text);
    readBack<VideoGiftRecord>(text);
    return 0;
}
