#pragma once
#include <functional>
#include <string>

// The save entries that the publisher keeps for an account, by archive key.
struct GetAllArchive {
    static void DownLoadArchive(const std::string &key, std::function<void(const std::string &reply)> onLoad);
    // All of them, into the archive in memory.
    static void DownLoadArchive(std::function<void()> act, std::function<void()> fail);
    static void SetAllArchive(); // the other way: ready to be sent
};
