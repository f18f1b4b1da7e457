// Figures and texts over the game, for whoever builds it. Put one of these on an object below a canvas.
#pragma once
#include "engine/ui/widget.h"

class Text;

// Frames a second, measured once a second: green, or yellow or red when they are few.
class DebugScreen final : public Widget {
public:
    int64_t mFrameCount = 0;    // since the last measurement
    int64_t mLastFrameTime = 0; // in milliseconds; 0 before the first one
    static inline int64_t mLastFps = 0;

    static int64_t TickToMilliSec(int64_t tick) { return tick / 10000; }
    void UpdateTick();
    void DrawFps();

    void created() override;
    void frame() override;

private:
    Ref<Text> label;
};

class ShowFPS1 final : public Component {};

// A console that opens with the first line.
class UIDebug final : public Widget {
public:
    static inline std::string debugContent;
    static inline bool openGUI = false;
    static void Debug(const std::string &content);

    void created() override;
    void frame() override;

private:
    Ref<Text> console;
    Ref<Object> box, close;
};

// What the game takes of the device's memory.
class ShowMemory final : public Widget {
public:
    static constexpr double m_KBSize = 1048576; // a megabyte, in bytes
    static std::string GetMemoryInfo();

    void created() override;
    void frame() override;

private:
    Ref<Text> own, device;
};
