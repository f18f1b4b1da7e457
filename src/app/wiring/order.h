// The order in which features take their turns. A feature fills its places in its own file beside this one; a
// place that nobody fills is passed over.
#pragma once

// Listeners of one event are called in this order, since they subscribe in it.
enum class WiredFeature {
    Clock,
    Archive,
    Inventory,
    Economy,
    Shop,
    Daily,
    Events,
    Modes,
    Pvp,
    Union,
    Hometown,
    Chat,
    Shell,
    Battle,
};

enum class DailyReset {
    ArenaTries,
    ArenaPurchases,
    Videos,
    Ledger,
    NarvokTries,
    StaminaPotions,
    Purchases,
    MonthCardGift,
    StageSelect,
    Rankings,
    CloudArchive,
    MembersGift,
    Quenadra,
    WorldBossTries,
    WorldBossHeroes,
    Backpack,
    SkinVideos,
    Guard,
    Prison,
    Vellora,
    UniverseChase,
    VideoGifts,
    Achievements,
    Maps,
    TeamArena,
    Charging,
    SkinMonthCard,
    SkinFragments,
    ForlanLegend,
    ForlanCall,
    ForlanFight,
    SkinCall,
    UnionTasks,
    UnionShop,
    LuckyBag,
    LegendMemberGift,
    LimitedGoods,
    Tower,
    RedPackets,
    SpecialVideos,
    PellanLegend,
    FestivalTime,
};

enum class WeeklyReset { Spark, Ledger, MedalTasks };

// What reads its save before the first window asks for it.
enum class StartRead { Videos, Ledger, LedgerCounters, EpicMissions, Maps };

// What converts the saves of older versions, once for each installation.
enum class OldSave { WorldBoss, Tutorials, TeamArena };
