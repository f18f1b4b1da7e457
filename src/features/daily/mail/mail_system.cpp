#include "features/daily/mail/mail_system.h"
#include "data/save/save_data_manager.h"
#include "economy/purchases/charge_goods.h"
#include "engine/core/log.h"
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
#include "sdk/common/open_requests.h"
#include "sdk/domestic/l_qorvane.h"
#include "sdk/pay/voza_manager.h"
#include <algorithm>
#include <nlohmann/json.hpp>
#include <set>

static std::map<std::string, MailSystem::Mail> localMailList;
static std::set<std::string> deletedMails; // a heartbeat that was on its way may still bring them
static std::optional<std::set<std::string>> heldByServer; // as the latest heartbeat told, until it is settled
static bool hasList = false;

// --- The list

void MailSystem::GetSeverMailList(const std::string &text, std::function<void(const std::string &)> action)
{
    const auto mails = AnalySeverMail(text);
    if (!mails)
        return Log::warning("mail: 邮件数据异常"); // without the text, which holds the player's token
    hasList = true;
    heldByServer.emplace();
    for (const MailInfo &mail : *mails) {
        heldByServer->insert(mail.mailId);
        if (!deletedMails.contains(mail.mailId))
            localMailList.emplace(mail.mailId, std::make_shared<MailInfo>(mail));
    }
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

bool MailSystem::isAnswered()
{
    return hasList;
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

static bool isReadable(const std::string &reply)
{
    return ParseToJson(reply).contains("status");
}

void MailSystem::SendToServer(const std::vector<std::string> &ids, Action success, Action failure,
                              bool isWaitedFor)
{
    MDebug::Log("删除邮件" + join(ids, "|"));
    const auto isTold = std::make_shared<bool>(!isWaitedFor);
    const auto settle = [=](const std::string &reply) {
        const bool isLate = std::exchange(*isTold, true);
        if (statusOf(reply) == 1)
            return success(); // a late one counts, too
        if (!isLate)
            Log::warning("mail: " + join(ids, ", ") + ": " + (reply.empty() ? "no answer" : reply));
        if (isReadable(reply))
            failure();
        if (isLate)
            return;
        if (reply.empty())
            TipsWindow::Instance().CreatPopWindow(text("vmpr_176"), text("kqe_53"), text("kqe_52"), nullptr,
                                                  nullptr);
        else
            toast("kqe_264");
    };
    constexpr double patience = 15;
    Loop::postAfter(patience, [=] {
        if (!*isTold)
            settle("");
    });
    if (const Ref<LQorvane> sdk = LQorvane::Instance())
        sdk->delMail(ids, settle);
}

static void forget(const std::string &mailId)
{
    localMailList.erase(mailId);
    deletedMails.insert(mailId);
}

void MailSystem::DeletMail(Action success, const std::optional<std::string> &mailId)
{
    std::vector<std::string> ids;
    if (mailId)
        ids.push_back(*mailId);
    else
        for (const Mail &mail : GetMailList())
            if (!mail->hasReward())
                ids.push_back(localMailList.extract(mail->mailId).key());
    const auto deleted = [ids, success] {
        std::ranges::for_each(ids, forget);
        if (success)
            success();
        onUpdateMail();
    };
    if (!ids.empty())
        SendToServer(ids, deleted, [] {}); // should the server keep them, the next heartbeat brings them back
    onUpdateMail();
}

bool MailSystem::clearRead()
{
    bool clears = false;
    for (const Mail &mail : GetMailList())
        if (mail->isRead && !mail->holdsGoods()) {
            DeletMail(nullptr, mail->mailId);
            clears = true;
        }
    return clears;
}

// --- Claims. Noted with the type and the value, since the server forgets both.

static OpenRequests letters("letter");

static std::string noteOf(const MailInfo &mail)
{
    return toText(mail.mailType) + ' ' + mail.mailValue;
}

static MailSystem::Mail noted(const OpenRequests::Note &note)
{
    const size_t blank = std::min(note.what.find(' '), note.what.size());
    const auto mail = std::make_shared<MailInfo>();
    mail->mailId = note.id;
    mail->mailType = toInt(note.what.substr(0, blank)).value_or(0);
    mail->mailValue = note.what.substr(std::min(blank + 1, note.what.size()));
    return mail;
}

daily::Goods MailSystem::goodsOf(const MailInfo &mail)
{
    if (mail.is(MAIL_TYPE::落单补单))
        return AnalyStrData(mail.mailValue, false);
    return mail.is(MAIL_TYPE::奖励) ? AnalyMailValue(mail.mailValue).value_or(daily::Goods())
                                    : daily::Goods();
}

static void grantMails(const std::vector<MailSystem::Mail> &mails)
{
    daily::Goods shown;
    int pack = 0;
    bool makesUp = false;
    for (const auto &mail : mails) {
        daily::Goods goods = MailSystem::goodsOf(*mail);
        if (mail->is(MAIL_TYPE::落单补单)) {
            makesUp = true;
            pack = MailSystem::award ? MailSystem::award : pack;
            MailSystem::AnalyStrData(mail->mailValue, true);
        } else {
            goods = daily::grant(goods, OUTPUTTYPE::邮件);
        }
        shown.insert(shown.end(), goods.begin(), goods.end());
    }
    if (!shown.empty())
        GainedGoods::SetGetWindowUI(daily::summed(shown));
    if (pack != 0 || (makesUp && shown.empty())) // a month card is more than its diamonds
        TipsWindow::Instance().CreatTips(
            text("kqe_291", pack ? GoodsLook::of(pack).name : text("mail_purchase")));
    else if (shown.empty())
        toast("kqe_263");
}

enum class Claim { One, All, Again }; // the last: an earlier one was never answered

// To claim a letter is to have it deleted.
static void claim(const std::vector<MailSystem::Mail> &mails, MailSystem::Action success, Claim way)
{
    std::vector<std::string> ids;
    for (const auto &mail : mails) {
        ids.push_back(mail->mailId);
        mail->isAward = mail->isRead = true;
        letters.note(mail->mailId, noteOf(*mail));
    }
    const auto deleted = [mails, success] {
        std::vector<MailSystem::Mail> due;
        for (const auto &mail : mails) {
            forget(mail->mailId);
            if (letters.strikeOff(mail->mailId))
                due.push_back(mail);
        }
        if (!due.empty())
            grantMails(due);
        if (success)
            success();
        MailSystem::onUpdateMail();
    };
    const auto kept = [mails, way] {
        for (const auto &mail : mails) {
            if (const auto listed = localMailList.find(mail->mailId); listed != localMailList.end()) {
                listed->second->isAward = false;
                listed->second->isRead = way == Claim::One; // of the others the player is told anew
            }
            letters.refused(mail->mailId);
        }
        MailSystem::onUpdateMail();
    };
    letters.ask(ids, [=] { MailSystem::SendToServer(ids, deleted, kept, way != Claim::Again); });
    MailSystem::onUpdateMail();
}

void MailSystem::GetAward(Action success, const std::optional<std::string> &mailId)
{
    if (mailId) {
        const auto found = localMailList.find(*mailId);
        if (found != localMailList.end() && found->second->canClaim())
            claim({found->second}, success, Claim::One);
        return;
    }
    std::vector<Mail> mails = GetMailList();
    std::erase_if(mails, [](const Mail &mail) { return !mail->canClaim(); });
    if (mails.empty())
        toast("kqe_263");
    else
        claim(mails, success, Claim::All);
    DeletMail(nullptr, std::nullopt);
}

// What was asked for and never answered: the server has deleted it, or has never heard of it.
void MailSystem::settleRequests()
{
    std::vector<Mail> gone, left;
    if (const auto held = std::exchange(heldByServer, std::nullopt)) // each list tells once
        for (const OpenRequests::Note &note : letters.overdue()) {
            const Mail mail = noted(note);
            if (mail->canClaim() && held->contains(note.id))
                left.push_back(mail);
            else if (mail->canClaim() && letters.strikeOff(note.id))
                gone.push_back(mail);
        }
    for (const Mail &mail : gone)
        forget(mail->mailId);
    if (!gone.empty()) {
        grantMails(gone);
        onUpdateMail();
    }
    if (!left.empty())
        claim(left, nullptr, Claim::Again);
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
