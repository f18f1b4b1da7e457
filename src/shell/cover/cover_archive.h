#pragma once
#include <string>
#include <vector>

// What the cover asks the cloud archive. The cover inherits it.
struct CoverArchive {
    static constexpr const char *SAVE_YET_CHECK_ARCHIVE = "7cn7zl5q0";

    static bool isArchiveOpen(); // the server decides
    // Once for each installation: is there a copy to go on with? What was paid for waits until that is
    // settled, or it would come into a save that the copy replaces.
    static void askForCopy();
    static void OpenGameArchive();

    // A paying player's save lives on one device: when another has downloaded it, this one begins anew.
    static void CheckArchiveUseByOther();
    static void CAYBOCallback(const std::string &backStr);

    // The downloads that were acted upon. They lie beside the save, since that is wiped.
    static std::vector<std::string> ReadTxt();
    static bool SaveCodeBeUse(const std::vector<std::string> &codes);
};
