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

// What a new date brings beside the entries and records that have a day of their own.
enum class NewDay {
    Ledger,
    Maps,
    TeamArena,
    Charging,
    FirstWeek,
};

// What reads its save before the first window asks for it.
enum class StartRead { Videos, Ledger, LedgerCounters, EpicMissions, Maps };

// What converts the saves of older versions, once for each installation.
enum class OldSave { WorldBoss, Tutorials, TeamArena };
