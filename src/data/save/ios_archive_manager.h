#pragma once
#include "engine/core/component.h"

// Puts all save files of the app (FILE.bin) into one, and writes them back out of it.
class IOSArchiveManager final : public Component {
public:
    static std::string GetIosArchivePath();
    static void ReadAllBin();
    static void WriteAllBin();

    static void UploadArchive() { ReadAllBin(); }
    static void DownloadArchive() { WriteAllBin(); }
    void TestOfRead() { ReadAllBin(); }
    void TestOfWrite() { WriteAllBin(); }
    OPERATIONS(TestOfRead, TestOfWrite)
};
