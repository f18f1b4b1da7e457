#pragma once
#include "engine/world/renderer.h"
#include <span>

// Figures are tables of round parts that hang on bones. Places are those of a figure of 1.8 metres.
enum FigureBone {
    Hips,
    Body, // turns about the hips
    Head,
    RightArm, // hangs down from the shoulder, as does all below it
    RightForearm,
    RightHand,
    LeftArm,
    LeftForearm,
    LeftHand,
    RightLeg,
    RightShin,
    RightFoot,
    LeftLeg,
    LeftShin,
    LeftFoot,
    BoneCount,
};

enum class Tint { Skin, Hair, Cloth, DarkCloth, Trim, Metal, Leather, Wood, Ink, Ember, Sleeve, Plate };

struct FigurePart { // from a to b
    FigureBone bone;
    Vec3 a;
    float radiusA;
    Vec3 b;
    float radiusB;
    Tint tint;
    bool isTwice = false;      // once more on the left, when it is listed for the right
    float shine = 0, glow = 0; // a part that glows fully throws light around it
    float sway = 0;            // how far its end swings aside
};

struct FigureBuild {
    std::span<const FigurePart> parts, head;
    float wide = 1; // of limbs and body
    Tint sleeve = Tint::Cloth, plate = Tint::Trim;
    bool onFours = false, hovers = false;
};

const FigureBuild &buildOf(Figure::Kind kind);
std::span<const FigurePart> partsOf(Figure::Weapon weapon); // in the right hand
