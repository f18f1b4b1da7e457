#pragma once
#include "engine/ui/widget.h"

struct Scenery;

// Where in the game a window stands. The place gives all below it an accent colour, and a backdrop its
// picture.
class Ambience final : public Component {
public:
    const Scenery *place = nullptr; // none: the harbour
    bool isPart = false;            // of a window that has others like it

    static const Scenery &around(const Object &object);
    FIELDS(place, isPart)
};

bool parseField(std::string_view text, const Scenery *&value);
void formatField(const Scenery *value, std::string &out);

// Covers its rectangle with the picture of the place.
class Backdrop final : public Widget {
public:
    void paint(Painter &painter) const override;
    bool blocksPointer() const override { return true; }
};
