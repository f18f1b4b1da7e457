/*
 * Shows figures and texts over the game: the overlays make their labels once in created() and
 * refill them in frame(). Both labels and boxes are placed by put(), from rectangles measured from
 * the screen's upper left corner. The console's text and its open flag are static, so a line can
 * be added without having the object at hand.
 */
#include "app/dev/overlays.h"
#include "engine/core/time.h"
#include "engine/device/device.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include <algorithm>
#include <fmt/format.h>
#include <malloc.h>

COMPONENT(DebugScreen)
COMPONENT(ShowFPS1)
COMPONENT(UIDebug)
COMPONENT(ShowMemory)

// From the upper left corner of the screen, +y down.
static void put(Widget &widget, const Rect &area)
{
    RectTransform &rect = widget.rect();
    // The pivot is the upper left corner, so the position set below is that of the corner and not
    // of the middle.
    rect.setPivot({0, 1});
    rect.setSize({area.w, area.h});
    const Vec2 screen = Canvas::screenSize();
    // Positions count from the middle of the screen with +y up: on a screen of 800 by 600, {50,
    // 32} becomes {-350, 268}.
    rect.object().setPosition({area.x - screen.x / 2, screen.y / 2 - area.y});
}

static Text &makeLabel(Object &parent, const Rect &area, TextAlign align = TextAlign::UpperLeft)
{
    auto &label = Object::make("Label", &parent).add<Text>();
    label.setAlign(align);
    put(label, area);
    return label;
}

// --- Frames

void DebugScreen::created()
{
    label = makeLabel(object(), {50, 32, 64, 24});
    label->setWrap(false);
}

void DebugScreen::frame()
{
    UpdateTick();
    DrawFps();
}

void DebugScreen::UpdateTick()
{
    ++mFrameCount;
    const int64_t now = TickToMilliSec(Clock::ticks());
    // The first call only starts the clock, as there is no earlier time to compare with.
    if (mLastFrameTime == 0)
        mLastFrameTime = now;
    if (now - mLastFrameTime < 1000)
        return;
    // Divides by the time that really passed, not by one second: 61 frames in 1016 ms are 60.04,
    // cut to 60.
    mLastFps = int64_t(float(mFrameCount) / (float(now - mLastFrameTime) / 1000));
    mFrameCount = 0;
    mLastFrameTime = now;
}

void DebugScreen::DrawFps()
{
    // Green from 51, yellow from 41 to 50, red below. Until the first second is over the figure is
    // 0 and so red.
    label->setColor(mLastFps > 50 ? Color{0, 255, 0} : mLastFps > 40 ? Color{255, 255, 0} : Color{255, 0, 0});
    label->set("fps: " + std::to_string(mLastFps));
}

// --- Console

void UIDebug::Debug(const std::string &content)
{
    debugContent += "\n" + content;
    openGUI = true;
}

void UIDebug::created()
{
    const Vec2 screen = Canvas::screenSize();
    auto &back = Object::make("Box", &object()).add<Image>();
    back.setSprite("white");
    back.setColor({0, 0, 0});
    box = back.object();
    // Placed nowhere yet: frame() gives it its area, which grows with the number of lines.
    console = makeLabel(*box, {});
    console->setColor({255, 255, 255});
    // Marks inside a logged text are to be seen as they were written.
    console->setRich(false);

    auto &button = Object::make("Close", &object()).add<Button>();
    close = button.object();
    close->add<Image>().setSprite("button");
    put(button, {0, 0, screen.x / 10, screen.y / 10});
    makeLabel(*close, {0, 0, screen.x / 10, screen.y / 10}, TextAlign::MiddleCenter).set("关闭");
    button.clicked.listen(*this, [] { openGUI = false; });
}

void UIDebug::frame()
{
    // Only the two children are switched off. The component's own object stays on, so frame()
    // keeps running and notices when the flag is set again.
    box->setActive(openGUI);
    close->setActive(openGUI);
    if (!openGUI)
        return;
    // Each text is added behind a line break, so the first line is blank: after one call with a
    // single line there are 2 lines, and the box takes a tenth of the screen's height.
    const auto lines = 1 + std::count(debugContent.begin(), debugContent.end(), '\n');
    const Vec2 screen = Canvas::screenSize();
    const Rect area{0, screen.y / 10, screen.x * 0.3f, screen.y * 0.05f * float(lines)};
    put(*box->get<Image>(), area);
    put(*console, area);
    console->set(debugContent);
}

// --- Memory

std::string ShowMemory::GetMemoryInfo()
{
    const struct mallinfo2 all = mallinfo2();
    const auto megabytes = [](size_t bytes) { return double(bytes) / m_KBSize; };
    // Large blocks that malloc maps on their own (hblkhd) are not part of arena or uordblks, so
    // they are added to both totals.
    return fmt::format("chhh: allocated {:.1f}MB reserved {:.1f}MB free {:.1f}MB heap {:.1f}MB used {:.1f}MB",
                       megabytes(all.uordblks + all.hblkhd), megabytes(all.arena + all.hblkhd),
                       megabytes(all.fordblks), megabytes(all.arena), megabytes(all.uordblks));
}

void ShowMemory::created()
{
    own = makeLabel(object(), {40, 40, 400, 400});
    device = makeLabel(object(), {400, 400, 600, 600});
}

void ShowMemory::frame()
{
    own->set(GetMemoryInfo());
    device->set(Device::memory);
}
