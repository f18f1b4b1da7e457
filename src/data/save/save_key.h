// The short keys under which the entries of the save archive lie.
#pragma once
#include <string>
#include <vector>

// The entries that travel with the cloud archive. Their key is the number in decimal.
enum class SAVE_KEY_ENUM {
    玩家 = 1,       // player
    pvp1,           // duels
    pvp3,           // trios
    节日,           // festivals
    活动中心,       // gift centre
    福利中心,       // welfare
    教程,           // tutorials
    vip,            // VIP privileges
    监狱,           // prison
    星野召唤,       // summons
    超值礼包,       // limited goods
    无限挑战,       // chase
    礼包商城,       // packs
    卡沃角色,       // heroes who fought today in Kavro's stages
    卡沃次数,       // tries left there
    成就数据,       // what achievements count
    火花塔,         // Spark Tower
    普关星,         // stars of stages
    精英星,         // stars of elite stages
    皮肤,           // skins
    装备的卡牌,     // worn cards
    装备,           // equipment
    符石,           // runes
    变身器,         // zecters
    卡牌,           // cards
    物品,           // items
    碎片,           // fragments
    成就列表,       // achievements
    礼包,           // gift bags
    字符串,         // preferences: texts
    整型,           // preferences: whole numbers
    浮点,           // preferences: fractions
    碎片余额,       // fragments left in stages
    世界boss,       // world boss
    能量宝石,       // power gems
    皮肤碎片商城,   // skin shop
    皮肤等级,       // skin levels
    SkinRoleSaving, // heroes in skins
    HomeSystem,     // hometown
    unShopLitmit,   // union shop
    折扣大礼包,     // the union's gift of the week
    备用7,          // the missions of the airport
    备用8,          // the gems set in skins
    备用9,          // the number of the archive that was sent last to the account
    备用10,         // the purchases that this save has had
    备用11,         // spare
    备用12,         // spare
    备用13,         // spare
    备用14,         // spare
    备用15,         // spare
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
