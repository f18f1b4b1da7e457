#pragma once
#include "engine/core/object.h"

struct Sight;

// How a surface looks. Words in the shader's name choose the pattern of a solid ("plain", "waves", "turf",
// else stones); with "snow" among them the values "_SnowHeight" and "_FrostHeight" cover it, from 0 to 1.
struct Material {
    std::string name, shader;
    Color color;
    float glow = 0;            // 1: shines in its colour, whatever the light
    Vec2 tiling{1, 1}, offset; // of its pattern: how much denser it lies, and how far it has moved
    int queue = 2000;
    std::map<std::string, float> values;
    std::vector<std::string> keywords;

    void set(const std::string &value, float to) { values[value] = to; }
    float get(const std::string &value) const;
    bool isShader(std::string_view word) const { return shader.find(word) != shader.npos; }
    void setKeyword(const std::string &keyword, bool on);
    friend bool operator==(const Material &, const Material &) = default;
    FIELDS(name, shader, color, glow, tiling, offset, queue)
};

// Something of the world that can be seen.
class Renderer : public Component {
public:
    Material material;
    int sortingOrder = 0;
    int lightmapIndex = -1; // where its baked light lies: kept, but not drawn
    Rect lightmapScaleOffset;

    // Adds its shapes to what a camera sees; `toEye` leads from the world into the camera's space.
    virtual void show(Sight &sight, const Place &toEye) const = 0;
    // A new object in the same place that looks as this one does now, and stays so.
    Object &still() const;

    void shown() override;
    void hidden() override;
    const FieldTable &commonFields() const override;

private:
    virtual void keepPose(const Renderer &) {} // of the one that it is a still of
};

// What is below such a component is shown by a window, not by the scene's cameras.
class ModelPlace {
protected:
    ~ModelPlace() = default;
};

// A plain solid, as large as its size in the object's space, standing in its middle.
class Solid final : public Renderer {
public:
    enum Form {
        Box,
        Ball,
        Pillar,
        Spike,
        Roof, // its ridge runs along z
        Pyramid,
        Pane, // a box's side towards -z, and nothing else
        Egg,  // from here on they are smooth, and have no pattern
        Dome,
        Cone,
        Bell
    };
    friend bool parseField(std::string_view text, Form &form);
    friend void formatField(Form form, std::string &out);
    Form form = Box;
    Vec3 size = Vec3::One;
    float top = 0; // how wide a pyramid, cone or bell is there, in parts of its foot
    // A piece of something larger: it rises from its object, and its shadow falls where the parent stands.
    bool isPiece = false;
    bool hasShadow = true;
    void show(Sight &sight, const Place &toEye) const override;
    const FieldTable &fields() const override;
};

// The light that lies over a scene. Without one it is a calm day.
class Daylight final : public Component {
public:
    Vec3 sunFrom{-0.45f, 0.8f, -0.35f};
    Color sun = Color::hex(0xFFF3DC), shade = Color::hex(0x7C8FBE);
    Color zenith = Color::hex(0x3D74B8), horizon = Color::hex(0xC4DCEC);
    float fog = 110; // at this distance most is hidden

    void shown() override;
    void hidden() override;
    FIELDS(sunFrom, sun, shade, zenith, horizon, fog)
};
