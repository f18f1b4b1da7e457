#pragma once
#include <string>

// How far each tutorial has come: a small number for each short key, such as "FirstCG". The main menu,
// MainPanelManager, inherits it.
struct TutorialRecord {
    static int GetTutorial(const std::string &key); // 0 before it began
    static void SetTutorial(const std::string &key, int value);
    // For tutorials without stages: any value counts, also the 0 that GetTutorial leaves.
    static bool IsCompleteTutorial(const std::string &key);

    static void ReadTeachOldData(); // older versions kept each key on the device
};
