#pragma once

#include "engine/core/log.h"

// While it lives, the log goes to "log.txt" in the data folder. Each line is written at once, and a crash
// adds where it happened, so the file tells of a run's last moments too.
class LogFile {
public:
    LogFile();
    ~LogFile();

private:
    Log::Capture capture;
};
