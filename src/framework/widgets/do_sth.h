// Lets an object appear: it grows, moves, fades and turns, each part on its own, every time it is shown.
// Windows set a delay or a goal, listen to an end, and then activate the object; disabling the component
// stops it.
//
//     flyer->endPos = goal;
//     flyer->MoveCompleteFuntion.listen(*this, [this] { refresh(); });
//     flyer->object().setActive(true);
#pragma once
#include "engine/tween/tween.h"
#include "framework/widgets/wired_event.h"

class DoSth final : public Component {
public:
    bool IgnoreTime = false; // goes on while game time stands still

    // Each part has a delay, loops (-1: without end), a start, an end and a duration in seconds. Its event is
    // raised at its end, not when it is stopped, and forgets its listeners then.
    bool doScale = false;
    float ScaleDelay = 0;
    Ease ScaleEaseType = Ease::Unset; // unless it loops
    bool ScaleLoop = false;
    LoopType ScaleType = LoopType::Restart;
    int ScaleLoopTimes = 0;
    Vec3 startScale, endScale;
    float Slife = 0;
    WiredEvent ScaleCompleteFuntion;

    bool doMove = false;
    float MoveDelay = 0;
    Ease MoveEaseType = Ease::Unset; // unless it loops
    bool MoveLoop = false;
    LoopType MoveLoopType = LoopType::Restart;
    int MoveLoopTimes = 0;
    Vec3 startPos, endPos; // local
    float Mlife = 0;
    WiredEvent MoveCompleteFuntion;

    bool doFade = false; // its image, which loses its own tint
    float FadeDelay = 0;
    bool FadeLoop = false;
    LoopType FadeLoopType = LoopType::Restart;
    int FadeLoopTimes = 0;
    float startFade = 0, endFade = 0;
    float Flife = 0;
    WiredEvent FadeCompleteFuntion;

    bool doAlpha = false; // all below it too
    float AlphaDelay = 0;
    bool AlphaLoop = false;
    LoopType AlphaLoopType = LoopType::Restart;
    int AlphaLoopTimes = 0;
    float startAlpha = 0, endAlpha = 0;
    float ALife = 0;
    WiredEvent AlphaCompleteFuntion;

    bool doRotate = false;
    float RotateDelay = 0;
    bool RotateLoop = false;
    ::RotateMode RotateMode = ::RotateMode::Fast;
    LoopType RotateLoopType = LoopType::Restart;
    int RotateLoopTimes = 0;
    Vec3 StartRotate, EndRotate; // local, in degrees
    float Rlife = 0;
    WiredEvent RotateCompleteFuntion;

    // One part alone.
    void Scale();
    void Move();
    void Fade();
    void Alpha();
    void Roate();

    void shown() override;
    void hidden() override;
    FIELDS(IgnoreTime, doScale, ScaleDelay, ScaleEaseType, ScaleLoop, ScaleType, ScaleLoopTimes, startScale,
           endScale, Slife, ScaleCompleteFuntion, doMove, MoveDelay, MoveEaseType, MoveLoop, MoveLoopType,
           MoveLoopTimes, startPos, endPos, Mlife, MoveCompleteFuntion, doFade, FadeDelay, FadeLoop,
           FadeLoopType, FadeLoopTimes, startFade, endFade, Flife, FadeCompleteFuntion, doAlpha, AlphaDelay,
           AlphaLoop, AlphaLoopType, AlphaLoopTimes, startAlpha, endAlpha, ALife, AlphaCompleteFuntion,
           doRotate, RotateDelay, RotateLoop, RotateMode, RotateLoopType, RotateLoopTimes, StartRotate,
           EndRotate, Rlife, RotateCompleteFuntion)
    OPERATIONS(Scale, Move, Fade, Alpha, Roate)

private:
    struct Loops {
        bool on;
        int times;
        LoopType type;
    };
    void run(Tween tween, float delay, Loops loops, WiredEvent &completed);
};
