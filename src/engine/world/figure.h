#pragma once
#include "engine/world/passage.h"
#include "engine/world/renderer.h"
#include "engine/world/wardrobe.h"

// A person or a creature, put together from pieces of the wardrobe. It moves as the state asks that the
// nearest Animator plays. See docs/figures.md.
class Figure final : public Renderer {
public:
    Build build = Build::Plain;
    Style style = Style::Blade;
    float height = 7.5f;
    bool isFoe = false;        // with burning eyes and a red edge
    bool isBeacon = false;     // its silhouette shines through what hides it
    bool isLeftHanded = false; // where the other hand would hold something before a neighbour's face
    // Apart only so that a template can change one and keep the others. `offhand` goes into the left hand.
    Outfit body, face, hairdo, hat, clothes, back, weapon, offhand, extra;
    Color skin = Color::hex(0xFFD2B0), hair = Color::hex(0x6B4028), eyes = Color::hex(0x5A3820),
          cloth = Color::hex(0x3D7BD9), trim = Color::hex(0xF4C84E), metal = Color::hex(0xCBD6E4),
          light = Color::hex(0xFFDF7A);

    Sight::Stuff hide = Sight::Stuff::Skin; // of a creature
    Sight::Weave weave = Sight::Weave::None;
    Tint woven{Tint::Cloth, {}, -2}; // the weave's second colour

    std::shared_ptr<Stance> stance; // in a window; none: ready to fight, as everywhere else

    void show(Sight &sight, const Place &toEye) const override;

    enum class Part { Head, Bust, Whole }; // a bust holds nothing
    // In a pose of the caller's choice, 100 high at `place`, and without a shadow.
    void show(Sight &sight, const Place &place, const Pose &pose, const Skeleton &skeleton, Part part) const;
    Moment now() const;
    Pose poseAt(const Moment &moment) const; // in a window with its stance, elsewhere ready to fight
    const Passage &seen() const;             // how it looks in this frame, on its way between states

    // A blow is felt: what is seen of it stands still for so long, and nothing else.
    void hold(float seconds) { passage.hold(seconds); }
    void reel(Vec3 push, float weight = 1, bool staysUp = false) { passage.reel(push, weight, staysUp); }
    bool isReeling() const { return passage.isReeling(); }
    void watch(Vec3 point) { passage.watch(point); }
    void beware(Vec3 of) { passage.beware(of); }
    void guard() { passage.guard(); }
    // While all else is slow he acts in real time: turns to whom he has beaten, if there is somebody to be
    // seen, and then cheers towards the viewer.
    void triumph(std::optional<Vec3> over, Vec3 viewer);
    void stepAside(Vec3 by) { passage.stepAside(by); }
    Vec3 aside() const; // from its object to where it was seen last
    static Vec3 asideOf(const Figure *figure) { return figure ? figure->aside() : Vec3{}; }
    Quat facing() const;    // as it was seen last
    Vec3 wayOfBlow() const; // in the world, if he deals one

    FIELDS(build, style, height, isFoe, body, face, hairdo, hat, clothes, back, weapon, offhand, extra, skin,
           hair, eyes, cloth, trim, metal, light, hide, weave, woven, stance)

private:
    bool isDouble() const { return isFoe && stance; } // of a hero
    enum class Worn { Body, Clothes, Face, Hair, Thing };
    Color colorOf(const Tint &tint, bool shines = false) const;
    Sight::Surface surfaceOf(const Piece::Shape &shape, const Tint &tint) const;
    Sight::Stuff stuffOf(const Piece::Shape &shape, const Tint &tint, Worn worn) const;
    void lookClosely(Sight::Surface &surface, const Piece::Shape &shape, const Tint &tint, Worn worn) const;
    void showTrace(Sight &sight, const Place &place, Moment moment) const;
    void showDust(Sight &sight, const Place &place, const Place &toEye, Vec3 middle, float spread) const;
    void showPuffs(Sight &sight, const Place &toEye, float legs) const;
    void keepPose(const Renderer &of) override { kept = static_cast<const Figure &>(of).now(); }

    std::optional<Moment> kept;
    mutable Passage passage;   // the eye's, not the game's
    double triumphsFrom = -99; // by Time::sinceStart
    Vec3 viewer;
};
