#include "engine/world/figure_parts.h"

using enum Tint;

static constexpr bool Twice = true;

static constexpr FigurePart ball(FigureBone bone, Vec3 at, float radius, Tint tint, bool isTwice = false,
                                 float shine = 0, float glow = 0)
{
    return {bone, at, radius, at, radius, tint, isTwice, shine, glow};
}

static constexpr FigurePart person[] = {
    {RightLeg, {0, 0, 0}, 0.095f, {0, -0.35f, 0}, 0.08f, DarkCloth, Twice},
    {RightShin, {0, 0, 0}, 0.08f, {0, -0.34f, 0}, 0.065f, DarkCloth, Twice},
    {RightFoot, {0, 0, 0}, 0.075f, {0, -0.02f, 0.12f}, 0.062f, Leather, Twice},
    {RightArm, {0, 0, 0}, 0.075f, {0, -0.24f, 0}, 0.065f, Sleeve, Twice},
    {RightForearm, {0, 0, 0}, 0.065f, {0, -0.23f, 0}, 0.055f, Sleeve, Twice},
    ball(RightHand, {0, 0, 0}, 0.068f, Skin, Twice),
    {Body, {0, 0.13f, 0}, 0.125f, {0, 0.36f, 0}, 0.185f, Cloth},
    {Body, {-0.07f, 0.01f, 0}, 0.12f, {0.07f, 0.01f, 0}, 0.12f, DarkCloth},
    {Body, {-0.06f, 0.11f, 0}, 0.115f, {0.06f, 0.11f, 0}, 0.115f, Leather},
    ball(Body, {0, 0.11f, 0.1f}, 0.044f, Trim, false, 0.8f),
    ball(Body, {0.235f, 0.455f, 0}, 0.1f, Plate, Twice, 0.5f),
};

static constexpr FigurePart heroHead[] = {
    ball(Head, {0, 0, 0}, 0.23f, Skin),
    {Head, {0.083f, -0.02f, 0.202f}, 0.03f, {0.083f, 0.03f, 0.202f}, 0.03f, Ink, Twice},
    // A mop of hair with tufts, and a scarf that blows behind.
    ball(Head, {0, 0.055f, -0.045f}, 0.235f, Hair),
    {Head, {0.07f, 0.17f, 0.1f}, 0.085f, {-0.12f, 0.13f, 0.17f}, 0.045f, Hair},
    {Head, {0, 0.2f, -0.02f}, 0.1f, {0.03f, 0.36f, -0.13f}, 0.015f, Hair, false, 0, 0, 0.02f},
    {Head, {0, 0.1f, -0.15f}, 0.11f, {0, 0.2f, -0.36f}, 0.015f, Hair, false, 0, 0, 0.03f},
    {Head, {0, -0.04f, -0.15f}, 0.1f, {0, -0.08f, -0.31f}, 0.015f, Hair, false, 0, 0, 0.04f},
    {Body, {-0.07f, 0.5f, 0}, 0.105f, {0.07f, 0.5f, 0}, 0.105f, Trim},
    {Body, {0, 0.5f, -0.1f}, 0.07f, {0, 0.32f, -0.55f}, 0.02f, Trim, false, 0, 0, 0.1f},
};

static constexpr FigurePart bruteHead[] = {
    ball(Head, {0, 0, 0}, 0.17f, Skin),
    {Head, {0.06f, -0.02f, 0.15f}, 0.022f, {0.06f, 0.02f, 0.15f}, 0.022f, Ember, Twice, 0, 0.9f},
    {Head, {0.12f, 0.08f, 0}, 0.055f, {0.27f, 0.14f, 0.03f}, 0.04f, Trim, Twice},
    {Head, {0.27f, 0.14f, 0.03f}, 0.04f, {0.31f, 0.33f, 0.08f}, 0.01f, Trim, Twice},
};

static constexpr FigurePart machineHead[] = {
    ball(Head, {0, 0, 0}, 0.22f, Metal, false, 0.8f),
    {Head, {-0.1f, 0.02f, 0.185f}, 0.05f, {0.1f, 0.02f, 0.185f}, 0.05f, Trim, false, 0, 1},
    {Head, {0, 0.2f, 0}, 0.015f, {0, 0.36f, -0.03f}, 0.015f, Metal},
    ball(Head, {0, 0.38f, -0.03f}, 0.035f, Trim, false, 0, 1),
};

static constexpr FigurePart ghost[] = {
    {Body, {0, 0.48f, 0}, 0.25f, {0, 0.01f, -0.04f}, 0.2f, Cloth, false, 0, 0.25f},
    {Body, {0, 0.01f, -0.04f}, 0.2f, {0, -0.56f, -0.3f}, 0.02f, Cloth, false, 0, 0.25f, 0.1f},
    {RightArm, {0, 0, 0}, 0.07f, {0, -0.24f, 0}, 0.06f, Cloth, Twice},
    {RightForearm, {0, 0, 0}, 0.06f, {0, -0.23f, 0}, 0.05f, Cloth, Twice},
    ball(RightHand, {0, 0, 0}, 0.062f, Trim, Twice),
};

static constexpr FigurePart ghostHead[] = {
    ball(Body, {0, 0.56f, 0.06f}, 0.2f, Ink),
    ball(Body, {0.08f, 0.58f, 0.24f}, 0.04f, Trim, Twice, 0, 1),
};

static constexpr FigurePart beast[] = {
    {RightArm, {0, 0, 0}, 0.1f, {0, -0.27f, 0}, 0.075f, Cloth, Twice},
    {RightForearm, {0, 0, 0}, 0.075f, {0, -0.26f, 0}, 0.05f, Cloth, Twice},
    {RightHand, {0, 0, 0}, 0.058f, {0, -0.02f, 0.095f}, 0.048f, Trim, Twice},
    {RightLeg, {0, 0, 0}, 0.1f, {0, -0.27f, 0}, 0.075f, Cloth, Twice},
    {RightShin, {0, 0, 0}, 0.075f, {0, -0.26f, 0}, 0.05f, Cloth, Twice},
    {RightFoot, {0, 0, 0}, 0.058f, {0, -0.02f, 0.095f}, 0.048f, Trim, Twice},
    {Body, {0, 0.08f, 0.32f}, 0.25f, {0, 0.02f, -0.4f}, 0.18f, Cloth},
    {Body, {0, 0.06f, -0.52f}, 0.07f, {0, 0.3f, -0.85f}, 0.025f, Trim, false, 0, 0, 0.12f},
    {Body, {0.05f, 0.22f, 0.2f}, 0.06f, {0.09f, 0.43f, 0.1f}, 0.01f, Trim, Twice}, // spikes along its back
    {Body, {0.05f, 0.2f, -0.02f}, 0.06f, {0.09f, 0.41f, -0.12f}, 0.01f, Trim, Twice},
    {Body, {0.05f, 0.17f, -0.24f}, 0.06f, {0.09f, 0.37f, -0.34f}, 0.01f, Trim, Twice},
};

static constexpr FigurePart beastHead[] = {
    {Head, {0, -0.16f, -0.19f}, 0.17f, {0, 0, 0}, 0.15f, Cloth},
    {Head, {0, 0, 0}, 0.17f, {0, -0.05f, 0.24f}, 0.085f, Cloth},
    ball(Head, {0.085f, 0.07f, 0.14f}, 0.035f, Ember, Twice, 0, 0.9f),
    {Head, {0.09f, 0.1f, -0.02f}, 0.06f, {0.14f, 0.31f, -0.09f}, 0.01f, Trim, Twice},
};

const FigureBuild &buildOf(Figure::Kind kind)
{
    static constexpr FigureBuild builds[] = {
        {person, heroHead},
        {person, bruteHead, 1.45f, Skin, Leather},
        {beast, beastHead, 1, Cloth, Trim, true},
        {ghost, ghostHead, 1, Cloth, Trim, false, true},
        {person, machineHead, 1.2f, Metal, Trim},
    };
    return builds[kind];
}

// Weapons point ahead while the arm hangs down, and up while the forearm points ahead.
static constexpr FigurePart sword[] = {
    {RightHand, {0, 0, -0.12f}, 0.025f, {0, 0, 0.08f}, 0.025f, Wood},
    {RightHand, {-0.11f, 0, 0.1f}, 0.028f, {0.11f, 0, 0.1f}, 0.028f, Trim, false, 0.6f},
    {RightHand, {0, 0, 0.12f}, 0.05f, {0, 0, 0.95f}, 0.018f, Metal, false, 1, 0.1f},
};
static constexpr FigurePart hammer[] = {
    {RightHand, {0, 0, -0.25f}, 0.03f, {0, 0, 0.8f}, 0.03f, Wood},
    {RightHand, {0, -0.16f, 0.82f}, 0.14f, {0, 0.16f, 0.82f}, 0.14f, Metal, false, 0.7f},
};
static constexpr FigurePart staff[] = {
    {RightHand, {0, 0, -0.6f}, 0.025f, {0, 0, 0.7f}, 0.03f, Wood},
    ball(RightHand, {0, 0, 0.8f}, 0.09f, Trim, false, 0.5f, 1),
};
static constexpr FigurePart gun[] = {
    {RightHand, {0, 0.05f, 0.02f}, 0.055f, {0, -0.42f, 0.05f}, 0.035f, Metal, false, 0.8f},
};
static constexpr FigurePart blades[] = {
    {RightHand, {0, 0, 0.04f}, 0.035f, {0, -0.05f, 0.5f}, 0.01f, Metal, Twice, 1, 0.1f},
};

std::span<const FigurePart> partsOf(Figure::Weapon weapon)
{
    static constexpr std::span<const FigurePart> weapons[] = {{}, sword, hammer, staff, gun, blades};
    return weapons[weapon];
}
