/*
 * Turns event records into single lines of text and back. Reading and writing must keep the same
 * order, because a field is known only by its place. Commas part the fields, underscores the parts
 * of a field, and dashes the lists inside those parts. Text that fails the checks gives an empty
 * optional, so the caller has to be ready to go on without a record.
 */
#include "features/events/festival_record.h"
#include "data/save/record_reader.h"
#include "features/events/common.h"
#include "framework/core/m_debug.h"

using events::numbersOf;

std::string FestivalSaveRecord::ToString() const
{
    const std::vector login{loginTime.text(), toText(Day), join(ReceivedList, "-")};
    const std::vector wish{toText(WishRest),     toText(WishReceived),  toText(WishSelectd),
                           WishTime.text(),      join(Wishids[0], "-"), join(Wishids[1], "-"),
                           join(Wishids[2], "-")};
    // With 120 stamina spent and steps 1 and 2 claimed this gives 120_1-2; with none claimed, just
    // 120.
    const std::string cake =
        toText(CakeNumber) + (CakeReceiveds.empty() ? "" : "_" + join(CakeReceiveds, "-"));
    return join(std::vector{lastActivityDateString, join(charge_isGotAward, "_"), toText(charge_totalPay),
                            toText(conCharge_chargeCount), conCharge_chargeDate.text(),
                            join(conCharge_isGet, "_"), toText(diamondRotary_rotaryCount),
                            toText(openBox_tenTime), join(login, "_"), join(wish, "_"), cake,
                            join(buyTime, "_")},
                ",");
}

std::optional<FestivalSaveRecord> FestivalSaveRecord::Parse(const std::string &text)
{
    MDebug::Log(text);
    RecordReader fields(text, ",");
    // The fields up to openBox_tenTime are required. The groups after them are read from whatever
    // text is left, which may be none.
    if (fields.size() < 8)
        return std::nullopt;
    const auto flags = [&] {
        // Cut or filled up with zeros to the fixed number of tiers, so that a tier can serve as an
        // index even after a short list.
        std::vector<int> all = numbersOf(fields.text(), "_");
        all.resize(tiers);
        return all;
    };

    FestivalSaveRecord record;
    record.lastActivityDateString = fields.text();
    record.charge_isGotAward = flags();
    record.charge_totalPay = fields.number();
    // The count is one less than the paying days, so unreadable text becomes -1, no day at all; 0
    // would already stand for one.
    record.conCharge_chargeCount = toInt(fields.text()).value_or(-1);
    record.conCharge_chargeDate = fields.date();
    record.conCharge_isGet = flags();
    record.diamondRotary_rotaryCount = std::max(0, fields.number());
    record.openBox_tenTime = fields.number();

    RecordReader login(fields.text(), "_");
    record.loginTime = login.date();
    record.Day = login.number();
    record.ReceivedList = numbersOf(login.text(), "-");

    RecordReader wish(fields.text(), "_");
    record.WishRest = wish.number();
    record.WishReceived = wish.number();
    record.WishSelectd = wish.number();
    record.WishTime = wish.date();
    for (std::vector<int> &offer : record.Wishids)
        offer = numbersOf(wish.text(), "-");

    RecordReader cake(fields.text(), "_");
    record.CakeNumber = cake.number();
    record.CakeReceiveds = numbersOf(cake.text(), "-");

    record.buyTime = numbersOf(fields.text(), "_");
    return record;
}

std::string SummerSkinSaveRecord::ToString() const
{
    return toText(buySkinCount) + "," + join(buySkinArray, "_");
}

std::optional<SummerSkinSaveRecord> SummerSkinSaveRecord::Parse(const std::string &text)
{
    MDebug::Log(text);
    RecordReader fields(text, ",");
    // Braces evaluate from left to right, so the count is taken from the reader before the list.
    const SummerSkinSaveRecord record{fields.number(), fields.numbers("_")};
    const bool isSound = fields.sound() && record.buySkinCount >= 0 && record.buySkinArray.size() == 2;
    return isSound ? std::optional(record) : std::nullopt;
}
