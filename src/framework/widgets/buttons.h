// Buttons that make a sound and give way.
#pragma once
#include "engine/core/time.h"
#include "engine/ui/selectable.h"
#include "framework/widgets/audio_manager.h"
#include "framework/widgets/wired_event.h"

// The game's button. Two quick taps count as one, also on different buttons, so that nothing is opened twice.
// One that costs something, or settles a thing for good, waits longer (parts/DearButton): the second tap was
// meant for what lay there before.
class MButton final : public Button {
public:
    bool needSound = false;
    std::string AudioClip; // the first of these three that is set
    std::string AudioClipName;
    AudioName audioName = AudioName::None;
    bool needChangeScale = false;
    Vec2 StartVec{1, 1}, EndVec; // its scale, and the one while it is pressed
    bool needOpenObject = false;
    std::vector<Ref<Object>> SomeObject; // that a click shows, or hides where the other list has a 0
    std::vector<int> OpenOfSomeObject;
    float clickInterval = minClickInterval; // seconds of real time since the last click that counted

    static constexpr float minClickInterval = 0.2f;
    static inline double lastTime = -1; // of the last click that counted, or broke an awaited pause
    static inline Ref<MButton> last;    // the last one whose click counted
    static inline double dearFrom = 0;  // until then nothing that costs something takes a click
    static inline double pauseEnd = 0;  // until then it first waits for a pause between the clicks

    // For when the next taps are still meant for what was there before.
    static void restDear(double seconds = 1.2) { dearFrom = Time::sinceStart + seconds; }
    // For where people tap on, but may also want to pay at once. Who never pauses is heard after a while.
    static void awaitPause() { pauseEnd = Time::sinceStart + 3; }

    bool isDear() const { return clickInterval > minClickInterval; } // it costs something
    bool isTooSoon() const override;
    void created() override;
    void pointer(Pointer::Kind kind, const Pointer &pointer) override;
    void submit() override;
    FIELDS(needSound, AudioClip, AudioClipName, audioName, needChangeScale, StartVec, EndVec, needOpenObject,
           SomeObject, OpenOfSomeObject, clickInterval)

private:
    void playSound() const;
    void scaleTo(Vec2 scale);
    bool accepts();
};

// Grows while it is pressed.
class ButtonEffect final : public PointerTarget {
public:
    bool DoScale = false;
    Vec3 StartScale = Vec3::One, EndScale{1.2f, 1.2f, 1.2f};

    bool takes(Pointer::Kind kind) const override;
    void pointer(Pointer::Kind kind, const Pointer &pointer) override;
    void hidden() override;
    FIELDS(DoScale, StartScale, EndScale)
};
