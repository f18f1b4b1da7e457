#pragma once
#include "engine/math/vector.h"
#include <memory>
#include <string>
#include <string_view>

class Picture;
struct Portrait;

// A picture by name: one from sprites/NAME.png, the portrait of a figure, or one that is drawn by its name.
// The same name is always the same sprite, so they compare like numbers.
class Sprite {
public:
    Sprite() = default; // none
    Sprite(std::string_view name);
    Sprite(const char *name) : Sprite(std::string_view(name)) {}
    Sprite(const std::string &name) : Sprite(std::string_view(name)) {}

    explicit operator bool() const { return entry; }
    friend bool operator==(Sprite, Sprite) = default;
    const std::string &name() const;
    bool exists() const;              // its name means something that can be drawn
    Vec2 size() const;                // its native one
    const Picture *picture() const;   // none: it is drawn by its name
    const Portrait *portrait() const; // none: it shows no figure

private:
    struct Entry;
    const Entry *entry = nullptr;
};

bool parseField(std::string_view text, Sprite &value);
void formatField(Sprite value, std::string &out);
