#pragma once
#include "framework/core/enums.h"

// The story's stages, numbered from 1, and how far the player has come in the chosen mode, normal or elite.
struct Story {
    static constexpr int chapters = 6, stagesOfChapter = 9, stages = chapters * stagesOfChapter;
    static constexpr int mostStars = 3;

    // Chapters and their slots count from 0.
    static constexpr int chapterOf(int stage) { return (stage - 1) / stagesOfChapter; }
    static constexpr int stageAt(int chapter, int slot) { return chapter * stagesOfChapter + slot + 1; }

    static bool isElite();
    static bool isOffered(TOLLGATE_MODE mode); // elite stages wait for the fifth chapter
    static int progress();                     // the last stage that is open
    static bool isOpen(int stage) { return stage >= 1 && stage <= progress(); }
    static int stars(int stage);

    static void skipStage(); // for developers: as if the last open one had been won
};
