#pragma once
#include <functional>
#include <string>

// The save entries that the publisher keeps for an account, by archive key.
struct GetAllArchive {
    static void DownLoadArchive(const std::string &key, std::function<void(const std::string &reply)> onLoad);
    // All of them, into the archive in memory, if the answer is still awaited when it comes.
    static void DownLoadArchive(std::function<void()> act, std::function<void()> fail,
                                std::function<bool()> isAwaited = nullptr);
    static void SetAllArchive(); // the other way: ready to be sent
};
