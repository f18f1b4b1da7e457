/*
 * Tries the input first as the value of one mail and then as a whole server answer, whose mails go
 * through the same check of goods and charges.
 */
#include "features/daily/mail/mail_info.h"

static void checkValue(const std::string &value)
{
    // An amount of 0 is allowed, but a type must be positive. Refused values count as no goods.
    for (const GoodsInfo &goods : daily::summed(MailReader::AnalyMailValue(value).value_or(daily::Goods())))
        if (goods.Type <= 0 || goods.Num < 0)
            __builtin_trap();
    if (const auto charges = MailReader::chargesOf(value); charges && charges->size() > 999)
        __builtin_trap();
}

// No mail takes goods away, grants without end, or names other mails in its id.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t *data, size_t size)
{
    const std::string text(reinterpret_cast<const char *>(data), size);
    checkValue(text);
    for (const MailInfo &mail : MailReader::AnalySeverMail(text).value_or(std::vector<MailInfo>())) {
        if (mail.mailId.find('|') != std::string::npos)
            __builtin_trap();
        checkValue(mail.mailValue);
    }
    return 0;
}
