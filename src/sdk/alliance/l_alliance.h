/*
 * Declares the alliance operations as ordinary methods over a single virtual one, so that a
 * platform has to implement only request(). Callers reach the current implementation through
 * LAllianceAPI, which owns it and falls back on LAllianceDef. A new operation therefore needs a
 * method here and its name and argument list in the source file, while the interface that
 * implementations override stays the same.
 */
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

// The publisher's union service. Each operation answers with one JSON text, at once or later. An
// implementation gets them all through request(), by name and with their arguments as texts.
class LAllianceInf {
public:
    using Text = const std::string &;
    using Callback = std::function<void(Text)>;
    using Arguments = std::vector<std::string>;
    // Virtual because LAllianceAPI deletes the implementation through a pointer to this base.
    virtual ~LAllianceInf() = default;

    // The parameters of each operation are sent in the order declared here, so reordering them in
    // the source file changes what an implementation receives.
    void createAlliance(Text allianceName, Text allianceIconName, int allianceFightLimitMin,
                        Callback callback);
    void getAllAlliance(Callback callback);
    void queryAllianceByName(Text allianceName, Callback callback);
    void queryAllianceById(int allianceId, Callback callback);
    void getAllianceUsers(int allianceId, Callback callback);
    void intentJoinAlliance(int allianceId, int userLevel, int userFight, Callback callback);
    void getIntentJoinAllianceDatas(int allianceId, Callback callback);
    void accessJoinAlliance(int allianceId, Text accesserUid, int accesserFight, Callback callback);
    void refuseJoinAlliance(int allianceId, Text refuseUid, Callback callback);
    void leaveAlliance(int allianceId, Text accesserUid, Callback callback);
    void upgradeAlliance(int allianceId, int currentAllianceLevel, Callback callback);
    void updateAllianceInfo(int allianceId, Text updateType, int updateNum, Callback callback);
    // The map allows one value for each key, and all of it reaches the implementation as a single
    // JSON text.
    void updateAllianceInfoMulti(int allianceId, const std::map<std::string, std::string> &datas,
                                 Callback callback);
    void modifyAllianceInfo(int allianceId, Text modifyType, Text modifyContent, Callback callback);
    void uploadEnterGameStatus(int allianceId, Callback callback);
    void uploadExitGameStaus(int allianceId, Callback callback);
    void getAllianceDynamicInfo(int allianceId, Callback callback);
    void changeAlliancePosition(int allianceId, int type, Text targetUserId, Callback callback);
    void intentAlliancePresident(int allianceId, Callback callback);
    void getIntentAlliancePresidentInfo(int allianceId, Callback callback);
    void queryUserAllianceId(Callback callback);
    void queryAllianceRedPackInfo(int allianceId, Callback callback);
    void uploadOpenAllianceRedPack(int allianceId, Text redPackOwnerUID, Text redPackPublishTime,
                                   Callback callback);
    void queryRoleInfo(Text roleId, Callback callback);
    void getAllianceOnlineInfo(int allianceId, Callback callback);
    void uploadLikeSomeoneEvent(Text targetUserId, Callback callback);
    void addAllianceSystemMessage(int allianceId, Text type, Text message, Callback callback);
    void getAllianceSystemMessages(int allianceId, Callback callback);
    void queryChatServerId(Callback callback);

private:
    // Private, yet still open to overriding: callers are held to the typed methods above. The
    // arguments are valid only during the call, whereas the callback is the implementation's own
    // copy and can be kept for a later answer. It may be empty, so test it before calling it.
    virtual void request(Text operation, const Arguments &arguments, Callback callback) = 0;
};

// Where there is no service: answers at once, with nothing.
class LAllianceDef final : public LAllianceInf {
    // Leaves the arguments unnamed because the answer does not depend on them.
    void request(Text operation, const Arguments &, Callback callback) override;
};

struct LAllianceAPI {
    // Starts as null at compile time, so code that installs an implementation during static
    // initialization isn't overwritten afterwards. Assigning a new one destroys the one before.
    static inline constinit std::unique_ptr<LAllianceInf> mAllianceAPI;
    static LAllianceInf &Instance(); // an LAllianceDef, unless another was put in its place
};
