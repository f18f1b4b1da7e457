#pragma once

// Where a gain comes from, as the item-flow log counts it.
enum class OUTPUTTYPE {
    不发送 = 0, // not logged
    充值,
    兑换码,
    邮件,
    H5活动,
    货币兑换,
    看视频,
    开礼包,
    警备队,
    航空港,
    火花塔,
    无限挑战,
    宇宙监狱,
    游戏内活动,
    PVP,
    多人pvp,
    vip特权,
    副本,
    成就奖励,
    卡沃副本,
    墨沃克副本,
    薇洛拉副本,
    世界boss副本,
    奎娜德副本,
    塔维任务,
    弗兰副本,
    特殊广告,
    佩兰副本,
    火花试炼,
    星辉勋章,
};
static_assert(int(OUTPUTTYPE::星辉勋章) == 29);
