#pragma once
#include "engine/core/component.h"
#include "sdk/common/sdk_host.h"
#include "sdk/domestic/qor.h"
#include <map>

class DateTime;
class LLogSender;
class VOZAInf;
struct LPhoneScreenInfo;
struct LResModel;
struct LRewardItem;
struct PayResult;

// The game's one road to the publisher's services: server parameters, account, save copies, mail, ranks,
// pages and the device. Lives on one scene object for the whole run. Most requests go to the platform of this
// run and are answered on a later frame, or never.
class LQorvane final : public Component, public SdkHost {
public:
    using Answer = std::function<void(const std::string &)>;
    using Outcome = std::function<void(bool, const std::string &)>;
    using PayAction = std::function<void(const PayResult &, int, int)>;
    using AccountAnswer = std::function<void(const SDKAccount *)>; // none when there is no account

    static Ref<LQorvane> Instance(); // none when the scenes hold no facade

    // Set in the scene
    int appId = 0; // 100100 chooses the domestic Android platform
    bool forceCheckGG = false;
    std::string testParamKey, testParamValue; // in the editor: one server parameter of our choice
    bool testInternetPC = true;               // in the editor: is there a network?
    std::string testUidOnPC = "***";
    std::string chanelId;
    FIELDS(appId, forceCheckGG, testParamKey, testParamValue, testInternetPC, testUidOnPC, chanelId)

    std::unique_ptr<LLogSender> logSender; // from the first frame on
    static LLogSender *sender() { return Instance() ? Instance()->logSender.get() : nullptr; }

    static LatchedEvent<> OnGotPackageListData;
    static Event<const std::string &> OnActivityJumpEvent; // a page's address
    static LatchedEvent<std::string> OnGuestPlayTimeLimitEvent;
    static Event<bool, int> OnSDKDialogShowEvent2; // opened or closed, how many are open
    static Event<const std::string &, const std::string &, int> OnRealNameCallbackForVersion;
    static Event<bool> OnChannelLoginListener;
    static Event<const SDKAccount *, const SDKAccount *> OnAccountChangedListener; // old, new

    LQorvane();
    ~LQorvane() override;
    void created() override;
    void firstFrame() override { initSDK(); }
    std::span<const Operation> operations() const override;

    // The run
    void RegisterSDKInf(std::shared_ptr<VOZAInf> inf);
    void getPackageListData();
    bool IsHaveInternet() const override;
    bool isLandscape() const;
    bool Is100100() const override { return appId == 100100; }
    bool Is307Offline() const { return appId == 307; }
    bool Is307Online() const { return appId == 120014 || appId == 50011; }
    static bool OpenLog();
    void RestartGame();

    // Account
    std::string UID() override;
    std::string NickName();
    std::string getChannelID() override;
    bool IsNicknameMofifed() const;
    void UpdateNickName(const std::string &nickName, const std::string &phoneNum, Outcome callback);
    void doInit(int logType, AccountAnswer callback);
    void showLoginUI(AccountAnswer callback);
    void doPlatLogin(int logType, std::function<void(int, const std::string &)> callback);
    void doAutoPlatLogin(int lastLgType, std::function<void(int, const std::string &)> callback);
    void doGameServerLogin(const std::string &serverId, const std::string &guid, AccountAnswer callback);
    void ValidateVIPStatus(Outcome callback) override;
    void GetTotelPriceFromServer(DateTime start, DateTime end, Answer callback);
    void onGameLoginResultForVersion(const std::string &name);
    void setUserCertificationInfo(const std::string &name, bool isRealName, int age, int gameTime);
    int getGameTime();

    // The copy of the save
    void GameArchive(const std::string &data, Outcome callback);
    void getGameArchive(const std::string &archive_type, Answer callback);
    void resetUserArchives(Answer callback);
    void checkHeart(Answer callback);

    // Mail
    void getMailList(Answer callback);
    void delMail(const std::vector<std::string> &ids, Answer callback);
    int GetUnReadMailNum();
    void SetMailCountListener(std::function<void(int)> listener);
    void GetNeverReadMailNum();

    // PVP and ranks
    void addPvpScore(bool is_win, int rival_score, int max_count, int my_score, Answer callback);
    void getPvpUserList(Answer callback);
    void getPvpRank(int limit, Answer callback);
    void getPvpUserData(const std::string &fuid, Answer callback);
    void getPVPWarRewardList(const std::string &type, Answer callback);
    void save3V3Score(bool is_win, int max_count, Answer callback);
    void get3V3Rank(int limit, Answer callback);
    void get3V3RandomByRange(Answer callback);
    void get3V3Top10(Answer callback);
    void getAllRanks(const std::string &type, Answer callback);
    void setAllRanks(const std::string &type, const std::string &value, Answer callback);
    void GetGameRank(Answer callBack);
    void submitRankScore(int score);

    // Pages, and what they are told of the player
    void SetParamJson();
    std::string getParamJson(const std::string &linkType);
    void GetAdPage();
    void OpenWebPage(const std::string &data, const std::string &linkType);
    void ShowMailDialog(const std::string &linkType);
    bool ShowActivityPage(bool autoAlertTip);
    void GetActivityPageData(Answer callback); // which also hears each later list
    void GetGameParam(
        const std::string &json, Answer callback = [](const std::string &) {});
    std::string getBasicWebParams();
    std::string get307H5UrlOversea();
    std::string DesEncrypt(const std::string &plain);
    void OpenKefu();
    void jumpUserprivacyPage();
    void jumpUserServerPage();
    void jumpToMarket();
    void submitComments(const std::string &content);
    void launchGameCenter();
    void jumpOPPOGameCenter(std::function<void(bool)> callback);
    bool isFormGameCenter();
    int GetSignedDay() const { return -1; }

    // What the servers switch on
    bool IsForceValidateUIChannel() const;
    bool UseValidateUI() const;
    bool IsShowLottery() const;
    void initLogFlag(Answer callback);
    void getResVersion(const std::string &name, const std::string &resVersion,
                       std::function<void(const LResModel *)> callback);

    // The device
    std::string getDeviceId();
    LPhoneScreenInfo getPhoneScreenInfo();
    bool isInstallDY();
    bool isInstallQQ();
    bool isInstallWX();
    bool IsPackageInstalled(const std::string &pkgName);
    void OpenApp(const std::string &pkgName);
    void GetClipboardContent(Answer callback);
    void checkInvalidWord(const std::string &content, std::function<void(bool)> isAcceptable);

    // Gift codes, rewards and discounts of the servers
    void GetCDKeyData(const std::string &cdKey, Outcome callback);
    void GetCDKeyDataAndDealByGame(const std::string &cdKey,
                                   std::function<void(bool, const std::vector<LRewardItem> &)> callback);
    // Asks again for codes that had no answer.
    void settleRequests(Outcome codeAnswered);
    void CallDiscount(const std::string &data, std::function<void(bool)> callback);
    void DealDiscount(const std::string &data, PayAction onPayResult);
    void FeedBackPayResult(bool result);
    void grantDiscount(const std::string &goods); // entries "type_id_count" between ","
    // The game keeps the books of such a purchase: `bookDiscount` is called when it begins, and what it gives
    // hears of the end and grants the goods.
    static inline std::function<void(const PayResult &)> (*bookDiscount)(int chargeId,
                                                                         const std::string &goods) = nullptr;
    // Entries "type_id_count"; none when the game has not registered its side.
    std::optional<std::vector<LRewardItem>> ParseReward(const std::vector<std::string> &entries,
                                                        bool giveReward = true);
    void OnChannelLoginResult(bool isLoginSuccess);

    // Messages of the device's side
    void giveUserReward(const std::string &data);
    void reduceUserItems(const std::string &value);
    void discount(const std::string &data);
    void IsCanDoCharge(const std::string &data);
    void SDKDialogShow(const std::string &state);
    void CertificatioinCallback(const std::string &data);
    void OnGuestPlayTimeLimit(const std::string &limit);
    void JumpActivity(const std::string &url);
    void OnUIDChanged(const std::string &data);
    void LeShiLoginStatus(const std::string &status);
    void LoginSucceeded();

    void onGotPackageListData(const std::string &data); // also when nobody asked

private:
    using Arguments = IQor::Arguments;

    void initSDK();
    void initAPI();
    void readPackageList(const std::string &data);

    // Two ways to the platform. An answer may come later, and for a relayed request more than once.
    void ask(QorOp operation, Answer callback, const Arguments &arguments = {});
    // What there is to know comes back at once; as a text, a number or a truth value by the three below.
    JavaValue tell(QorOp operation, const Arguments &arguments = {});
    std::string text(QorOp operation, const Arguments &arguments = {});
    int number(QorOp operation, const Arguments &arguments = {});
    bool yes(QorOp operation, const Arguments &arguments = {});

    // Hears of the end once: from the purchase, or from the game before it.
    using DiscountCaller = std::shared_ptr<std::function<void(bool)>>;
    void startDiscount(const std::string &data, PayAction onPayResult, DiscountCaller caller);

    std::map<QorOp, Answer> relayed; // who has asked last
    void hear(QorOp relayedRequest, const std::string &answer);
    template<size_t nth> static void addRelay(std::vector<Operation> &rows);
    std::function<void(int)> mMailCountEvent;
    DiscountCaller latestDiscount;
};
