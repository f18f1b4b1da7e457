/*
 * Counts the daily entries of two event dungeons and sells goods for their coins. The remaining
 * entries of the three levels lie in the preferences as one text joined by underscores. Changing
 * one level therefore reads all three, replaces one and writes the whole text back.
 */
#include "features/legends/dungeons.h"
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/save/record_reader.h"
#include "features/daily/welfare/welfare.h"
#include "framework/notice/notices.h"
#include "inventory/grants/grants.h"
#include "inventory/pay.h"

EventDungeon EventDungeon::vellora{SAVE_VELLORA_COUNT, EntryMode::Vellora,        27,
                                   "qy_activity_02",   Welfare::velloraBeginTime, Welfare::velloraEndTime};
EventDungeon EventDungeon::quenadra{SAVE_QUENADRA_COUNT,        EntryMode::Quenadra,     48, "qy_activity_07",
                                    Welfare::quenadraBeginTime, Welfare::quenadraEndTime};

static constexpr EventDungeon::Counts entriesADay = {3, 3, 3};

bool EventDungeon::isOpen() const
{
    return TimeDataManager::IsInTimeInterval(TimeDataManager::NowTime(), beginTime, endTime);
}

EventDungeon::Counts EventDungeon::GetRemainEnterCount() const
{
    RecordReader pieces(MPlayerPrefs::GetString(saveKey), "_");
    // Braces read the pieces from left to right, so level 0 gets the first. A record that is not
    // sound counts as 3, 3, 3.
    const Counts counts = {pieces.number(), pieces.number(), pieces.number()};
    return pieces.sound() ? counts : entriesADay;
}

void EventDungeon::SetRemianEnterCount(int pos, int value) const
{
    Counts counts = GetRemainEnterCount();
    // at() throws for a pos outside 0 to 2; a negative one becomes a huge size_t.
    counts.at(size_t(pos)) = value;
    MPlayerPrefs::SetString(saveKey, join(counts, "_"));
}

void EventDungeon::ClearData() const
{
    if (this == &quenadra)
        MPlayerPrefs::DeleteKey(saveKey); // none means all entries
    else
        MPlayerPrefs::SetString(saveKey, join(entriesADay, "_"));
}

bool EventDungeon::BuyIt(const VelloraShopCard &card) const
{
    // Payment comes first, so a refused one grants nothing.
    if (!pay({{coin, card.cellPriceNum}}, PayPurpose::buying(card.id), [this] { toast(lackOfCoins); }))
        return false;
    Grants::AddAllData(card.id, card.num, OUTPUTTYPE::货币兑换);
    return true;
}
