#pragma once
#include "engine/build_settings.h"
#include "engine/core/component.h"
#include "engine/web/http.h"

// Talks to the game server without the SDK, whose calls of the same names it mirrors. For developers: no
// shipped scene holds one.
class PCTester final : public Component {
public:
    using Text = const std::string &;
    using Answer = std::function<void(Text reply)>;
    using Outcome = std::function<void(bool success, Text reply)>;

    static constexpr const char *SENDGAMEARCHIVE_URL = "/astandroid/setArchive",
                                *GETGAMEARCHIVE_URL = "/astandroid/getArchive",
                                *GETPVPUSERLIST_URL = "/astandroid/pvp1GetPowerNearList",
                                *GETPVPUSERDATA_URL = "/astandroid/pvp1GetRival",
                                *ADDPVPSCORE_URL = "/astandroid/pvp1AddScore",
                                *GETPVPRANK_URL = "/astandroid/pvp1GetScoreRankList",
                                *GET3V3RANDOMBYRANGE_URL = "/astandroid/pvp3GetRandomRival",
                                *SAVE3V3SCORE_URL = "/astandroid/pvp3AddWins",
                                *GET3V3TOP10_URL = "/astandroid/pvp3LastGetTop10",
                                *GET3V3RANK_URL = "/astandroid/pvp3GetWinsRank",
                                *SETALLRANKS_URL = "/astandroid/setAllRanks",
                                *GETALLRANKS_URL = "/astandroid/getAllRanks",
                                *HEARTBEAT_URL = "/user/heartbeat", *DELETEMAIL_URL = "/user/delMail",
                                *ACTIVITY_URL = "/game/getActData",
                                *GetGameParam_URL = "/astandroid/getGameParam";

    std::string channelId, appId, uid, version = BuildSettings::version;
    std::string apiHost, activityHost; // names, with a port if need be
    bool useHttps = false;             // for all calls; mail is always deleted so
    int singing = 0;                   // the secret by which the server knows this client
    FIELDS(channelId, appId, uid, version, apiHost, activityHost, useHttps, singing)

    static Ref<PCTester> Instance() { return instance; }
    void created() override;

    void GameArchive(Text data, Outcome callback);
    void getGameArchive(Text archive_type, Answer callback);
    void getPvpUserList(Answer callback);
    void getPvpUserData(Text fuid, Answer callback);
    void addPvpScore(bool is_win, int rival_score, int max_count, int my_score, Answer callback);
    void getPvpRank(int limit, Answer callback);
    void get3V3RandomByRange(Answer callback);
    void save3V3Score(bool is_win, int max_count, Answer callback);
    void get3V3Top10(Answer callback);
    void get3V3Rank(int limit, Answer callback);
    void setAllRanks(Text type, Text value, Answer callback);
    void getAllRanks(Text type, Answer callback);
    void ChceckHeartBeat(Answer callback);         // spare
    void DeleteMail(Text mainId, Answer callback); // spare
    void GetGetActivityList(Answer callback);
    void GetGameParam(Text json);

    // In the name of a made-up player; only while the developers' operations are allowed.
    void VirtulGameArchive(Text data, Outcome callback, Text uid);
    void virtualAddPvpScore(bool is_win, int rival_score, int max_count, int my_score, Answer callback,
                            Text uid);
    void setVirtualRanks(Text type, Text value, Answer callback, Text uid);

private:
    void post(std::string_view path, const Http::Form &own, Answer callback)
    {
        postAs(uid, path, own, callback);
    }
    void postAs(Text guid, std::string_view path, const Http::Form &own, Answer callback);
    static Answer OnGameArchiveResult(Outcome callback);

    static inline Ref<PCTester> instance;
};
