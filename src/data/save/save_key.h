// The short keys under which the entries of the save archive lie.
#pragma once
#include <string>
#include <vector>

// The entries that travel with the cloud archive. Their key is the number in decimal.
enum class SAVE_KEY_ENUM {
    玩家 = 1,
    pvp1,
    pvp3,
    节日,
    活动中心,
    福利中心,
    教程,
    vip,
    监狱,
    星野召唤,
    超值礼包,
    无限挑战,
    礼包商城,
    卡沃角色,
    卡沃次数,
    成就数据,
    火花塔,
    普关星,
    精英星,
    皮肤,
    装备的卡牌,
    装备,
    符石,
    变身器,
    卡牌,
    物品,
    碎片,
    成就列表,
    礼包,
    字符串,
    整型,
    浮点,
    碎片余额,
    世界boss,
    能量宝石,
    皮肤碎片商城,
    皮肤等级,
    SkinRoleSaving,
    HomeSystem,
    unShopLitmit,
    折扣大礼包,
    备用7, // the missions of the airport
    备用8, // the gems set in skins
    备用9, // the number of the archive that was sent last to the account
    备用10,
    备用11,
    备用12,
    备用13,
    备用14,
    备用15,
    星辉侠1 = 5001, // the hero of this id, and so on
    星辉侠99 = 5099,
    基础 = 10000, // marks an archive that was once saved
};
static_assert(int(SAVE_KEY_ENUM::备用15) == 50);

struct SaveKey {
    static constexpr const char *SAVE_PLAYER_DATA = "1", *SAVE_F_DATA = "4", *SAVE_GIFT_CENTER_DATA = "5",
                                *SAVE_WELFARE_DATA = "6", *SAVE_TEACH_DATA = "7", *SAVE_VIP_DATA = "8",
                                *SAVE_WPD_DATA = "9", *SAVE_CALL_DATA = "10", *SAVE_COMM_DATA = "11",
                                *SAVE_UCOM_DATA = "12", *SAVE_GIFT_DATA = "13", *SAVE_KV_USE_DATA = "14",
                                *SAVE_REMAIN_COUNT = "15", *SAVE_ACHIEVEMENT_DATA = "16",
                                *SAVE_FCT_DATA = "17", *SAVE_LEVELSTAR = "18", *SAVE_ELITE_LEVEL_STAR = "19",
                                *SkinSaving = "20", *EquipCardSaving = "21", *EquipmentSaving = "22",
                                *RuneSaving = "23", *ZecterSaving = "24", *CardSaving = "25",
                                *PropSaving = "26", *DebrisSaving = "27", *AchievementSaving = "28",
                                *GiftSaving = "29", *SAVE_PREFS_DATA[] = {"30", "31", "32"},
                                *DebriseDropTimes = "33", *RECORD_MISSION_STATE = "34",
                                *LimitPurchaseData = "36";

    static std::string GetEnumIntValue(SAVE_KEY_ENUM key) { return std::to_string(int(key)); }
    // Every entry of the cloud archive.
    static std::vector<std::string> all();
};
