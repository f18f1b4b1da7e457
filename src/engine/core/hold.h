#pragma once

// Keeps something back for as long as it is on, such as the game's time. Several may do so at once: it goes
// on when the last of them has let go, as each does at the latest when it is destroyed.
template<class What> class Hold {
public:
    Hold() = default;
    explicit Hold(bool on) { set(on); }
    Hold(const Hold &) = delete;
    ~Hold() { set(false); }

    void set(bool on)
    {
        all += on - isOn;
        isOn = on;
    }
    static bool any() { return all > 0; }

private:
    static inline int all = 0;
    bool isOn = false;
};

struct GameTime;
// While one is on, game time stands still, whatever Time::scale says. Frames, taps and scene loads go on.
using TimeHold = Hold<GameTime>;
