#include "economy/offers/store_cards.h"
#include "data/clock/clock_rules.h"
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "engine/core/loop.h"
#include "engine/text/numbers.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "sdk/overseas/tvxsdk.h"
#include "sdk/pay/pay_config.h"

std::function<bool(bool)> RunQuestion::ask(bool otherwise, std::function<void(bool)> then)
{
    constexpr double patience = 15;
    waiting.push_back(std::move(then));
    const auto heard = [this, question = ++latest](bool runs) {
        if (question != latest)
            return false;
        settle(runs);
        return true;
    };
    Loop::postAfter(patience, [=] { heard(otherwise); });
    return heard;
}

void RunQuestion::settle(bool runs)
{
    ++latest;
    for (const auto &then : std::exchange(waiting, {}))
        then(runs);
}

// The day on which the store last said yes; empty since it has said no.
namespace {
struct LastYes {
    const std::string key;

    bool wasEverSaid() const { return MPlayerPrefs::HasKey(key); }
    bool holds() const // while the store can't tell
    {
        const auto end = endSince(key, StoreCard::days);
        return end && *end > TimeDataManager::NowTime();
    }
    void note(bool runs) const
    {
        const std::string today = runs ? TimeDataManager::NowTime().shortText() : "";
        if (today != MPlayerPrefs::GetString(key))
            MPlayerPrefs::SetString(key, today);
    }
};
}

static std::map<int, RunQuestion> cardQuestions; // by pay item

static LastYes lastYes(int payItem)
{
    return {"card_" + toText(payItem)};
}

void StoreCard::noteBought(int payItem)
{
    lastYes(payItem).note(true);
    cardQuestions[payItem].settle(true);
}

void StoreCard::noteGranted(int payItem)
{
    MPlayerPrefs::DeleteKey(lastYes(payItem).key); // the end that the game has noted counts again
    cardQuestions[payItem].settle(true);
}

void StoreCard::askWhetherItRuns(int payItem, std::optional<DateTime> notedEnd,
                                 std::function<void(bool)> answer)
{
    const LastYes last = lastYes(payItem);
    const bool isNoted = !last.wasEverSaid() && notedEnd > TimeDataManager::NowTime();
    const auto sold = LPaymentConfigManager::GetPayConfigItem(payItem, 1, DealPayReason::购买);
    if (HubState::IsSamsungPlatform() || !sold)
        return answer(notedEnd > TimeDataManager::NowTime());
    const bool runsAsFarAsKnown = isNoted || last.holds();
    const auto heard = cardQuestions[payItem].ask(runsAsFarAsKnown, std::move(answer));
    TVXSDK::askWhetherItRuns(sold->chargeId, [=](std::optional<bool> told) {
        MDebug::Log(formatted("chargeId:{0} isValidate:{1}", {sold->chargeId, told.value_or(false)}));
        if (heard(isNoted || told.value_or(runsAsFarAsKnown)) && told && !isNoted)
            last.note(*told);
    });
}
