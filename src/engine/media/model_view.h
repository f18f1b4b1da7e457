#pragma once
#include "engine/ui/widget.h"
#include "engine/world/renderer.h"

class ModelPicture;

// Shows the figures below it within its rectangle, standing on its lower edge: a hero in a window. Who turns
// by 180 degrees looks at the player.
class ModelView final : public Widget, public ModelPlace {
public:
    float height = 2.3f;       // of what fits in, in the models' own space
    bool isLeftHanded = false; // who stands in it

    void paint(Painter &painter) const override;
    float preferredHeight(float) const override { return hasFigures() ? 240 : -1; }
    void frame() override;
    FIELDS(height, isLeftHanded)

    bool hasFigures() const { return object().getBelow<Renderer>() != nullptr; }

private:
    void handOver() const;
    bool isDue() const;

    mutable std::shared_ptr<ModelPicture> model;
    mutable int painted = -2;     // the frame in which it was
    mutable Vec2 paintedFor;      // so many pixels
    mutable Ref<Renderer> sitter; // whom it shows
    mutable Quat turn;            // and how he was turned
};

// Around models who stand close together. What they hold points away from their neighbours' faces: the last
// of the row has it in his left hand.
class Troupe final : public Component {
public:
    bool endsWith(const ModelView &view) const;
};
