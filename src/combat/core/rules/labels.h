// Numbers, tags, icons and bars belong to the canvas and stand over a head in the world.
#pragma once
#include "engine/core/object.h"

class Text;

namespace combat {
// False, and the label stays where it is, while no main camera is on.
bool placeOverHead(Object &label, const Object &head);
// Brings a label from the pool onto the canvas, in its own size, and places it.
void hangOverHead(Object &label, const Object &head);
} // namespace combat

// A floating number or tag. How long it stays and how it fades is up to its template.
class DamageNum final : public Component {
public:
    Ref<Text> NumText; // tags have none
    Ref<Object> headtarget;

    void Init(Object &target, int num);
    void shown() override;
    void hidden() override;
    void frame() override;
    FIELDS(NumText)

private:
    void keepClear();
    void follow();
    void stayOverHead();
    struct Words {
        Vec3 place; // where they have risen to
        Vec2 size;
    };
    Words words() const;

    Vec3 aside;
};
