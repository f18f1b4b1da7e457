/*
 * Plays a clip as a painted card with a triangle, the clip's name and a bar that shows the
 * progress. frame() moves the time on while it plays, and paint() renews the picture only when the
 * bar has moved a visible step.
 */
#include "engine/media/video_player.h"
#include "engine/core/time.h"
#include "engine/draw/font.h"
#include "engine/draw/painter.h"
#include "engine/draw/picture.h"
#include "engine/ui/image.h"

COMPONENT(VideoPlayer)

static constexpr int Width = 640, Height = 360;

void VideoPlayer::shown()
{
    // One that was paused stays so when it is shown again.
    if (playsAtOnce && !paused)
        play();
}

void VideoPlayer::play()
{
    // The place is kept, so it goes on where pause() left it.
    playing = true, paused = false;
    paint();
}

void VideoPlayer::pause()
{
    // Read before `playing` is cleared; a player that was not playing does not become paused.
    paused |= playing;
    playing = false;
}

void VideoPlayer::frame()
{
    if (!playing)
        return;
    at += Time::unscaledDelta;
    if (at >= length) {
        at = 0;
        // Set before ended(), so that a play() called from there is not undone.
        playing = loop;
        ended();
    }
    paint();
}

void VideoPlayer::paint()
{
    // The length makes 160 steps, so a clip of 80 s is painted anew every half second. The lower
    // limit avoids a division by 0.
    const int step = int(float(at) / std::max(length, 0.1f) * Width / 4);
    if (step == painted)
        return;
    painted = step;
    if (!shownPicture)
        shownPicture = std::make_shared<Picture>(Width, Height);
    Painter painter(*shownPicture);
    const float part = float(at) / std::max(length, 0.1f);
    painter.box({0, 0, Width, Height}, {.fill = {Color::hex(0x1D2A44), Color::hex(0x0C111D)}, .rim = {}});
    painter.polygon(std::array{Vec2{300, 165}, Vec2{300, 225}, Vec2{350, 195}}, Color::hex(0xFFFFFF, 200));
    painter.text(TextLayout(withoutMarkup(clip), {40, 90, Width - 80, 50},
                            {.size = 26, .color = {}, .align = TextAlign::MiddleCenter, .rich = false}));
    painter.box({40, 40, Width - 80, 6}, {.radius = 3, .fill = Color::hex(0xFFFFFF, 60), .rim = {}});
    painter.box({40, 40, (Width - 80) * part, 6}, {.radius = 3, .fill = Color::hex(0xF4D35E), .rim = {}});
    painter.finish();
    shownPicture->touch();
    if (auto image = get<RawImage>())
        image->setTexture(shownPicture);
    ++Object::revision;
}
