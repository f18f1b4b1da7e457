#include "framework/widgets/confetti.h"
#include "engine/core/time.h"
#include "engine/draw/painter.h"
#include <array>

COMPONENT(Confetti)

static constexpr float slowest = 105, fastest = 190; // units a second

// Between 0 and 1, always the same for the same scrap: so none of them has to be remembered.
static float lot(int index, int of)
{
    const uint32_t mixed = (uint32_t(index) * 2654435761u) ^ (uint32_t(of) * 2246822519u);
    return float((mixed ^ (mixed >> 13)) * 3266489917u >> 8) / float(1 << 24);
}

Confetti::Scrap Confetti::scrap(int index) const
{
    constexpr float early = 3.5f; // some are on their way when it begins
    const Vec2 area = rect().size();
    const float fallen = time + early - lot(index, 0) * (seconds + early);
    const float down = fallen * std::lerp(slowest, fastest, lot(index, 1));
    const float sway = 26 * std::sin(fallen * std::lerp(1.2f, 2.4f, lot(index, 2)) + float(index));
    return {.place = {(lot(index, 3) - 0.5f) * area.x + sway, area.y / 2 - down},
            .turn = 360 * lot(index, 4) + fallen * 70 * (lot(index, 5) - 0.5f),
            .flat = std::cos(fallen * std::lerp(3.f, 6.f, lot(index, 6)) + float(index)),
            .opacity = fallen < 0 ? 0 : clamp((area.y - down) / 80, 0, 1), // they fade near the ground
            .color = int(lot(index, 7) * 6)};
}

void Confetti::frame()
{
    if (time > seconds + rect().size().y / slowest)
        return;
    time += Time::unscaledDelta;
    changed();
}

void Confetti::paint(Painter &painter) const
{
    static constexpr Color colors[] = {Color::hex(0xFFD24A), Color::hex(0xF2625A), Color::hex(0x5CB8F2),
                                       Color::hex(0x7BD67A), Color::hex(0xF79AC4), Color::hex(0xFFF3D6)};
    for (int i = 0; i < count; ++i) {
        const Scrap each = scrap(i);
        if (each.opacity <= 0)
            continue;
        const float wide = size / 2, high = std::max(0.12f, std::abs(each.flat)) * size * 0.34f;
        painter.save();
        painter.place(each.place, each.turn);
        painter.polygon(
            std::array{Vec2{-wide, -high}, Vec2{wide, -high}, Vec2{wide, high}, Vec2{-wide, high}},
            colors[each.color % 6].withAlpha(each.opacity));
        painter.restore();
    }
}
