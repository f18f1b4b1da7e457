/*
 * Holds the list of web activities and builds the addresses of their pages. The list comes as JSON
 * through a callback, is read in full, replaces the old one and is then announced by listed.
 * GetWebViewUrl picks an entry by its place in that list and sends the player's progress along in
 * one encrypted parameter. Pictures come from the drawn hook if it has one, otherwise from the
 * web.
 */
#include "features/events/activity_system.h"
#include "data/save/profile.h"
#include "economy/purchases/pay_manager.h"
#include "economy/shop/summons.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/text/delimited.h"
#include "engine/web/web_picture.h"
#include "framework/core/m_debug.h"
#include "inventory/heroes/line_up.h"
#include "inventory/heroes/roster.h"
#include "inventory/items_manager.h"
#include "sdk/domestic/l_qorvane.h"
#include "sdk/pay/l_payment.h"
#include <nlohmann/json.hpp>

// --- The list

std::optional<ActivityClass> ActivityClass::Prase(const Json &jsonObject)
{
    // All eight keys must be there, type and small_type too, so the 0 passed to optInt below never
    // stands for a missing key.
    for (const char *key : {"image", "id", "type", "small_type", "content", "url", "reward", "site"})
        if (!jsonObject.contains(key))
            return std::nullopt;
    const auto words = [&](const char *key) { return textOf(jsonObject[key]); };
    return ActivityClass{words("image"),
                         words("id"),
                         optInt(jsonObject, "type", 0),
                         optInt(jsonObject, "small_type", 0),
                         words("content"),
                         words("url"),
                         words("reward"),
                         words("site")};
}

void ActivitySystem::GetGetActivityList()
{
    // Without an SDK instance nothing is asked and the list stays as it is.
    if (LQorvane::Instance())
        LQorvane::Instance()->GetActivityPageData(AnalyActivityJson);
}

void ActivitySystem::AnalyActivityJson(const std::string &json)
{
    MDebug::LogError("活动数据：" + json);
    // Only an empty text empties the list. The other early returns leave the former list standing
    // and do not raise listed.
    if (json.empty()) {
        MDebug::LogError("没有活动数据！");
        activityList.clear();
        return listed();
    }
    // Compares the first bracket of either kind with the first "[". In [{"id":1}] both are at 0,
    // so the list is wrapped into a reply; in {"data":[]} they are at 0 and 8, so it is taken as
    // it stands.
    const bool isBare = json.find_first_of("[{") == json.find('['); // the list alone
    const Json reply = ParseToJson(isBare ? R"({"status":1,"data":)" + json + "}" : json);
    const Json &entries = optArray(reply, "data");
    if (optString(reply, "status", "") == "0" || entries.empty())
        return MDebug::Log("没有活动！");

    // Collected apart, so that one incomplete entry drops the whole reply and activityList is
    // never half replaced.
    std::vector<ActivityClass> read;
    for (const Json &entry : entries) {
        const auto activity = ActivityClass::Prase(entry);
        if (!activity)
            return MDebug::LogError("json格式错误");
        read.push_back(*activity);
    }
    activityList = std::move(read);
    listed();
}

// --- A page

std::string ActivitySystem::progress()
{
    const PlayerData &player = PlayerDataManager::Instance().Player;
    // A mode that has entered no figure counts as 0 instead of being left out, so the figures
    // after it keep their places in the joined text.
    const auto told = [](int (*figure)()) { return toText(figure ? figure() : 0); };
    const std::vector figures{toText(player.Level),
                              toText(VipTowerSys::VipLevel()),
                              toText(player.Scene),
                              toText(player.EliteScene),
                              told(towerFloor),
                              told(guardRuns),
                              told(prisonRuns),
                              toText(LineUp::GetTotalPower()),
                              told(worldBossFights),
                              PayManager::GetTodayPayIds(),
                              Summons::GetTodayTenCall(),
                              HeroRoster::Instance().GetVantheonInfo(),
                              toText(ItemsManager::totalDiamond)};
    // Score and dropCount are fixed at 0. The payments are cut to whole numbers, so 6.99 would go
    // out as 6.
    return textOf({{"score", 0},
                   {"dropCount", 0},
                   {"dayCharge", int(LPayment::TodayPay())},
                   {"level", toText(player.Level)},
                   {"total", int(LPayment::TotalPay())},
                   {"data", join(figures, "_")}});
}

std::string ActivitySystem::GetWebViewUrl(int index, int width, int height)
{
    // Needs a live SDK instance, and an index within activityList: at() below throws for any
    // other, also for -1.
    LQorvane &sdk = *LQorvane::Instance();
    const std::string webViewUrl = sdk.get307H5UrlOversea() + "?", appId = toText(sdk.appId);
    MDebug::Log("活动链接：" + webViewUrl, "vip level:" + toText(VipTowerSys::VipLevel()));

    // The uid follows the "?" directly, so everything that add appends can begin with "&".
    std::string address = webViewUrl + "uid=" + sdk.UID();
    const auto add = [&](const std::string &key, const std::string &value) {
        address += "&" + key + "=" + value;
    };
    add("channel_id", sdk.getChannelID());
    add("id", activityList.at(size_t(index)).id);
    add("data", sdk.DesEncrypt(progress()));
    add("width", toText(width));
    add("height", toText(height));
    add("appid", appId);
    add("app_id", appId);

    const Json basics = ParseToJson(sdk.getBasicWebParams());
    // Erasing a key from JSON that is not an object throws, hence the empty object in its place.
    // This copy serves the log alone; the parameters are taken from basics.
    Json withoutToken = basics.is_object() ? basics : Json::object();
    withoutToken.erase("token");
    MDebug::Log(textOf(withoutToken));
    for (const char *key : {"language", "country", "versionCode"})
        if (basics.contains(key))
            add(key, textOf(basics[key]));
    MDebug::LogError(address); // before the token joins it
    // Comes after the last log of the address. A parameter that may be logged belongs above that
    // log, the token only here.
    if (basics.contains("token"))
        add("token", textOf(basics["token"]));
    return address;
}

// The address comes from the server, so only the web is asked.
void ActivitySystem::GetUrlTexture2D(const std::string &url,
                                     std::function<void(std::shared_ptr<const Picture>)> action)
{
    // A picture from the hook reaches action before this method returns; one from the web may come
    // later.
    if (auto picture = drawn ? drawn(url) : nullptr)
        return action(std::move(picture));
    if (!url.starts_with("https://") && !url.starts_with("http://"))
        return;
    // The lambda keeps its own copy of action, which can therefore outlive this call. A failed
    // fetch or a refused address never calls it, so a caller must do without an answer.
    getPicture(url, [action](std::shared_ptr<const Picture> picture) {
        if (picture)
            action(std::move(picture));
    });
}
