// Effects that depend on where the hero stands whom the player controls. Without one they stay as they are.
#pragma once
#include "engine/core/object.h"

// Has another place and angle when the hero looks back.
class ParticleMirror final : public Component {
public:
    Vec3 origanlPt, origanlAngle, leftPt, leftAngle; // local

    void shown() override;
    FIELDS(origanlPt, origanlAngle, leftPt, leftAngle)
};

// Is turned inside out when the hero looks back.
class ParticleScaling final : public Component {
public:
    void shown() override;
};

// Leads from the hero to its object, both at the height of a chest.
class Line final : public Component {
public:
    float distance = 1; // over which its texture is laid once

    void frame() override;
    std::string_view needs() const override { return "LineRenderer"; }
    FIELDS(distance)
};
