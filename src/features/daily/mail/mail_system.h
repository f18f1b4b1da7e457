#pragma once
#include "engine/core/component.h"
#include "features/daily/mail/mail_info.h"
#include "inventory/mail_news.h"

// The player's mail. The server keeps it, and each heartbeat brings all of it; only what is being claimed is
// noted here. To claim a mail is to have the server delete it: the goods come when it says that it has.
struct MailSystem : MailNews, MailReader {
    using Action = std::function<void()>;
    using Mail = std::shared_ptr<MailInfo>;

    static void GetSeverMailList(const std::string &text,
                                 std::function<void(const std::string &)> action = {});
    static void UpdateMailList() { onUpdateMail(); }
    static std::vector<Mail> GetMailList(); // the latest first; its window asks anew after each deed
    static bool isAnswered();               // in this run; until then nobody knows what there is
    static int GetNotReadMailNum();
    static int GetTotalMailNum(); // spare

    static void ReadMail(const std::string &mailId); // deletes it when it is a mere notice
    // Without an id: every mail, but for rewards that can't be claimed now. `success` comes after the goods.
    static void GetAward(Action success, const std::optional<std::string> &mailId);
    static void DeletMail(Action success, const std::optional<std::string> &mailId);
    static bool clearRead(); // what still holds goods stays
    // Who waits is told when the server refuses, or keeps silent. Only a refusal is a failure.
    static void SendToServer(const std::vector<std::string> &ids, Action success, Action failure,
                             bool isWaitedFor = true);
    static void settleRequests(); // claims that were never answered, after each heartbeat

    // --- Purchases that are made up for: make_up_goods.cpp

    // Grants them, or tells what they show.
    static daily::Goods AnalyStrData(const std::string &value, bool grant);
    static daily::Goods ShowGoodsByChargeID(int chargeId);
    static inline int award = 0; // the pack that the last of them stands for
    static daily::Goods goodsOf(const MailInfo &mail);

    static void DelteAllMail(); // what older versions saved
    // Spare.
    static void GetUrlString(const std::string &url, std::function<void(const std::string &)> action);
};
