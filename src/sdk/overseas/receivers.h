#pragma once
#include "engine/core/component.h"
#include <functional>
#include <string>

// Hears what the overseas SDK sends on its own account, on the object "SDKLinkUI", which stays for the whole
// run.
class SDKLinkUI final : public Component {
public:
    static constexpr const char *ObjectName = "SDKLinkUI";
    static SDKLinkUI &Instance(); // made when it is not there

    std::function<void(const std::string &)> uploadRankCB, getRanksDataCB;

    void created() override;

    void TVXMissionOrders(std::string orders);
    void MissionOrders(std::string orders);
    void RefuseStoragePermission();
    void OnUploadRankScoreResultReceiver(std::string answer);
    void OnGetRankDataResultReceiver(std::string answer);
    void giveUserReward(std::string rewards);
    void AddItem(std::string rewards) { giveUserReward(std::move(rewards)); }
    void reduceUserItems(std::string item);
    void getNeverReadMailNum();
    OPERATIONS(TVXMissionOrders, MissionOrders, RefuseStoragePermission, OnUploadRankScoreResultReceiver,
               OnGetRankDataResultReceiver, giveUserReward, AddItem, reduceUserItems, getNeverReadMailNum)
};

// Hears the server parameters, rewards and wishes of the SDK's pages, on an object that the user platform
// names to the SDK. They go on to the game's side, TVXSDK::mInf.
class SDKCallbackInf final : public Component {
public:
    static constexpr const char *ObjectName = "JavaCallback11";

    void created() override;

    void onMailCountChanged(std::string count);
    void UseUIMode(std::string mode);
    void jumpPage(std::string page);
    void commonMethod(std::string call);
    void onGotPackListData(std::string packages);
    void onGotCDKey(std::string answer);
    void giveUserReward(std::string rewards);
    void reduceUserItems(std::string item);
    OPERATIONS(onMailCountChanged, UseUIMode, jumpPage, commonMethod, onGotPackListData, onGotCDKey,
               giveUserReward, reduceUserItems)
};
