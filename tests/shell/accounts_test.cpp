/*
 * Switches the device between accounts and looks at which stored values go along. Values are
 * written through preferences(), DeviceAccounts::turnTo changes the account, and the same keys are
 * read again. The save and the union belong to an account, while a setting such as the quality
 * belongs to the device.
 */
#include "data/save/save_key.h"
#include "engine/store/places.h"
#include "engine/store/preferences.h"
#include "sdk/common/player_utils.h"
#include "shell/start/device_accounts.h"
#include <gtest/gtest.h>

TEST(DeviceAccounts, WhatAGuestHasPlayedIsKept)
{
    LPlayerUtils::GetSavedImei();
    preferences().setString(SaveKey::SAVE_PLAYER_DATA, "Ann+1");
    EXPECT_TRUE(DeviceAccounts::turnTo("7", false));
    // The guest's save is found both in a file of its own and under the account just entered.
    EXPECT_EQ(Preferences(Places::privateFolder() + "/account-guest.xml").getString("1"), "Ann+1");
    EXPECT_EQ(preferences().getString("1"), "Ann+1"); // unless the account has a save of its own
}

TEST(DeviceAccounts, EachHasItsOwnSaveAndUnionAndTheDeviceItsSettings)
{
    LPlayerUtils::GetSavedImei();
    const std::string loginMarker = SaveKey::GetEnumIntValue(SAVE_KEY_ENUM::基础);
    DeviceAccounts::turnTo("7", true);
    preferences().setString(loginMarker, "x");
    preferences().setString("1", "Ann+1");
    preferences().setInt("unionID", 1001);
    preferences().setInt("GameQualityInt", 2);
    DeviceAccounts::turnTo("8", false);
    // Account 8 is entered for the first time here, so nothing that 7 stored may show through.
    for (const char *anns : {"1", "unionID"})
        EXPECT_FALSE(preferences().has(anns)) << anns;
    EXPECT_EQ(preferences().getInt("GameQualityInt"), 2);
    preferences().setString(loginMarker, "x");
    DeviceAccounts::turnTo("7", false);
    EXPECT_EQ(preferences().getString("1"), "Ann+1");
    EXPECT_EQ(preferences().getInt("unionID"), 1001);
}
