// The copy of the whole save in the publisher's cloud. It needs an account that is bound to it, and brings
// the player's progress to another device. What is asked here is answered on a later frame; where there is no
// publisher's side, at once and with nothing.
#pragma once
#include <functional>
#include <string>

struct V307CloudArchiveAPI {
    using Answer = std::function<void(const std::string &answer)>; // a JSON object, or nothing

    static bool hasAccountBindRecord();
    static void showLogin(std::function<void(int status, const std::string &answer)> callback); // 1: bound
    static void checkLogin(const std::function<void(bool)> &callback) { callback(true); } // the platform does

    // 0 asks for the key to download with, 1 for the time of the copy, 2 who has downloaded it.
    static void getArchiveStatus(int type, Answer callback);

    // A file of the game's own may travel with the save.
    static void upload(int vipLevel, const std::string &binFilePath, Answer callback);

    // On success this device's save was replaced, and must not be written again before the game was
    // restarted. On failure the answer's "sdk_code" names the step.
    static void download(const std::string &downloadKey, const std::string &gameBinPath,
                         std::function<void(bool success, const std::string &answer)> callback);
    // Tells the cloud that its copy is in use here.
    static void NotifyArchiveToServer(const std::string &key, std::function<void(bool isNoted)> callback);
};
