#include "features/daily/mail/mail_info.h"
#include "data/save/record_reader.h"
#include "economy/purchases/charge_goods.h"
#include "inventory/grants/grants.h"
#include "sdk/common/lenient_json.h"
#include "sdk/pay/pay_config.h"
#include <nlohmann/json.hpp>

bool MailInfo::holdsGoods() const
{
    return is(MAIL_TYPE::奖励) ? MailReader::AnalyMailValue(mailValue).has_value()
                               : is(MAIL_TYPE::落单补单) && MailReader::chargesOf(mailValue);
}

static bool isCharge(int id)
{
    return LPaymentConfigManager::GetCharge(id) || !ChargeGoods::preview(id).goods.empty();
}

bool MailInfo::canClaim() const
{
    if (isAward || !holdsGoods())
        return false;
    return is(MAIL_TYPE::落单补单) ? std::ranges::all_of(*MailReader::chargesOf(mailValue), isCharge)
                                   : std::ranges::all_of(*MailReader::AnalyMailValue(mailValue),
                                                         Grants::canGive, &GoodsInfo::Type);
}

static std::optional<MailInfo> readMail(const Json &mail)
{
    for (const char *key : {"id", "title", "content", "type", "value", "icon"})
        if (!mail.contains(key))
            return {};
    const std::string id = textOf(mail["id"]);
    const auto type = toInt(textOf(mail["type"]));
    const auto title = split(textOf(mail["title"]), "_");
    // A bar in its id would have the server delete other mails.
    if (id.empty() || id.find('|') != id.npos || !type || title.size() < 2)
        return {};
    return MailInfo{
        id, *type, title[0], textOf(mail["content"]), textOf(mail["value"]), textOf(mail["icon"]), title[1]};
}

std::optional<std::vector<MailInfo>> MailReader::AnalySeverMail(const std::string &text)
{
    const Json content = ParseToJson(text);
    const Json &list = optArray(content, "mail");
    if (!list.is_array())
        return {};
    std::vector<MailInfo> mails;
    for (const Json &each : list)
        if (auto mail = readMail(each))
            mails.push_back(std::move(*mail));
    return mails;
}

std::optional<daily::Goods> MailReader::AnalyMailValue(const std::string &value)
{
    const Json content = ParseToJson(value);
    const Json &list = optArray(content, "data");
    if (!list.is_array())
        return {};
    daily::Goods goods;
    for (const Json &entry : list) {
        RecordReader pieces(textOf(entry), "_");
        pieces.number();
        const GoodsInfo each{pieces.number(), pieces.number(), 1};
        if (!pieces.sound() || each.Type <= 0 || each.Num < 0)
            return {};
        goods.push_back(each);
    }
    return goods;
}

std::optional<std::vector<int>> MailReader::chargesOf(const std::string &value)
{
    constexpr int most = 999; // nobody has lost more purchases
    const Json content = ParseToJson(value);
    const Json &counts = optJson(content, "data");
    std::vector<int> charges;
    if (!counts.is_object())
        return {};
    for (const auto &[key, count] : counts.items()) {
        const auto times = toInt(textOf(count));
        if (!times || *times > most - std::ssize(charges))
            return {};
        if (const int id = toInt(key).value_or(-1); id > 0 && *times > 0)
            charges.insert(charges.end(), size_t(*times), id);
    }
    return charges.empty() ? std::nullopt : std::optional(charges);
}
