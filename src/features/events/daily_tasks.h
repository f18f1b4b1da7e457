#pragma once
#include <functional>
#include <map>
#include <string>

enum class DailyMode { Prison, Tower, Guard, Airport, HeroTrial, Chase };

// The modes that are worth a visit each day, and what is left of them today.
struct DailyTasks {
    static constexpr int count = int(DailyMode::Chase) + 1, trialHero = 5025;

    // What a mode with tries tells of itself, in its wiring.
    struct Tries {
        std::function<int()> left, allowance;
        std::function<bool()> hasDot;
    };
    static std::map<DailyMode, Tries> modes;

    // Spare, as the older list of tasks is, which counts some modes in another way.
    static std::map<DailyMode, Tries> olderModes;

    struct Row {
        std::string progress; // "2/3", of an open mode with tries
        bool mayJoin;
    };
    static Row rowOf(DailyMode mode), olderRowOf(DailyMode mode);

    static int firstStage(DailyMode mode); // of the story, from which it is open
    static bool isOpen(DailyMode mode);
    static bool hasDot(DailyMode mode);
    static bool CanShowRedpoint();

    static int guardAllowance();
    static int trialAllowance();
};
