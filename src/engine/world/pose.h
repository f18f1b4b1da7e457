#pragma once
#include "engine/core/fields.h"
#include "engine/math/vector.h"

enum class Mood { Calm, Fierce, Happy, Shut, Sad, Amazed, Pained };
bool parseField(std::string_view text, Mood &mood);
void formatField(Mood mood, std::string &out);

// A way of fighting: how the hands rest, and which motions attacks and skills have unless their state says.
enum class Style { Blade, Heavy, Spear, Bow, Gun, Staff, Thrower, Fists, Claws, Jaws };
bool parseField(std::string_view text, Style &style);
void formatField(Style style, std::string &out);

// What a figure does in a state, by name. None: what the state's own name suggests.
struct Motion {
    std::string name;
};
bool parseField(std::string_view text, Motion &motion);
void formatField(const Motion &motion, std::string &out);

// How far a state has come.
struct Moment {
    std::string state = "Idle";
    Motion motion{};
    float part = 0; // from 0 to 1 while the state lasts, and past it
    float seconds = 0;
    float blow = 0.4f; // the part at which a blow lands
    // Of who gets on: legs' lengths a second, and how many strides he has made. Others tread on the spot.
    float pace = 0, strides = 0;
};

// How feet go at a pace, so that none slides over the ground.
struct Gait {
    float reach = 0.5f, contact = 0.5f; // ahead of the hips, and the part of a stride for which a foot stands
    float stride() const { return 2 * reach / contact; }
    static Gait at(float pace);
};

// How a figure holds itself. Turns are degrees of pitch, yaw and roll; for hands and feet +x is outwards.
struct Pose {
    struct Hand {
        Vec3 at{0.45f, -0.85f, 0.1f}; // from the shoulder, in arm's lengths
        Vec3 grip{20, 0, -15};        // unturned, what it holds points up
    };
    Hand right{}, left{};
    Vec3 body{}, head{};
    Vec3 hips{};                  // moved, while the feet stay
    Vec3 rightFoot{}, leftFoot{}; // moved, in leg's lengths
    Vec3 travel{}, whole{};       // all of it, moved and turned
    float squash = 0;             // stretched below 0
    float wind = 0;               // 1: the cape flies
    float gone = 0;               // 1: faded away
    float dust = 0;               // how far that of a fall has spread, up to 1
    Mood mood = Mood::Calm;
    bool isSwinging = false; // the weapon leaves a trace
    bool isLeftHanded = false;
    float steps = 1; // so much of them is seen: little in a robe, or a foot would come through it

    Pose mirrored() const; // in the other hand, what it holds
    Pose looming() const;  // over whoever looks: bent forward, the free hand raised
    // Of a foe behind his mark: the nearer his blow, the lower he crouches, and at last he shivers.
    Pose lurking(const Moment &moment) const;
    // Of who sees that a blow will land where he stands, from that side: he starts, glances at the ground,
    // and then treads from foot to foot, ready to leap away.
    Pose wary(Vec3 from, float seconds, float much) const;
    // Of who has a foe near: low behind his weapon, he shifts from foot to foot.
    Pose guarded(float seconds, float much) const;
    // Of who was thrown on his back so long ago: he recoils, flies, lands with a bounce, sits there, pushes
    // himself up with a hand, and stands. Until he rises his feet carry nothing.
    Pose thrown(float seconds, float much) const;
    static constexpr float Lands = 0.32f, Rises = 0.94f, Stands = 1.34f;
    static constexpr float Fallen = 0.6f; // the part of "Dead" from which he lies still
    // What has to be added to the other one to get this one, by the shortest turns. `moved` adds a part of
    // such a gap.
    Pose gapFrom(const Pose &other) const;
    Pose moved(const Pose &gap, float part) const;
    static Pose of(const Moment &moment, Style style, const struct Stance *stance = nullptr);
    // Which way a blow goes through whom it strikes, as seen by who deals it: that of the hand. None: no
    // blow.
    static Vec3 wayOfBlow(const Moment &moment, Style style);
};

// How somebody rests who is looked at and has nobody to fight: it tells who that is. As in a pose.
struct Stance {
    Vec3 rightHand{0.45f, -0.85f, 0.1f}, rightGrip{20, 0, -15}, leftHand = rightHand, leftGrip = rightGrip;
    Vec3 body, head, hips, rightFoot{0.06f, 0, -0.08f}, leftFoot{0.06f, 0, 0.08f};
    Mood mood = Mood::Calm;

    FIELDS(rightHand, rightGrip, leftHand, leftGrip, body, head, hips, rightFoot, leftFoot, mood)
};
