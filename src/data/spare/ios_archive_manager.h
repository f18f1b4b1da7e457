#pragma once
#include "engine/core/component.h"

// Puts all save files of the app (FILE.bin) into one, and writes them back out of it.
class IOSArchiveManager final : public Component {
public:
    int read = 0, write = 0; // a template may set them; nothing asks
    FIELDS(read, write)

    static std::string GetIosArchivePath();
    static void ReadAllBin();
    static void WriteAllBin();
    static bool SaveData(const std::string &path, const std::string &object); // as JSON; false when it fails

    static void UploadArchive() { ReadAllBin(); }
    static void DownloadArchive() { WriteAllBin(); }
    void TestOfRead() { ReadAllBin(); }
    void TestOfWrite() { WriteAllBin(); }
    OPERATIONS(TestOfRead, TestOfWrite)
};
