/*
 * Puts the rewards of a redeemed code into words for the player, and carries out commands that
 * developers type in place of a code. A reward arrives as fields parted by underscores; summary()
 * joins their texts and adds one hint if a shop gift was among them. A developer's code is
 * recognised by takes(), then stripped of its prefix and matched against fixed words before the
 * forms that carry a value.
 */
#include "shell/cover/gift_codes.h"
#include "data/clock/time_data_manager.h"
#include "data/save/profile.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/text/delimited.h"
#include "framework/core/m_debug.h"
#include "framework/text/text.h"
#include "inventory/gear/card_data_manager.h"
#include "sdk/common/lenient_json.h"
#include "shell/hub/default_sdk_inf_impl.h"
#include "shell/hub/ui_game_manager.h"
#include <nlohmann/json.hpp>

// Empty both when the field is absent and when it is not a number.
static std::optional<int> numberAt(const std::vector<std::string> &parts, size_t place)
{
    return place < parts.size() ? toInt(parts[place]) : std::nullopt;
}

// --- What a code gave

std::string GiftCodes::AnalysisString(const std::string &str, bool &haveShopGift, Desk desk)
{
    using enum DefaultSDKInfImpl::Code;
    // The second field is the id and the third the count: "x_7003_2" is 2 of 7003.
    const auto parts = split(str, "_");
    const auto id = numberAt(parts, 1), count = numberAt(parts, 2);
    if (!id)
        return "";
    // Covers 7001 to 7009. The flag is only ever raised, so one shop gift among several rewards is
    // enough, and it is set before the returns below.
    haveShopGift |= *id > 7000 && *id <= 7009;

    if (id == AllStages || id == AllEliteStages || numberAt(parts, 0) == DefaultSDKInfImpl::stageReward)
        return text("code_all_stages");
    // The level is the distance from VipZero: VipZero + 3 is level 3.
    if (*id > VipZero && *id <= VipZero + VipTowerSys::MAX_VIP_LEVEL)
        return text(desk == Desk::Cover ? "code_vip" : "code_vip_sign_in", *id - VipZero);
    if (id == NoMail)
        return text("code_no_mail");
    if (id == NoCards && desk == Desk::Cover)
        return text("code_no_cards");
    // The rewards above need no count; the ones below cannot be worded without it.
    if (!count)
        return "";
    if (id == Experience)
        return text("code_experience", *count);
    return text("code_goods", GoodsInfo(*id, *count).TypeName(), *count);
}

std::string GiftCodes::summary(const std::string &reply, Desk desk)
{
    const Json answer = ParseToJson(reply);
    std::string Tip;
    bool haveShopGift = false;
    for (const Json &reward : optArray(answer, "data")) {
        MDebug::Log(textOf(reward));
        Tip += AnalysisString(textOf(reward), haveShopGift, desk);
    }
    // The hint comes once, however many shop gifts there are.
    return haveShopGift ? Tip + "\n" + text("kqe_267") : Tip;
}

// --- The developers' codes

bool DeveloperCodes::takes(const std::string &cdkey, const std::string &channel, const std::string &uid) const
{
    // An empty prefix switches the codes off; otherwise it would match every code. Beyond the
    // prefix, either a listed channel or a listed account will do.
    return !prefix.empty() && cdkey.starts_with(prefix) &&
           (std::ranges::count(channels, channel) > 0 || std::ranges::count(accounts, uid) > 0);
}

static void unlockStages()
{
    PlayerDataManager &profile = PlayerDataManager::Instance();
    profile.setCurrentMaxLevel(profile.Player.MaxScene);
    profile.setCurrentMaxLevel(profile.Player.MaxScene, TOLLGATE_MODE::精英);
}

static void deleteMail()
{
    // Runs the command registered for this code, and does nothing if there is none.
    const auto &owners = DefaultSDKInfImpl::commands;
    if (const auto mail = owners.find(DefaultSDKInfImpl::NoMail); mail != owners.end())
        mail->second();
}

// A word must match the whole command. Those without a toast run silently.
static constexpr struct {
    std::string_view word;
    void (*run)();
    const char *toast = nullptr;
} developerWords[] = {
    {"锁定", [] { PlayerDataManager::Instance().setCurrentMaxLevel(1); }},
    {"解锁", unlockStages},
    {"开启十", [] { DeveloperCodes::epicMissionsWanted(0); }, "开启前十"},
    {"开启二十", [] { DeveloperCodes::epicMissionsWanted(1); }, "开启前二十"},
    {"开启三十", [] { DeveloperCodes::epicMissionsWanted(2); }, "开启前三十"},
    {"开限制", [] { HubState::isLowDevice = true; }, "开限制"},
    {"关限制", [] { HubState::isLowDevice = false; }, "关限制"},
    {"测试", [] { HubState::AllowTestButton = true; }, "测试"},
    {"加经验", [] { Grants::SetPlayData(100000); }},
    {"无引导", [] { UIGameManager::Instance().SkipTorialStep = true; }},
    {"删卡牌", [] { CardDataManager::Instance().DeleteAllCard(); }, "删卡牌"},
    {"删邮件", deleteMail},
};

// Removes every occurrence, not just the first: "VIPVIP3" without "VIP" is "3".
static std::string without(const std::string &words, std::string_view unwanted)
{
    return join(split(words, unwanted), "");
}

// Ask takes() first, as the channel and account are not tested here.
void DeveloperCodes::UsePrivateCDKey(const std::string &cdkey) const
{
    const std::string command = without(cdkey, prefix);
    MDebug::Log(command);
    for (const auto &each : developerWords)
        if (command == each.word) {
            each.run();
            if (each.toast)
                HubServices::CreatTips(each.toast);
            return;
        }

    if (command.starts_with("VIP")) {
        // "VIP5" forces level 5; without a readable number nothing happens.
        if (const auto level = toInt(without(command, "VIP")))
            VipTowerSys::ForceVipLevel(*level);
    } else if (command.starts_with("时间")) {
        if (const auto time = DateTime::parse(without(command, "时间"))) {
            TimeDataManager::setNowTime(*time);
            // Shows the clock as read back after the change, not the text typed.
            HubServices::CreatTips("修改时间为" + TimeDataManager::NowTime().shortText());
        }
    } else if (const auto parts = split(command, "_"); numberAt(parts, 0) && numberAt(parts, 1)) {
        // "2032_500" grants 500 of goods 2032, booked as a redeemed code. Both fields must be
        // numbers.
        Grants::AddAllData(*numberAt(parts, 0), *numberAt(parts, 1), OUTPUTTYPE::兑换码);
    }
}
