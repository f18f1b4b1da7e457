#include "economy/offers/skin_month_card.h"
#include "data/clock/clock_rules.h"
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "economy/offers/store_cards.h"
#include "framework/core/state.h"
#include "inventory/grants/gains.h"
#include "inventory/grants/grants.h"

bool SkinMonthCard::todayGot()
{
    return MPlayerPrefs::GetInt(SAVE_GOT) == 1;
}

void SkinMonthCard::SaveGot(bool todayGot)
{
    MPlayerPrefs::SetInt(SAVE_GOT, todayGot);
}

bool SkinMonthCard::claim(int item)
{
    if (todayGot())
        return false;
    SaveGot(true);
    Grants::AddAllData(item, dailyFragments);
    return true;
}

std::optional<DateTime> SkinMonthCard::keptEnd()
{
    return endSince(SAVE_BUY_DATE, StoreCard::days);
}

void SkinMonthCard::askWhetherItRuns(std::function<void(bool)> answer)
{
    StoreCard::askWhetherItRuns(payItem, keptEnd(), std::move(answer));
}

void SkinMonthCard::noteBought()
{
    if (HubState::IsSamsungPlatform()) // which never tells whether it runs
        return SaveSkinMCard();
    SaveGot(false);
    StoreCard::noteBought(payItem);
}

void SkinMonthCard::SaveSkinMCard()
{
    MPlayerPrefs::SetString(SAVE_BUY_DATE, TimeDataManager::NowTime().shortText());
    SaveGot(false);
    StoreCard::noteGranted(payItem);
}

void SkinMonthCard::PaySuccess()
{
    constexpr int diamonds = 300;
    SaveSkinMCard();
    Grants::AddAllData(Currencies::Diamond, diamonds);
    GainedGoods::SetGetWindowUI(Currencies::Diamond, diamonds, 1);
}

void SkinMonthCard::ClearData()
{
    SaveGot(false);
    if (const auto end = endSince(SAVE_BUY_DATE, StoreCard::days + 1);
        end && *end <= TimeDataManager::NowTime())
        MPlayerPrefs::SetString(SAVE_BUY_DATE, "");
}
