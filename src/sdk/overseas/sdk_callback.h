#pragma once
#include "sdk/common/lenient_json.h"
#include <string>
#include <vector>

// In the order of the reward grammar; the last two have no number of their own there.
enum class GRewardType { 添加物品, 升级物品, 解锁到指定关卡, 解锁后面关卡, 开启全关卡, 消耗物品, 类型未知 };

// One reward that the publisher's server grants.
struct GRewardItem {
    int itemId = 0, count = 0, typeId = 0;
    GRewardType type = GRewardType::添加物品;
};

// Reads a list of entries "type_id_count". What is no number becomes -1.
std::vector<GRewardItem> readRewards(const Json &entries);

// How the overseas SDK reaches the game.
struct SDKCallback {
    virtual ~SDKCallback() = default;
    virtual void OnMailCountChanged(int count) = 0;
    virtual void UseUIMode(int mode) = 0;
    virtual void OnGotServerData(const std::string &answer, const std::vector<GRewardItem> &items) = 0;
    virtual std::string GetUserData() = 0;
    virtual void JumpPage(const std::string &page) = 0;
    virtual int GetMaxScore() = 0;
    virtual int GetGameLevel(int type) = 0; // 0 the current one, 1 the highest
    virtual void ShowTips(const std::string &text) = 0;
};
