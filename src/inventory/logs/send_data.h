#pragma once
#include <string>

// Now and then the publisher gets a sample of the player's wealth and of the line-up's strength.
struct SendData {
    static void SendDatas(int prob); // the chance in percent
    static std::string GetJsonString();

    // The fragments that went into a hero, and those that lie in the backpack.
    static int GetDebris(int roleId);
    static int GetTotalDebris(); // of the four rarest
};
