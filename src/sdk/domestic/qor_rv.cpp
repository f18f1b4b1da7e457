/*
 * Joins the facade to the overseas SDK in both directions. Qor_RV::call turns an operation and its
 * untyped arguments into a TVXSDK call, and leaves what it does not know to IQor::call. In the
 * other direction TVXSDKCallbackImpl passes the SDK's news to the facade and its questions to the
 * game. doInitQor sets up that second path.
 */
#include "engine/core/log.h"
#include "sdk/common/voza_inf.h"
#include "sdk/domestic/l_qorvane.h"
#include "sdk/domestic/platforms.h"
#include "sdk/items/items.h"
#include "sdk/overseas/tvxsdk.h"

// Through this the overseas SDK reaches the game, by way of the facade.
class TVXSDKCallbackImpl final : public SDKCallback {
    void OnMailCountChanged(int) override
    {
        // The count that comes with the news is not used. The facade is asked to fetch the number
        // itself.
        if (const auto facade = LQorvane::Instance())
            facade->GetNeverReadMailNum();
    }
    void UseUIMode(int) override {}
    void OnGotServerData(const std::string &answer, const std::vector<GRewardItem> &items) override
    {
        const auto facade = LQorvane::Instance();
        if (!facade)
            return;
        // A list of exactly one entry of type 消耗物品 takes items away. Other lists go to
        // giveUserReward, and either way the facade gets the raw answer, not the parsed items.
        if (items.size() == 1 && items.front().type == GRewardType::消耗物品)
            facade->reduceUserItems(answer);
        else
            facade->giveUserReward(answer);
    }
    std::string GetUserData() override
    {
        VOZAInf *game = SdkHost::game();
        // The SDK may ask while there is no game, and then gets an empty text. GetGameLevel
        // answers 0 in the same case.
        return game ? game->getPackageData() : "";
    }
    void JumpPage(const std::string &) override {}
    int GetMaxScore() override { return LRank::highestScore; }
    int GetGameLevel(int type) override
    {
        VOZAInf *game = SdkHost::game();
        return game ? game->GetGameLevel(type == 1) : 0;
    }
    void ShowTips(const std::string &text) override { SdkHost::showTip(text); }
};

void Qor_RV::doInitQor()
{
    LQorvane &facade = *LQorvane::Instance();
    // The listener is in place before Init, so a package list that arrives during Init still
    // reaches the facade.
    TVXSDK::OnGotPackageListDataEvent.listen(
        facade, [&facade](const std::string &packages) { facade.onGotPackageListData(packages); });
    TVXSDK::Init(std::make_shared<TVXSDKCallbackImpl>());
}

JavaValue Qor_RV::call(QorOp operation, const Arguments &arguments, const Answer &answer)
{
    // Both readers throw when the caller breaks the argument order: std::out_of_range for a
    // missing argument, std::bad_variant_access for one of another type. SetParamJson, for one,
    // needs four ints and then a text.
    const auto text = [&](size_t at) { return std::get<std::string>(arguments.at(at)); };
    const auto number = [&](size_t at) { return std::get<int>(arguments.at(at)); };
    switch (operation) {
    case QorOp::SetParamJson:
        TVXSDK::SetParamJson(number(0), number(1), number(2), number(3), text(4));
        return {};
    case QorOp::getChannelID: {
        const std::string id = TVXSDK::getChannelId();
        Log::info("Qor_RV.getChannelID: " + id);
        return id;
    }
    case QorOp::getUID:
        return TVXSDK::getUid();
    case QorOp::GetNickName:
        return TVXSDK::getNickName();
    case QorOp::UpdateNickName:
        // The success flag is dropped, so the caller has to read from the reply whether the change
        // worked.
        TVXSDK::updateUserInfo(text(0), text(1), [answer](bool, const std::string &reply) { answer(reply); });
        return {};
    case QorOp::GetCDKeyData:
    case QorOp::GetCDKeyDataWithCallback:
        // Every code ends with an answer, or the game would take no other code in this run.
        TVXSDK::getCDKey(text(0),
                         [answer](const std::string &reply, const TVXSDK::Rewards *) { answer(reply); });
        return {};
    case QorOp::ShowMailDialog:
        TVXSDK::showMailDialog();
        return {};
    case QorOp::GetUnReadMailNum:
        return TVXSDK::getNeverReadMailNum();
    case QorOp::ShowActivityPage:
        return TVXSDK::getActivityPage();
    default:
        return IQor::call(operation, arguments, answer);
    }
}
