#pragma once
#include "engine/core/event.h"
#include "framework/core/state.h"

// The copy of the save in the publisher's cloud: the player binds an account, stores a copy (VIPs may, some
// times a day) and gets it back on another device. The cloud archive window shows where this stands.
struct CloudArchive : ArchiveState {
    enum Page {
        Main,
        Login,
        LoginFailed,
        Upload,
        Uploaded,
        UploadFailed,
        Download,
        Downloaded,
        DownloadFailed
    };
    static inline Page page = Login;
    static inline bool isWaiting = false; // for the publisher's answer
    static inline Event<> changed;        // either of them
    static void turnTo(Page page);

    static inline std::string uploadTime; // of the copy in the cloud; empty when there is none
    static inline std::string failure;    // why the last download failed, as the publisher numbers it
    static inline Event<> denied;         // this account may not have the copy

    // What can be done while the network is there. The answers come later, also when nobody looks any more.
    static void begin();
    static void bindAccount();
    static void upload(); // the caller has asked remainUploadCount() first
    static void findCopy();
    static void download(); // replaces this device's save: the game has to be started anew

    static int vipLevel();
    static int remainUploadCount(); // today
    static void ClearData();        // a new day
};
