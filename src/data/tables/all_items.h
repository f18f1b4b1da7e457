#pragma once
#include <string_view>

// Goods that the code names, and those that no table holds: gift boxes from 7001, products that money buys
// from 90001, counted actions from 100001. All other goods are rows of their tables.
#define ALL_ITEMS(ITEM)                                                                                      \
    ITEM(其他, 0)                                                                                            \
    ITEM(钻石, 1)                                                                                            \
    ITEM(金币, 2)                                                                                            \
    ITEM(体力, 3)                                                                                            \
    ITEM(荣誉币, 21)                                                                                         \
    ITEM(玩家经验, 30)                                                                                       \
    ITEM(幸运点, 88)                                                                                         \
    ITEM(星源, 108)                                                                                          \
    ITEM(星钥, 110)                                                                                          \
    ITEM(启程礼盒, 7001)                                                                                     \
    ITEM(皮肤礼盒, 7002)                                                                                     \
    ITEM(装备礼盒, 7003)                                                                                     \
    ITEM(晶石礼盒, 7004)                                                                                     \
    ITEM(卡牌礼盒, 7005)                                                                                     \
    ITEM(变身器礼盒, 7006)                                                                                   \
    ITEM(经验礼盒, 7007)                                                                                     \
    ITEM(体力礼盒, 7008)                                                                                     \
    ITEM(家园礼盒, 7009)                                                                                     \
    ITEM(小份勋章经验, 7017)                                                                                 \
    ITEM(中份勋章经验, 7018)                                                                                 \
    ITEM(大份勋章经验, 7019)                                                                                 \
    ITEM(豪华英雄礼包, 7023)                                                                                 \
    ITEM(专属英雄礼包, 7024)                                                                                 \
    ITEM(钻石月卡, 90001)                                                                                    \
    ITEM(碎片月卡, 90002)                                                                                    \
    ITEM(三英雄礼包, 90008)                                                                                  \
    ITEM(失败提示服务, 90010)                                                                                \
    ITEM(资源礼包, 90012)                                                                                    \
    ITEM(头像一, 90035)                                                                                      \
    ITEM(头像二, 90036)                                                                                      \
    ITEM(会员礼包, 90037)                                                                                    \
    ITEM(皮肤碎片月卡, 90038)                                                                                \
    ITEM(最终形态礼包, 90042)                                                                                \
    ITEM(首充礼包, 95001)                                                                                    \
    ITEM(三星皮肤月卡, 95004)                                                                                \
    ITEM(普通勋章, 95005)                                                                                    \
    ITEM(超级勋章, 95006)                                                                                    \
    ITEM(勋章补差, 95007)                                                                                    \
    ITEM(解锁全部关卡, 99999)                                                                                \
    ITEM(查找对手, 100001)                                                                                   \
    ITEM(召唤晶石, 100002)                                                                                   \
    ITEM(卡牌升级, 100004)                                                                                   \
    ITEM(技能升级, 100005)                                                                                   \
    ITEM(改名, 100008)                                                                                       \
    ITEM(购买挑战次数, 100010)                                                                               \
    ITEM(光之石召唤, 100013)                                                                                 \
    ITEM(闪耀光之石召唤, 100014)                                                                             \
    ITEM(开启节日礼盒, 100040)                                                                               \
    ITEM(家园燃料, 100050)

#define ITEM_VALUE(name, id) name = id,
enum class AllItems { ALL_ITEMS(ITEM_VALUE) };
#undef ITEM_VALUE

struct ItemName {
    AllItems item;
    std::string_view name;
};
#define ITEM_NAME(name, id) {AllItems::name, #name},
inline constexpr ItemName allItems[] = {ALL_ITEMS(ITEM_NAME)};
#undef ITEM_NAME
