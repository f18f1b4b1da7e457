// What a hero and an enemy have in common beyond every actor: a body that falls, is knocked back and changes
// its looks, and a state machine that can be held.
#pragma once
#include "combat/core/actors/role_base.h"
#include "engine/world/renderer.h"

class Slider;

class Fighter : public RoleBase {
public:
    bool isFsmAct = true; // the state machine takes its steps
    Vec3 areaTarget;      // where it goes when it does not go to its target

    bool isGravity = true, isGround = false;
    float curSpeedY = 0, nextSpeedY = 0;
    Vec3 forceDir;           // of the knock-back, level
    bool closeForce = false; // a dash moves the caster, so the skill's pushes do not

    std::vector<Ref<Renderer>> ski;
    std::vector<Material> skimat; // their own materials
    Ref<Slider> bloodUI;          // the bar over the head
    float showdowY = 0;           // the height of the shadow

    bool hasLivingTarget() const;
    void SetFsmAct() { isFsmAct = true; }
    void SetFsmPause() { isFsmAct = false; }

    // Moving
    void AddForce(Vec3 dir, bool IsAtt = false) override;
    void DoForceMove(bool isLocal) override;
    void attackMove(float speed); // spare: that far ahead, at once
    void moveAhead(float speed);  // for this frame
    void faceTarget();            // if there is one
    void setAgent(bool on);       // the obstacle stays as it is
    void navigate(bool on);       // who does not walk is in the others' way
    void headFor(Vec3 point);     // on the ground
    bool isNavigating() const;
    void beginFear();
    void runInFear();
    void chooseEscapePoint(); // of a team fight, into `orignPt`

    // A blow is felt: for so many seconds the fighter's picture stands still, and he himself goes on.
    void holdPicture(float seconds);
    void reel(Vec3 push, float weight, bool staysUp = false); // he is thrown back, but in his picture alone

    // Looks
    void Restmaterial();
    void removeice() { Restmaterial(); }
    void iceMaterial();
    void timestopMaterial();
    void transMaterial();
    void wearPresentMaterial(); // of these the one that its condition calls for
    void collectRenderers();    // anew, after the model has changed
    void freeze();
    void restoreScale();        // what scale points did, unless a transformation holds it
    void hideTimelineEffects(); // what a timeline that is cut short has shown
    void showWhatTimelineHid();

    // Animation. A state that the model lacks is named in the log and counts as one of a second, so that
    // nobody waits for its end for ever.
    void play(std::string_view state, float from = 0);
    void playUnlessShown(std::string_view state);
    void playInForm(std::string_view state, std::string_view transformed);
    bool hasEnded(std::string_view state) const { return animaInfo.time > 1 && animaInfo.is(state); }

    bool isHeldStill() const { return freezetime || timeStop; }
    bool isStunned() const { return dizzytime || paralysistime; }

protected:
    void takeParts(); // what the template leaves out is made
    void takeHead();
    void takeSlowEffect();
    void sampleAnimation();
    void keepAboveFloor();
    void keepShadowOnGround();
    void testGround();
    float accelerate(); // by gravity; the way that this frame covers
    void rise(Vec3 way);
    Routine flashFor(float time, float strength = 1);
    void endTransformedLooks();
    void soundSteps(const char *sound, float volume);
    void showHeadBar();
    void hideHeadBar();

private:
    float floorY() const;
    void wear(const Material &material);

    int steps = 0;         // of the running animation, two a loop
    Ref<Object> headBar;   // from the pool; `bloodUI` is part of it
    Animator::Now lacking; // the state that it should be playing
    std::string shownInstead;
};
