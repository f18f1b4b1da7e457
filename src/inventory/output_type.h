#pragma once

// Where a gain comes from, as the item-flow log counts it.
enum class OUTPUTTYPE {
    不发送 = 0,   // not logged
    充值,         // purchase
    兑换码,       // gift code
    邮件,         // letter
    H5活动,       // web event
    货币兑换,     // bought or sold
    看视频,       // video
    开礼包,       // gift bag
    警备队,       // The Long Watch
    航空港,       // sky harbour
    火花塔,       // Spark Tower
    无限挑战,     // chase
    宇宙监狱,     // prison
    游戏内活动,   // event
    PVP,          // duels
    多人pvp,      // trios
    vip特权,      // VIP privilege
    副本,         // stage
    成就奖励,     // achievement
    卡沃副本,     // Kavro
    墨沃克副本,   // a villain's stages
    薇洛拉副本,   // Vellora
    世界boss副本, // world boss
    奎娜德副本,   // Quenadra
    塔维任务,     // Tamsivar
    弗兰副本,     // Forlan
    特殊广告,     // video gift
    佩兰副本,     // Pellan
    火花试炼,     // spark trial
    星辉勋章,     // medal
};
static_assert(int(OUTPUTTYPE::星辉勋章) == 29);
