#include "sdk/pay/pay_config.h"
#include "engine/core/log.h"

// The text is tried as the whole file, and as the offers of one item.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t *data, size_t size)
{
    const Log::Capture quiet([](Log::Level, std::string_view) {});
    const std::string text(reinterpret_cast<const char *>(data), size);
    LPaymentConfigManager::read(text);
    LPaymentConfigManager::GetPayConfigItem(2, 100, DealPayReason::购买);
    for (const LPayItem &offer : LPayConfigItem{2, text}.parseContent())
        offer.GetRewards();
    return 0;
}
