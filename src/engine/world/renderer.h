#pragma once
#include "engine/core/object.h"

// How a surface looks. The picture knows the colour, its alpha and the glow; the rest is there to be set and
// read.
struct Material {
    std::string name, shader;
    Color color;
    float glow = 0; // 1: shines in its colour, whatever the light
    int queue = 2000;
    std::map<std::string, float> values;
    std::vector<std::string> keywords;

    void set(const std::string &value, float to) { values[value] = to; }
    float get(const std::string &value) const;
    void setKeyword(const std::string &keyword, bool on);
    friend bool operator==(const Material &, const Material &) = default;
    FIELDS(name, shader, color, glow, queue)
};

// Something of the world that can be seen.
class Renderer : public Component {
public:
    Material material;
    int sortingOrder = 0;

    const FieldTable &commonFields() const override;
};

// A plain solid, as large as its size in the object's space, standing in its middle.
class Solid final : public Renderer {
public:
    enum Form { Box, Ball, Pillar, Cone };
    Form form = Box;
    Vec3 size = Vec3::One;
    FIELDS(form, size)
};

// A person or a beast, put together from round parts. Its limbs follow the state that the nearest Animator
// plays.
class Figure final : public Renderer {
public:
    enum Kind { Hero, Brute, Beast, Ghost, Machine };
    enum Weapon { Bare, Sword, Hammer, Staff, Bow, Blades };
    Kind kind = Hero;
    Weapon weapon = Sword;
    float height = 1.8f;
    Color skin = Color::hex(0xF2C6A0), hair = Color::hex(0x5A3A28), cloth = Color::hex(0x3D7BD9),
          trim = Color::hex(0xF4D35E), metal = Color::hex(0xD9E2EC);
    FIELDS(kind, weapon, height, skin, hair, cloth, trim, metal)
};
