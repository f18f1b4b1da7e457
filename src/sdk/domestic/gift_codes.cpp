// What the servers give: for a gift code, which they judge, or of their own accord.
#include "engine/core/log.h"
#include "engine/store/preferences.h"
#include "engine/text/delimited.h"
#include "sdk/common/l_log.h"
#include "sdk/common/lenient_json.h"
#include "sdk/common/open_requests.h"
#include "sdk/common/voza_inf.h"
#include "sdk/domestic/l_qorvane.h"
#include "sdk/items/items.h"
#include <nlohmann/json.hpp>
#include <set>

// Codes that had no answer yet, and rewards that came while a downloaded save was waiting for its restart.
static OpenRequests codes("code"), rewards("reward");
static std::set<std::string> refusedCodes; // an earlier request for them may still hear a late yes

// Does nothing while the save is handed over, so both records wait for the next call. Parked
// rewards go first, then the codes that are still open are asked for again, each with codeAnswered
// as its callback.
void LQorvane::settleRequests(Outcome codeAnswered)
{
    if (preferences().isHandedOver())
        return;
    // Each reward is struck off before it is given. If giving it throws, it is no longer on record
    // and can't be given a second time.
    for (const auto &[id, reward] : rewards.overdue())
        if (rewards.strikeOff(id)) {
            // GetCDKeyData parks a reward under the code itself. Striking off the same id here
            // keeps the loop below from asking the servers again for a code whose goods have just
            // come.
            codes.strikeOff(id);
            giveUserReward(reward);
        }
    for (const auto &[cdKey, nothing] : codes.overdue())
        GetCDKeyData(cdKey, codeAnswered);
}

// --- Rewards

// Applies one entry, and tells what the player got.
static std::string give(VOZAInf &game, int type, int id, int count)
{
    LItemManager &items = LItemManager::Instance();
    const LItem *item = items.GetItem(id);
    const std::string amount = std::to_string(count);
    std::string line;
    // Entry "1_5_3" adds three of item 5. An item missing from the table changes nothing in
    // LItemManager, but the game is told of it all the same. Zero and negative counts are applied
    // without a line for the player.
    if (type == 1) {
        if (item && count > 0)
            line = "恭喜你获得" + item->name + "x" + amount + "\n";
        if (item)
            items.DealChangeItem(id, count);
        game.ChangeItemCount(id, count, true);
    } else if (type == 2) {
        if (item && count > 0)
            line = "恭喜你升级" + item->name + " x " + amount + "级\n";
        items.UpgradeItem(id, count);
        // With id -1 the count plays no part.
        game.UpgradeItem(id, count, true);
    } else if (type == 3 && id == -1) {
        game.OpenLevel(-1, LOpenLevelType::All);
        line = "恭喜你解锁所有关卡\n";
    } else if (type == 3 && id == 0) {
        // Here the count is a distance: "3_0_5" opens five levels further.
        game.OpenLevel(count, LOpenLevelType::Further);
        line = "恭喜你解锁了" + amount + "关卡\n";
    } else if (type == 3 && id == 1) {
        // Here the count is a target. At level 12, "3_1_20" opens up to 20 and reports 8 levels,
        // while "3_1_10" does nothing. The level has to be read before OpenLevel, or the
        // difference would be lost.
        const int current = game.GetGameLevel(true);
        if (current < count) {
            game.OpenLevel(count, LOpenLevelType::UpTo);
            // Widened first, since subtracting a negative level from a large count could overflow
            // an int.
            line = "恭喜你解锁了" + std::to_string(std::int64_t(count) - current) + "关卡\n";
        }
    }
    return line;
}

// Turns the entries into a list and, with giveReward, applies each one as it is read. A short
// entry throws after those before it have been given, which is why isReadable and grantDiscount
// look for such entries beforehand.
std::optional<std::vector<LRewardItem>> LQorvane::ParseReward(const std::vector<std::string> &entries,
                                                              bool giveReward)
{
    if (!mInf)
        return std::nullopt;
    std::vector<LRewardItem> rewards;
    std::string message;
    for (const std::string &entry : entries) {
        const auto parts = split(entry, "_");
        if (parts.size() < 3)
            throw std::runtime_error("reward entry: " + entry);
        // A part that is no number counts as 0, and give has no branch for type 0. Parts after the
        // third are ignored.
        const int type = toInt(parts[0]).value_or(0);
        const int id = toInt(parts[1]).value_or(0);
        const int count = toInt(parts[2]).value_or(0);
        const bool isKnown = type >= 1 && type <= 3;
        // Types 1 to 3 become the enum values 0 to 2. The range check keeps the cast within these.
        rewards.push_back({id, count, isKnown ? LRewardType(type - 1) : LRewardType::添加物品});
        if (giveReward)
            message += give(*mInf, type, id, count);
    }
    // The lines of all entries are shown together, as one tip.
    if (giveReward)
        showTip(message);
    return rewards;
}

// Expects a list: callers check is_array or come through optArray.
static std::vector<std::string> entriesIn(const Json &list)
{
    std::vector<std::string> entries;
    for (const Json &entry : list)
        entries.push_back(textOf(entry));
    return entries;
}

// Parks or applies one reward text. The goods are applied through ParseReward first, and the game
// then gets the same text unchanged.
void LQorvane::giveUserReward(const std::string &data)
{
    LLog::d("giveUserReward:" + data);
    if (data.empty()) {
        showTip("无效的操作！");
        return;
    }
    // Goods given now would not be in the downloaded save, so the raw text is kept under a fresh
    // id until settleRequests brings it back here.
    if (preferences().isHandedOver())
        return rewards.note(OpenRequests::newId(), data);
    const Json json = ParseToJson(data);
    if (!json.is_object()) {
        Log::error("解析出来的数据 = ");
        return;
    }
    if (!json.contains("status"))
        throw std::runtime_error("a reward without a status");
    // Only a status of 0 refuses. Any other goes on to the goods.
    if (textOf(json["status"]) == "0") {
        showTip("无效的操作！");
        return;
    }
    if (json.contains("data")) {
        if (!json["data"].is_array()) {
            Log::info("data value null?");
            return;
        }
        ParseReward(entriesIn(json["data"]));
    }
    if (mInf)
        mInf->OnGotServerItemReward(data);
}

// Takes items away: both "12_3" and "12_-3" take three of item 12. INT_MIN has no positive
// counterpart, so the count is raised to -INT_MAX before abs. A text without two numbers throws,
// and an id below 1 is ignored.
void LQorvane::reduceUserItems(const std::string &value)
{
    Log::info("reduceUserItems:" + value);
    if (value.empty())
        return;
    const auto parts = split(value, "_");
    const int id = toInt(parts.at(0)).value();
    // Whatever its sign, it is to be taken.
    const int count = std::abs(std::max(toInt(parts.at(1)).value(), -INT_MAX));
    LItemManager &items = LItemManager::Instance();
    if (id >= 1 && items.UseItem(id, count, std::nullopt))
        showTip("消耗" + items.GetItem(id)->name + " x " + std::to_string(count));
}

// --- Gift codes

// What can't be read stays with the servers, for a version that can.
static bool isReadable(const Json &reward)
{
    const auto entries = entriesIn(optArray(reward, "data"));
    // True for an empty list too, so a yes without goods is still valid and only leaves a warning
    // in GetCDKeyData.
    return std::ranges::all_of(entries, [](const auto &entry) { return split(entry, "_").size() >= 3; });
}

void LQorvane::GetCDKeyData(const std::string &cdKey, Outcome callback)
{
    Log::info("GetCDKeyData= "); // the code is worth goods to whoever reads it
    if (!IsHaveInternet()) {
        showTip("网络异常，请检查你的网络！");
        Log::warning("gift codes: there is no network");
        callback(false, "网络异常");
        return;
    }
    const auto grant = [this, cdKey, callback](const std::string &answer) {
        Log::info("onGotCDKeyData:" + answer);
        Json json = ParseToJson(answer);
        // An answer without a status is no verdict: the code stays on record, and settleRequests
        // can ask again.
        const std::string status = optString(json, "status", "");
        bool isValid = status == "1" && isReadable(json);
        if (!isValid)
            Log::warning("gift codes: " + (answer.empty() ? "no answer" : answer));
        else if (optArray(json, "data").empty())
            Log::warning("gift codes: no goods in " + answer);
        json["from"] = "cdkey"; // tells the game where the goods come from
        if (isValid && codes.has(cdKey) && preferences().isHandedOver())
            return rewards.note(cdKey, textOf(json)); // the servers say it only once
        // With two requests under way, the first yes strikes the code off and the second finds
        // nothing and stops. If a no came first, the code sits in refusedCodes, and one late yes
        // may still use it up.
        if (isValid && !codes.strikeOff(cdKey) && !refusedCodes.erase(cdKey))
            return; // an earlier request has brought the goods
        // A no counts only while the code is open. One that follows a yes strikes nothing off, so
        // it can't make the code payable again. A yes with unreadable goods also leaves the code
        // open.
        if (status != "1" && !status.empty() && codes.strikeOff(cdKey))
            refusedCodes.insert(cdKey);
        if (isValid)
            try {
                giveUserReward(textOf(json));
            } catch (const std::exception &error) { // the player waits for an answer all the same
                Log::error(error.what());
                isValid = false;
            }
        if (callback)
            callback(isValid, answer);
    };
    // A refusal left over from before would let a second yes through after the first had struck
    // the code off.
    refusedCodes.erase(cdKey);
    // Noted before the request leaves, so that a code whose answer never comes is still on record.
    codes.note(cdKey);
    codes.ask({cdKey}, [this, grant, cdKey] { ask(QorOp::GetCDKeyData, grant, {cdKey}); });
}

// Only lists the goods, with giveReward false, and leaves granting them to the caller. The code is
// not noted in codes, so settleRequests does not ask for it again.
void LQorvane::GetCDKeyDataAndDealByGame(const std::string &cdKey,
                                         std::function<void(bool, const std::vector<LRewardItem> &)> callback)
{
    Log::info("GetCDKeyDataAndDealByGame= ");
    if (!IsHaveInternet()) {
        callback(false, {});
        return;
    }
    const auto decode = [this, callback](const std::string &answer) {
        const Json json = ParseToJson(answer);
        // Hides the file's own record of the same name within this lambda. It stays empty without
        // a yes, without data or before the game has registered its side, and the caller then
        // hears false.
        std::optional<std::vector<LRewardItem>> rewards;
        if (optInt(json, "status", 0) == 1 && json.contains("data")) {
            if (!json["data"].is_array())
                throw std::runtime_error("a gift code's rewards are no list");
            rewards = ParseReward(entriesIn(json["data"]), false);
        }
        callback(rewards.has_value(), rewards.value_or(std::vector<LRewardItem>()));
    };
    ask(QorOp::GetCDKeyDataWithCallback, decode, {cdKey});
}
