#include "economy/offers/store_cards.h"
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "economy/offers/offers.h"
#include "engine/text/numbers.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "sdk/overseas/tvxsdk.h"
#include "sdk/pay/pay_config.h"

// The store's last yes holds for as long as a card does, unless it spoke of one that has ended since.
namespace {
struct LastYes {
    const std::string key;

    bool holds(std::optional<DateTime> notedEnd) const
    {
        const auto day = DateTime::parse(MPlayerPrefs::GetString(key));
        return day && day >= notedEnd && day->addDays(StoreCard::days) > TimeDataManager::NowTime();
    }
    void note(bool runs) const
    {
        const std::string today = runs ? TimeDataManager::NowTime().shortText() : "";
        if (today != MPlayerPrefs::GetString(key))
            MPlayerPrefs::SetString(key, today);
    }
};
}

void StoreCard::askWhetherItRuns(int payItem, std::optional<DateTime> notedEnd,
                                 std::function<void(bool)> answer)
{
    const bool isNoted = notedEnd > TimeDataManager::NowTime();
    const auto sold = LPaymentConfigManager::GetPayConfigItem(payItem, 1, DealPayReason::购买);
    if (HubState::IsSamsungPlatform() || !sold)
        return answer(isNoted);
    const LastYes last{"card_" + toText(payItem)};
    const bool runsAsFarAsKnown = isNoted || last.holds(notedEnd);
    const auto heard = storeAnswer(runsAsFarAsKnown, std::move(answer));
    TVXSDK::askWhetherItRuns(sold->chargeId, [=](std::optional<bool> told) {
        MDebug::Log(formatted("chargeId:{0} isValidate:{1}", {sold->chargeId, told.value_or(false)}));
        if (told)
            last.note(*told);
        heard(isNoted || told.value_or(runsAsFarAsKnown));
    });
}
