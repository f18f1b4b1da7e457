/*
 * Holds the state of the player's union, the rules for its members, and the steps of founding or
 * picking one. enter() takes the stored id and asks the service for the union and its members; the
 * answers fill the shared static fields and raise changed. The union's record also goes to
 * UnionFounding::recognize, which settles foundings whose answer never came. Rules about the
 * player himself go through own(), so they give nothing until the member list has arrived.
 */
#include "features/union/membership.h"
#include "data/clock/time_data_manager.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/union.h"
#include "engine/core/draws.h"
#include "engine/store/preferences.h"
#include "engine/text/delimited.h"
#include "engine/text/numbers.h"
#include "engine/text/utf8.h"
#include "features/daily/seven_days/seven_day_data_manager.h"
#include "framework/core/m_debug.h"
#include "framework/notice/notices.h"
#include "framework/text/text.h"
#include "inventory/pay.h"
#include "net/chat/filter_sensitive_words.h"
#include "sdk/common/open_requests.h"
#include "sdk/domestic/l_qorvane.h"
#include <algorithm>

std::string unions::ownUid()
{
    return LQorvane::Instance() ? LQorvane::Instance()->UID() : "";
}

// --- The player's union

void UnionMembership::enter()
{
    // The exchange stores the new id and compares it with the former one in one step. What is held
    // of a former union is dropped at once, so it is not shown under the new id while the answers
    // are on their way.
    if (const int id = preferences().getInt(UNIONID); std::exchange(MyUnionID, id) != id) {
        unionInfo.reset();
        MembersList.clear();
    }
    UnionManager::EnterUnion(MyUnionID, unions::logReply);
    RefreshUnionUI();
}

void UnionMembership::RefreshUnionUI()
{
    const auto takeUnion = [](const UnionJsonSingle &reply) {
        // The id may have changed while the request was under way, so a record of another union is
        // ignored.
        if (!reply.isGoodOrTold() || reply.info.id != MyUnionID)
            return;
        unionInfo = reply.info;
        UnionFounding::recognize(reply.info);
        PrefixList = reply.info.Levelprefix;
        preferences().setString(UNIONNAME, reply.info.name);
        SevenDayDataManager::CompleteTask(SevenDayTaskType::Union, 1, false);
        changed();
    };
    // The id is captured when asking, because the list is checked against it and not against an id
    // of its own. If the player moves from union 12 to 15 meanwhile, the list of 12 is dropped.
    const auto takeMembers = [asked = MyUnionID](const UnionMembersJson &reply) {
        if (!reply.isGood() || asked != MyUnionID)
            return;
        MembersList = reply.members;
        if (const auto player = own())
            MDebug::Log(formatted("level:{0}PrefixListCount{1}",
                                  {GetMyLevelByContribution(player->contribution), int(PrefixList.size())}));
        changed();
    };
    UnionManager::GetUnionInfo(UnionManager::GET_UNION_ID, toText(MyUnionID),
                               unions::as<UnionJsonSingle>(takeUnion));
    UnionManager::GetUnionMembers(MyUnionID,
                                  unions::logged("-------------", unions::as<UnionMembersJson>(takeMembers)));
}

void UnionMembership::fetchMessages()
{
    MDebug::Log("MyUnionID:" + toText(MyUnionID));
    UnionManager::GetSystemInfo(MyUnionID, unions::as<EventInfoJson>([](const EventInfoJson &reply) {
                                    if (reply.isGood())
                                        eventInfoList = reply.SysInfos;
                                }));
}

bool UnionMembership::isOfficer()
{
    const auto player = own();
    return player && (player->post == unions::President || player->post == unions::VicePresident);
}

bool UnionMembership::mayApplyForPresidency()
{
    // The player must be in the list, and so must a president; with several presidents only the
    // first one counts.
    const auto player = own();
    const auto presidents = FindUnionMemberByPos(unions::President, MembersList);
    return player && (player->post == unions::VicePresident || player->post == unions::Elite) &&
           !presidents.empty() && isChairmLeftSevenDays(presidents.front());
}

// --- Members

std::string UnionMembership::titleOf(const UnionMemberInfo &member)
{
    return GetPrefixByLevel(GetMyLevelByContribution(member.contribution), PrefixList);
}

std::string UnionMembership::getUnionPositionByID(int post)
{
    return post >= unions::President && post <= unions::Ordinary ? text("union_post_" + toText(post)) : "";
}

// Finds the first row whose threshold is not reached and returns the level before it. With
// thresholds 0, 1000 and 2000 for levels 1 to 3, a contribution of 1500 stops at the third row and
// gives 3 - 1 = 2. This relies on rows sorted by contribution and levels without gaps. The
// threshold of the first row is not looked at, and fewer than two rows give 0.
int UnionMembership::GetMyLevelByContribution(int contribution)
{
    const auto &levels = DataManager::GropPrefixs;
    if (levels.size() < 2)
        return 0;
    for (size_t i = 1; i < levels.size(); ++i)
        if (contribution < levels[i]->contribution)
            return levels[i]->level - 1;
    return levels[levels.size() - 1]->level;
}

std::string UnionMembership::GetPrefixByLevel(int level, const std::vector<std::string> &titles)
{
    // With five titles, level 0 gets the first and level 9 the fifth.
    return titles.empty() ? "" : titles[size_t(std::clamp(level, 1, int(titles.size())) - 1)];
}

// A time that cannot be read becomes the default moment. If both are unreadable they are equal,
// and isOnline says no.
static DateTime momentOf(const std::string &text)
{
    return DateTime::parse(text).value_or(DateTime());
}

bool UnionMembership::isOnline(const std::string &enterTime, const std::string &exitTime)
{
    return momentOf(exitTime) < momentOf(enterTime);
}

std::string UnionMembership::GetOnLineStatus(const std::string &enterTime, const std::string &exitTime)
{
    if (isOnline(enterTime, exitTime))
        return text("union_online");
    // In seconds. The counts below are whole units plus one, so 60 seconds read as 2 minutes and
    // 7200 seconds as 3 hours.
    const int64_t away = (TimeDataManager::NowTime() - momentOf(exitTime)).total;
    if (away < 60)
        return text("union_just_now");
    if (away < 3600)
        return text("union_minutes_ago", away / 60 + 1);
    if (away < TimeSpan::day)
        return text("union_hours_ago", away / 3600 + 1);
    return away < 30 * TimeSpan::day ? text("union_days_ago", away / TimeSpan::day + 1) : "";
}

bool UnionMembership::isChairmLeftSevenDays(const UnionMemberInfo &president)
{
    // Parsed here without the fallback of momentOf, so that a time that cannot be read gives false
    // and not a very long absence.
    const auto enter = DateTime::parse(president.enter_time), exit = DateTime::parse(president.exit_time);
    return enter && exit && *exit >= *enter && enter->addDays(7) <= TimeDataManager::NowTime();
}

std::optional<UnionMemberInfo> UnionMembership::FindUnionMemberByID(const std::string &uid,
                                                                    const unions::Members &list)
{
    if (const auto found = std::ranges::find(list, uid, &UnionMemberInfo::uid); found != list.end())
        return *found;
    // An empty list is no error: it is the normal state before the members have arrived.
    if (!list.empty())
        MDebug::LogError("未找到!");
    return {};
}

unions::Members UnionMembership::FindUnionMemberByPos(int post, unions::Members list)
{
    std::erase_if(list, [=](const UnionMemberInfo &member) { return member.post != post; });
    return list;
}

unions::Members UnionMembership::inListOrder(unions::Members list)
{
    // False sorts before true, so the player himself comes first and the others follow by rising
    // post. The stable sort keeps the service's order among members of the same post.
    std::ranges::stable_sort(list, {}, [player = unions::ownUid()](const UnionMemberInfo &member) {
        return std::pair(member.uid != player, member.post);
    });
    return list;
}

bool UnionMembership::IsIconContain(const std::string &icon)
{
    // Accepts just what unions::iconName makes of 0 to 9; raising iconCount above 10 would need a
    // change here too.
    return icon.size() == 5 && icon.starts_with("hz_0") && icon[4] >= '0' && icon[4] <= '9';
}

void UnionMembership::LevelTest()
{
    for (int step = 0; step <= 5000; step += 1000)
        for (const int contribution : {step - 1, step, step + 1})
            if (step > 0 || contribution == 0)
                MDebug::LogError(formatted("当前贡献:{0} 当前等级:{1}",
                                           {contribution, GetMyLevelByContribution(contribution)}));
}

// --- Founding and finding

static bool fitsUnionName(char32_t c)
{
    return (c >= U'一' && c <= U'龥') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') ||
           (c >= '0' && c <= '9') || c == ',';
}

std::string UnionFounding::refusalOf(const std::string &name)
{
    if (!canPay({{Currencies::Diamond, BuildUnionPrice}}))
        return text("kqe_324");
    if (name.empty())
        return text("kqe_323");
    if (FilterSensitiveWords::isSensitiveWords(name))
        return text("kqe_322");
    const std::u32string letters = toCodePoints(name);
    const auto bad = std::ranges::find_if_not(letters, fitsUnionName);
    // Quotes the first unbroken run of letters that do not fit: "ab!?c#" names "!?" and leaves out
    // the "#".
    if (bad != letters.end())
        return text("kqe_325") + toUtf8(std::u32string(bad, std::find_if(bad, letters.end(), fitsUnionName)));
    return "";
}

// Without an answer, or not paid for yet: only one of them can have succeeded.
static OpenRequests foundings("founding");

// Closes all open foundings together and takes the price once. If none took place they are closed
// for nothing. If one did but the diamonds are short, the notes stay open, and the next record of
// the union tries again. With no open note nothing happens, so a repeated call does not charge
// twice.
static void settleFoundings(bool isFounded)
{
    const auto open = foundings.all();
    if (open.empty() || (isFounded && !canPay({{Currencies::Diamond, UnionFounding::BuildUnionPrice}})))
        return;
    for (const OpenRequests::Note &request : open)
        foundings.strikeOff(request.id);
    if (isFounded)
        ItemsManager::Instances().AddItems(Currencies::Diamond, -UnionFounding::BuildUnionPrice);
}

void UnionFounding::found(const std::string &name, const std::string &icon, std::function<void(bool)> done)
{
    if (preferences().getInt(UnionMembership::UNIONID) > 0) // founded by the last press, whose way in failed
        return done(true);
    const std::string request = OpenRequests::newId();
    const auto settle = [request, done](const UnionJsonSingle &reply) {
        if (!reply.isGoodOrTold()) {
            // A refusal closes the note. An answer that says nothing proves neither outcome, so
            // the note stays for recognize() to settle.
            if (!reply.saysNothing())
                foundings.strikeOff(request);
            return done(false);
        }
        toast("kqe_326");
        settleFoundings(true);
        preferences().setInt(UnionMembership::UNIONID, reply.info.id);
        SevenDayDataManager::CompleteTask(SevenDayTaskType::Union, 1, false);
        done(true);
    };
    // Noted before asking, so that a founding whose answer is lost can still be paid for.
    foundings.note(request, name);
    foundings.ask({request},
                  [=] { UnionManager::CreatUnion(name, icon, unions::as<UnionJsonSingle>(settle)); });
}

void UnionFounding::recognize(const UnionInof &own)
{
    // Being the owner is the proof that a founding succeeded. In a union of someone else the open
    // notes are closed without payment.
    settleFoundings(own.ownerId == unions::ownUid());
}

bool UnionSearch::GetTwentyUnion(bool withoutFull)
{
    // Works on a copy, so full unions that are filtered out stay in AllUnion for a later call
    // without the filter. With 45 open unions two calls succeed; the third finds 5, returns false
    // and leaves the last twenty in place.
    std::vector<UnionInof> left = AllUnion;
    std::erase_if(left, [=](const UnionInof &info) { return withoutFull && info.isFull(); });
    if (left.size() < twenty)
        return false;
    twentyUnionList.clear();
    while (twentyUnionList.size() < twenty) {
        const auto drawn = left.begin() + Draws::below(0, int(left.size()));
        // The drawn entry lives in left, so its id and its copy must be taken before it is erased
        // there. Removing it from AllUnion keeps it out of later calls.
        std::erase_if(AllUnion, [&](const UnionInof &info) { return info.id == drawn->id; });
        twentyUnionList.push_back(*drawn);
        left.erase(drawn);
    }
    return true;
}
