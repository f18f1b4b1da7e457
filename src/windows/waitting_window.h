#pragma once
#include "engine/core/component.h"
#include "framework/core/back_hold.h"
#include <functional>

// Covers a window that cannot go on without the server's answer. Whoever shows it hides it when the answer is
// there; when none comes it gives up.
class WaittingWindow final : public Component {
public:
    // For the next showing: what to do instead of the usual step back, and after how many seconds.
    static void OnShow(std::function<void()> action, float endTime);

    float beginTiem = 0; // seconds that it is shown, also while game time stands still

    void shown() override;
    void frame() override;
    void hidden() override;

private:
    BackHold backKey;
    static constexpr float usualTime = 15;
    static inline std::function<void()> action;
    static inline float endTime = usualTime;
};
