#include "features/daily/mail/mail_system.h"
#include "data/save/save_data_manager.h"
#include "engine/core/loop.h"
#include "engine/text/delimited.h"
#include "engine/web/http.h"
#include "framework/core/m_debug.h"
#include "framework/notice/notices.h"
#include "framework/notice/tips_window.h"
#include "framework/text/text.h"
#include "inventory/goods_look.h"
#include "inventory/grants/gains.h"
#include "sdk/common/lenient_json.h"
#include "sdk/domestic/l_qorvane.h"
#include "sdk/pay/voza_manager.h"
#include <algorithm>
#include <deque>
#include <set>

static std::map<std::string, MailSystem::Mail> localMailList;
static std::set<std::string> deletedMails; // a heartbeat that was on its way may still bring them

// --- The list

void MailSystem::GetSeverMailList(const std::string &text, std::function<void(const std::string &)> action)
{
    constexpr size_t room = 100; // the others wait on the server
    const auto mails = AnalySeverMail(text);
    if (!mails)
        return MDebug::Log("邮件数据异常"); // without the text, which holds the player's token
    for (const MailInfo &mail : *mails)
        if (!deletedMails.contains(mail.mailId) && localMailList.size() < room)
            localMailList.emplace(mail.mailId, std::make_shared<MailInfo>(mail));
    if (action)
        action(text);
    onUpdateMail();
}

std::vector<MailSystem::Mail> MailSystem::GetMailList()
{
    std::vector<Mail> mails;
    for (const auto &[id, mail] : localMailList)
        if (!mail->isDelet)
            mails.push_back(mail);
    std::ranges::stable_sort(mails, std::greater(), &MailInfo::mailDateTime);
    return mails;
}

int MailSystem::GetNotReadMailNum()
{
    return int(std::ranges::count_if(localMailList, [](const auto &each) { return !each.second->isRead; }));
}

int MailSystem::GetTotalMailNum()
{
    return int(localMailList.size());
}

void MailSystem::ReadMail(const std::string &mailId)
{
    const bool isListed = localMailList.contains(mailId);
    for (const auto &[id, mail] : localMailList)
        mail->isRead |= !isListed || id == mailId;
    if (isListed && localMailList.at(mailId)->is(MAIL_TYPE::无回调))
        DeletMail(nullptr, localMailList.extract(mailId).key());
    else
        onUpdateMail();
}

// --- Requests

namespace {
struct MailRequest {
    std::vector<std::string> ids;
    MailSystem::Action success, failure;
    bool isAnswered = false;
};
}
static std::deque<std::shared_ptr<MailRequest>> mailRequests; // the first is out

static void sendNextMailRequest();

static void endMailRequest(const std::shared_ptr<MailRequest> &request, const std::string &reply)
{
    const bool isOut = !mailRequests.empty() && mailRequests.front() == request;
    if (statusOf(reply) == 1) {
        request->success();
    } else if (isOut) {
        reply.empty() ? TipsWindow::Instance().CreatPopWindow(text("vmpr_176"), text("kqe_53"),
                                                              text("kqe_52"), nullptr, nullptr)
                      : toast("kqe_264");
        if (request->failure)
            request->failure();
    }
    if (isOut) {
        mailRequests.pop_front();
        sendNextMailRequest();
    }
}

// A server that keeps silent does not hold up the mail for ever. Its late yes still counts.
static void sendNextMailRequest()
{
    constexpr double patience = 15;
    if (mailRequests.empty())
        return;
    const auto request = mailRequests.front();
    MDebug::Log("删除邮件" + join(request->ids, "|"));
    Loop::postAfter(patience, [request] { endMailRequest(request, ""); });
    if (const Ref<LQorvane> sdk = LQorvane::Instance())
        sdk->delMail(request->ids, [request](const std::string &reply) {
            if (!std::exchange(request->isAnswered, true))
                Loop::post([request, reply] { endMailRequest(request, reply); }); // past a doubled answer
        });
}

void MailSystem::SendToServer(std::vector<std::string> ids, Action success, Action failure)
{
    mailRequests.push_back(std::make_shared<MailRequest>(MailRequest{std::move(ids), success, failure}));
    if (mailRequests.size() == 1)
        sendNextMailRequest();
}

// `gone` hears of those that were not deleted before, so that nothing is granted twice.
static void deleteMails(const std::vector<MailSystem::Mail> &mails,
                        std::function<void(const std::vector<MailSystem::Mail> &)> gone)
{
    std::vector<std::string> ids;
    for (const auto &mail : mails)
        ids.push_back(mail->mailId);
    const auto deleted = [mails, gone] {
        std::vector<MailSystem::Mail> fresh;
        for (const auto &mail : mails) {
            localMailList.erase(mail->mailId);
            if (deletedMails.insert(mail->mailId).second)
                fresh.push_back(mail);
        }
        gone(fresh);
        MailSystem::onUpdateMail();
    };
    const auto kept = [mails] {
        for (const auto &mail : mails)
            mail->isAward = false;
        MailSystem::onUpdateMail();
    };
    if (!mails.empty())
        MailSystem::SendToServer(ids, deleted, kept);
    MailSystem::onUpdateMail();
}

// They leave the list at once. Should the server keep them, the next heartbeat brings them back.
static std::vector<MailSystem::Mail> takeAllMail(bool withRewards)
{
    auto mails = MailSystem::GetMailList();
    std::erase_if(mails,
                  [=](const auto &mail) { return mail->hasReward() && !(withRewards && mail->canClaim()); });
    for (const auto &mail : mails)
        localMailList.erase(mail->mailId);
    return mails;
}

void MailSystem::DeletMail(Action success, const std::optional<std::string> &mailId)
{
    const Mail named = std::make_shared<MailInfo>();
    named->mailId = mailId.value_or("");
    deleteMails(mailId ? std::vector{named} : takeAllMail(false), [success](const auto &) {
        if (success)
            success();
    });
}

void MailSystem::clearRead()
{
    for (const Mail &mail : GetMailList())
        if (mail->isRead && !mail->hasReward())
            DeletMail(nullptr, mail->mailId);
}

// --- Claims

daily::Goods MailSystem::goodsOf(const MailInfo &mail)
{
    if (mail.is(MAIL_TYPE::落单补单))
        return AnalyStrData(mail.mailValue, false);
    return mail.is(MAIL_TYPE::奖励) ? AnalyMailValue(mail.mailValue).value_or(daily::Goods())
                                    : daily::Goods();
}

static std::string nameOfPack(int pack)
{
    const std::string name = GoodsLook::of(pack).name;
    return name.empty() ? text("mail_purchase") : name;
}

static void grantMails(const std::vector<MailSystem::Mail> &mails)
{
    daily::Goods shown;
    int pack = 0;
    for (const auto &mail : mails) {
        daily::Goods goods = MailSystem::goodsOf(*mail);
        if (mail->is(MAIL_TYPE::落单补单)) {
            pack = MailSystem::award ? MailSystem::award : pack;
            MailSystem::AnalyStrData(mail->mailValue, true);
        } else {
            goods = daily::grant(goods, OUTPUTTYPE::邮件);
        }
        shown.insert(shown.end(), goods.begin(), goods.end());
    }
    const bool makesUp =
        std::ranges::any_of(mails, [](const auto &mail) { return mail->is(MAIL_TYPE::落单补单); });
    if (!shown.empty())
        GainedGoods::SetGetWindowUI(daily::summed(shown));
    if (pack != 0 || (makesUp && shown.empty())) // a month card is more than its diamonds
        TipsWindow::Instance().CreatTips(text("kqe_291", nameOfPack(pack)));
    else if (shown.empty() && !mails.empty())
        toast("kqe_263");
}

void MailSystem::GetAward(Action success, const std::optional<std::string> &mailId)
{
    if (mailId && !(localMailList.contains(*mailId) && localMailList.at(*mailId)->canClaim()))
        return;
    const std::vector<Mail> mails = mailId ? std::vector{localMailList.at(*mailId)} : takeAllMail(true);
    for (const Mail &mail : mails)
        mail->isAward = mail->isRead = true;
    deleteMails(mails, [success](const std::vector<Mail> &gone) {
        grantMails(gone);
        if (success)
            success();
    });
}

// --- Odds and ends

void MailSystem::DelteAllMail()
{
    for (const char *key : {"v2ts1i4i305m", "saveMailList", "93ib1p0w8kx283tgpbb"})
        SaveDataManager::DeleteKey(key);
    confirm(
        "kqe_363", [] { LQorvane::Instance()->RestartGame(); },
        [] { VOZAManager::Instance()->sdkInstance->ExitGame(); });
}

void MailSystem::GetUrlString(const std::string &url, std::function<void(const std::string &)> action)
{
    Http::get(url + "&channel_id=" + LQorvane::Instance()->getChannelID(),
              [action](const Http::Answer &answer) { action(answer.body); });
}
