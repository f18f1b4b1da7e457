// Mail as the server sends it. Nothing here trusts it.
#pragma once
#include "features/daily/common/rewards.h"

enum class MAIL_TYPE { 无回调 = 1, 奖励 = 2, 落单补单 = 12 }; // a notice, goods, purchases that were lost

struct MailInfo {
    std::string mailId;
    int mailType = 0;
    std::string mailTitle, mailContent, mailValue, mailIcon, mailDateTime;
    bool isRead = false;
    bool isAward = false; // the server is being asked
    bool isDelet = false;

    bool is(MAIL_TYPE type) const { return mailType == int(type); }
    bool hasReward() const { return is(MAIL_TYPE::奖励) || is(MAIL_TYPE::落单补单); }
    bool holdsGoods() const; // until the server has deleted it; not when its reward can't be read
    bool canClaim() const;   // goods that this version can't give are kept for one that can
};

// The readers give none for what they can't read.
struct MailReader {
    // Of a heartbeat's content. A bad mail is left out alone.
    static std::optional<std::vector<MailInfo>> AnalySeverMail(const std::string &text);
    // {"data":["1_2_500"]}: kind, item and count.
    static std::optional<daily::Goods> AnalyMailValue(const std::string &value);
    // {"data":{"3":2}}: a charge id for each purchase.
    static std::optional<std::vector<int>> chargesOf(const std::string &value);
};
