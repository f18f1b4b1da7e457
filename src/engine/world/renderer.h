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
    enum Form { Box, Ball, Pillar, Spike };
    friend bool parseField(std::string_view text, Form &form);
    friend void formatField(Form form, std::string &out);
    Form form = Box;
    Vec3 size = Vec3::One;
    void show(Sight &sight, const Place &toEye) const override;
    FIELDS(form, size)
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
