#pragma once
#include "engine/ui/widget.h"
#include "engine/world/renderer.h"

class Picture;

// Shows the figures below it within its rectangle, standing on its lower edge: a hero in a window. Who turns
// by 180 degrees looks at the player.
class ModelView final : public Widget, public ModelPlace {
public:
    float height = 2.3f; // of what fits in, in the models' own space

    void paint(Painter &painter) const override;
    void frame() override { changed(); } // its figures move
    FIELDS(height)

private:
    mutable std::shared_ptr<Picture> picture;
};
