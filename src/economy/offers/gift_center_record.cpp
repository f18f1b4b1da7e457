/*
 * Keeps what the gift centre's offers remember in one record, stored as a text with commas, and
 * decides from it which tabs and dots show. ReadData hands out a reference to the record in
 * memory, after filling unset dates and clearing what belongs to an earlier day. Setters change a
 * field through that reference, and setGiftField then has SaveData store the text and raise
 * onChange. Getters go through ReadData as well, so even they can change the record in memory.
 */
#include "economy/offers/gift_center_record.h"
#include "data/clock/periods.h"
#include "data/save/m_player_prefs.h"
#include "data/save/record_reader.h"
#include "data/save/save_data_manager.h"
#include "data/save/saved.h"
#include "data/tables/table.h"
#include "framework/core/m_debug.h"

// --- As it is stored

std::optional<GiftCenterSaveRecord> GiftCenterSaveRecord::Parse(const std::string &text)
{
    MDebug::Log("saveDataString:" + text);
    RecordReader pieces(text, ",");
    // Each call takes the next piece, so the calls must follow the order in ToString.
    const auto date = [&] { return pieces.date(); };
    // A short list is filled up with zeros and a long one is cut, which keeps the indices of the
    // lists valid for their users.
    const auto flags = [&](size_t count) {
        auto read = pieces.numbers("_");
        read.resize(count);
        return read;
    };
    // Braces are filled from left to right.
    const GiftCenterSaveRecord record{date(),   date(), date(),          date(), date(),
                                      flags(7), date(), pieces.number(), date(), flags(4),
                                      flags(5), date(), pieces.number()};
    if (!pieces.sound())
        SaveDataManager::putAside(GiftCenterRecord::SAVE_GIFT_CENTER_DATA, text);
    return record;
}

std::string GiftCenterSaveRecord::ToString() const
{
    // This order is the stored format. A field put in the middle would shift the later ones when
    // an existing text is read.
    const std::string pieces[] = {
        monthCard_diamondBuyDate.text(), monthCard_debrisBuyDate.text(), monthCard_diamondGetDate.text(),
        monthCard_debrisGetDate.text(),  dayCharging_currentDate.text(), join(dayCharging_getList, "_"),
        dayCharging_endTime.text(),      toText(dayCharging_todayPay),   small_currentDate.text(),
        join(small_payStateList, "_"),   join(rebate_buyState, "_"),     rebate_endTime.text(),
        toText(advance_buyNumm)};
    return join(pieces, ",");
}

static Saved<GiftCenterSaveRecord> giftCenterSave(GiftCenterRecord::SAVE_GIFT_CENTER_DATA);

// Older versions kept each date under a name of its own.
static void fillUnsetDates(GiftCenterSaveRecord &record, DateTime now)
{
    // A date already held wins, then the old preference, then the fallback.
    const auto fill = [](DateTime &date, const char *oldKey, DateTime otherwise) {
        if (!date.isSet())
            date = DateTime::parse(MPlayerPrefs::GetString(oldKey)).value_or(otherwise);
    };
    if (!record.dayCharging_currentDate.isSet()) { // in a stored record, unset means never claimed
        MDebug::Log("no data");
        fill(record.monthCard_diamondGetDate, "DiamondGetDate", {});
        fill(record.monthCard_debrisGetDate, "DebrisGetDate", {});
    }
    // The start of today has already passed, so a card that was never bought gets an end that is
    // over.
    fill(record.monthCard_diamondBuyDate, "DiamondBuyDateSave", now.date());
    fill(record.monthCard_debrisBuyDate, "DebrisBuyDateSave", now.date());
    // Filled at 10:00 on the 1st, the awards for paying end at 10:00 on the 4th and the rebate at
    // 10:00 on the 8th.
    fill(record.dayCharging_endTime, "gsu720c32vt2", now.addDays(3));
    fill(record.rebate_endTime, "4kjhjsyf53d4f13dad1fdf", now.addDays(7));
}

// Reading never writes: what a new day changes reaches the disk with the next save.
GiftCenterSaveRecord &GiftCenterRecord::ReadData()
{
    static DateTime currentTime;
    // Comes before the reference below is taken, so that it points into the record that replaces
    // the dropped one.
    if (periods::beginsNewDay(currentTime)) {
        MDebug::Log("currentTime:" + currentTime.text());
        ResetData();
    }
    GiftCenterSaveRecord &record = *giftCenterSave;
    // Must precede the day checks: it takes an unset dayCharging_currentDate as the sign that
    // nothing was stored, and those checks may set it.
    fillUnsetDates(record, TimeDataManager::NowTime());
    // Sum and claims go together: 60 paid yesterday reaches no award today.
    if (periods::beginsNewDay(record.dayCharging_currentDate)) {
        std::ranges::fill(record.dayCharging_getList, 0);
        record.dayCharging_todayPay = 0;
    }
    if (periods::beginsNewDay(record.small_currentDate))
        std::ranges::fill(record.small_payStateList, 0);
    return record;
}

void GiftCenterRecord::SaveData()
{
    // Listeners are told after the text is handed over, so what they read is already the new
    // state.
    SaveDataManager::SaveDataInCache(SAVE_GIFT_CENTER_DATA, ReadData().ToString());
    onChange();
}

void GiftCenterRecord::ResetData()
{
    giftCenterSave.forget();
}

// The field must lie in the record in memory, because SaveData takes its text from there and not
// from the value given here.
template<class T> static void setGiftField(T &field, T value)
{
    field = value;
    GiftCenterRecord::SaveData();
}

// --- Month cards

static DateTime &endOfCard(int type)
{
    GiftCenterSaveRecord &record = GiftCenterRecord::ReadData();
    // Every type but 0 means the debris card.
    return type == 0 ? record.monthCard_diamondBuyDate : record.monthCard_debrisBuyDate;
}

static DateTime &lastAwardOfCard(int type)
{
    GiftCenterSaveRecord &record = GiftCenterRecord::ReadData();
    return type == 0 ? record.monthCard_diamondGetDate : record.monthCard_debrisGetDate;
}

DateTime GiftCenterRecord::GetBuyDate(int type)
{
    return endOfCard(type);
}

DateTime GiftCenterRecord::GetGetDate(int type)
{
    return lastAwardOfCard(type);
}

// So long after the beginning of today.
static DateTime SetTargetTime(const std::string &timeString)
{
    return TimeDataManager::NowTime().date() + TimeSpan::parse(timeString).value();
}

void GiftCenterRecord::SetBuyDate(int type)
{
    // Counted from midnight, this is the last second of the thirtieth day: a card bought on the
    // 1st runs to the end of the 30th. It replaces the old end and adds nothing to it.
    setGiftField(endOfCard(type), SetTargetTime("29.23:59:59"));
}

void GiftCenterRecord::SetMonthCardDiamondBuyDate(const std::string &data)
{
    // Counts from this moment, where SetBuyDate counts from midnight.
    setGiftField(endOfCard(0), TimeDataManager::NowTime() + TimeSpan::parse(data).value());
}

void GiftCenterRecord::SetMonthCardDebrisBuyDate(const std::string &data)
{
    setGiftField(endOfCard(1), TimeDataManager::NowTime() + TimeSpan::parse(data).value());
}

void GiftCenterRecord::SetGetDate(int type)
{
    setGiftField(lastAwardOfCard(type), TimeDataManager::NowTime().date());
}

void GiftCenterRecord::ResetMonthCard(int type)
{
    // Changed in place without a save of its own; the next line stores both fields together and
    // raises onChange once.
    lastAwardOfCard(type) = {};
    setGiftField(endOfCard(type), TimeDataManager::NowTime().date());
}

// --- The other pages

void GiftCenterRecord::SetGetList(int index)
{
    setGiftField(ReadData().dayCharging_getList.at(size_t(index)), 1);
}

void GiftCenterRecord::SetEndTime(DateTime end)
{
    setGiftField(ReadData().dayCharging_endTime, end);
}

void GiftCenterRecord::SetTodayPay(int todayPay)
{
    // Adds to the day's sum: 20 after 40 gives 60. Nothing is counted once less than a whole
    // minute is left.
    if (minutesUntil(GetEndTime()) > 0)
        setGiftField(ReadData().dayCharging_todayPay, GetTodayPay() + todayPay);
}

void GiftCenterRecord::SetPayState(int index)
{
    setGiftField(ReadData().small_payStateList.at(size_t(index)), 1);
}

std::array<bool, 5> GiftCenterRecord::GetRebateBuyState()
{
    std::array<bool, 5> bought{};
    // Relies on Parse having cut the list to five flags, since a longer one would be written past
    // the array.
    std::ranges::transform(ReadData().rebate_buyState, bought.begin(), [](int flag) { return flag == 1; });
    return bought;
}

void GiftCenterRecord::SetRebateBuyState(int index)
{
    setGiftField(ReadData().rebate_buyState.at(size_t(index)), 1);
}

void GiftCenterRecord::SetRebateEndTime(DateTime end)
{
    setGiftField(ReadData().rebate_endTime, end);
}

void GiftCenterRecord::SetAdvanceBuyNum(int buyNum)
{
    // Replaces the number; noteAdvanceGift is the way to raise it without ever lowering it.
    setGiftField(ReadData().advance_buyNumm, buyNum);
}

int GiftCenterRecord::minutesUntil(DateTime end)
{
    // The fraction is cut off: 119 seconds are 1 minute and 59 are 0, so checks for more than 0
    // close up to a minute before the end.
    return TimeDataManager::GetDeltaTime(end, TimeDataManager::NowTime()) / 60;
}

// --- Tabs

static const Table<const GiftControlData> giftSwitches("GiftControl", TableFile::OnFirstUse);

bool GiftControl::CheckGiftActive(int giftId)
{
    const auto row = giftSwitches.find(&GiftControlData::GiftId, giftId);
    // A gift without a row counts as switched off.
    return row && row->OffOn == 1;
}

bool GiftCenterTabs::CheckButtonActive(int gift)
{
    const bool isOn = GiftControl::CheckGiftActive(gift);
    // 成长礼包 ignores its switch and 充值好礼 stays hidden whatever it says. The rebate also needs time
    // left, and 进阶礼包 a gift that is not yet bought.
    switch (GIFT_ENUM(gift)) {
    case GIFT_ENUM::成长礼包:
        return true;
    case GIFT_ENUM::充值好礼:
        return false;
    case GIFT_ENUM::买一送一:
        return isOn && GiftCenterRecord::GetRemainMinutes() > 0;
    case GIFT_ENUM::进阶礼包:
        return isOn && GiftCenterRecord::HaveGift();
    default:
        return isOn;
    }
}

bool GiftCenterTabs::CanShowRedDot()
{
    // 进阶礼包 calls for a dot as long as its tab is open, while 礼包136 also needs its page to ask for
    // one.
    return TimeDataManager::isServerTime &&
           ((ShowSamllChargingDot() && CheckButtonActive(int(GIFT_ENUM::礼包136))) ||
            CheckButtonActive(int(GIFT_ENUM::进阶礼包)));
}
