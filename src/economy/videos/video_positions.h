#pragma once

// Where an ad is played: videos with a reward below 0, ads between screens above.
enum class VideoPosEnum {
    星穹按钮 = -41,             // star sources
    皮肤升级,                   // skin upgrade
    皮肤积分,                   // skin points
    团队万能碎片,               // spare fragments, for the team
    角色皮肤,                   // skin
    进阶时碎片,                 // fragments, for a star
    角色界面碎片,               // fragments, on a hero's page
    万能碎片,                   // spare fragments
    探索源晶,                   // rune blessing
    闪耀光之石,                 // shining light stone
    光之石,                     // light stone
    免费源晶 = -30,             // free rune
    免费装备礼包,               // free equipment
    免费炽焰精魄,               // free pyrelles
    免费万能碎片,               // free spare fragments
    免费星辉核心,               // free experience chips
    装备助力广告,               // equipment gift
    每月签到广告,               // sign-in
    星野助力广告礼包,           // Meridian gift
    S级英雄助力广告礼包,        // S hero gift
    SS级英雄助力广告礼包,       // SS hero gift
    新人英雄选人礼包广告 = -20, // newcomer's hero
    幸运无限挑战视频,           // luck in the chase
    幸运宇宙监狱界面视频,       // luck in the prison
    幸运火花塔界面视频,         // luck in the tower
    幸运剧情界面视频,           // luck in the story
    幸运航空港视频,             // luck at the sky harbour
    免费光之石,                 // free light stone
    免费体力,                   // free stamina
    荣誉币支援,                 // honour coins, when short
    金币支援,                   // gold, when short
    体力补充 = -10,             // stamina refill
    皮肤试玩,                   // skin trial
    额外经验,                   // extra experience
    光柱变异,                   // the altar's chest
    免费钻石,                   // free diamonds
    免费金币,                   // free gold
    钻石支援,                   // diamonds, when short
    开场视频,                   // opening gift
    红包视频,                   // red packet
    死亡复活,                   // revival
    Null = 0,                   // none
    主界面,                     // main menu
    剧情界面,                   // stages
    剧情准备,                   // stage entry
    战斗胜利,                   // victory
    pv1界面,                    // duels
    pv1胜利界面,                // duel won
    pv3界面,                    // trios
    pv3胜利,                    // trio won
    宇宙监狱界面,               // prison
    渊魔兽界面 = 10,            // world boss
    警备队界面,                 // The Long Watch
    火花塔界面,                 // Spark Tower
    团队,                       // line-up
    卡牌,                       // cards
    航空港,                     // sky harbour
    无限挑战,                   // chase
};

// The shorter numbering that Android's ad set-up has for some of them.
enum class VideoPosEnumAndroid {
    星穹按钮 = -13, // star sources
    免费光之石,     // free light stone
    免费体力,       // free stamina
    钻石支援 = -10, // diamonds, when short
    金币支援,       // gold, when short
    结算双倍,       // rewards doubled
    扫荡,           // sweep
    额外经验,       // extra experience
    光柱变异,       // the altar's chest
    免费钻石,       // free diamonds
    免费金币,       // free gold
    开场视频,       // opening gift
    红包视频,       // red packet
    Null = 0,       // it has none
};
