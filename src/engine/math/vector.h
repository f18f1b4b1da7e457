#pragma once
#include <cmath>
#include <cstdint>

// Left-handed space: +x right, +y up, +z forward; a yaw of +90 degrees turns +z to +x.
// The canvas uses the same axes: +y is up there too.

constexpr float Pi = 3.14159265f;
constexpr float Radians = Pi / 180;

struct Vec2 {
    float x = 0, y = 0;

    friend constexpr bool operator==(Vec2, Vec2) = default;
    friend constexpr Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr Vec2 operator*(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
    friend constexpr Vec2 operator*(Vec2 a, float s) { return {a.x * s, a.y * s}; }
    friend constexpr Vec2 operator/(Vec2 a, float s) { return {a.x / s, a.y / s}; }
    constexpr Vec2 &operator+=(Vec2 b) { return *this = *this + b; }
    constexpr Vec2 &operator-=(Vec2 b) { return *this = *this - b; }
    float length() const { return std::sqrt(x * x + y * y); }
};

struct Vec3 {
    float x = 0, y = 0, z = 0;

    constexpr Vec3() = default;
    constexpr Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    constexpr Vec3(Vec2 v) : x(v.x), y(v.y) {}
    constexpr explicit operator Vec2() const { return {x, y}; }

    friend constexpr bool operator==(Vec3, Vec3) = default;
    friend constexpr Vec3 operator+(Vec3 a, Vec3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend constexpr Vec3 operator-(Vec3 a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend constexpr Vec3 operator*(Vec3 a, Vec3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
    friend constexpr Vec3 operator*(Vec3 a, float s) { return {a.x * s, a.y * s, a.z * s}; }
    friend constexpr Vec3 operator/(Vec3 a, float s) { return {a.x / s, a.y / s, a.z / s}; }
    friend constexpr Vec3 operator-(Vec3 a) { return {-a.x, -a.y, -a.z}; }
    constexpr Vec3 &operator+=(Vec3 b) { return *this = *this + b; }
    constexpr Vec3 &operator-=(Vec3 b) { return *this = *this - b; }
    constexpr Vec3 &operator*=(float s) { return *this = *this * s; }
    constexpr float squared() const { return x * x + y * y + z * z; }
    float length() const { return std::sqrt(squared()); }

    static const Vec3 Right, Up, Forward, One;
};
inline constexpr Vec3 Vec3::Right{1, 0, 0}, Vec3::Up{0, 1, 0}, Vec3::Forward{0, 0, 1}, Vec3::One{1, 1, 1};

constexpr float dot(Vec3 a, Vec3 b)
{
    return a.x * b.x + a.y * b.y + a.z * b.z;
}
constexpr Vec3 cross(Vec3 a, Vec3 b)
{
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
inline float distance(Vec3 a, Vec3 b)
{
    return (a - b).length();
}
// A vector too short to have a direction becomes none.
inline Vec3 normalized(Vec3 v)
{
    const float length = v.length();
    return length > 1e-5f ? v / length : Vec3{};
}
constexpr float clamp(float value, float low, float high)
{
    return value < low ? low : value > high ? high : value;
}
using std::lerp; // <math.h> declares it for all to see
constexpr Vec3 lerp(Vec3 a, Vec3 b, float t)
{
    return a + (b - a) * t;
}

struct Quat {
    float x = 0, y = 0, z = 0, w = 1;

    friend constexpr bool operator==(Quat, Quat) = default;
    // First b's turn, then a's.
    friend constexpr Quat operator*(Quat a, Quat b)
    {
        return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y - a.x * b.z + a.y * b.w + a.z * b.x,
                a.w * b.z + a.x * b.y - a.y * b.x + a.z * b.w, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
    }
    friend constexpr Vec3 operator*(Quat q, Vec3 v)
    {
        const Vec3 axis{q.x, q.y, q.z};
        const Vec3 twice = cross(axis, v) * 2;
        return v + twice * q.w + cross(axis, twice);
    }
    constexpr Quat inverse() const { return {-x, -y, -z, w}; }

    static Quat around(Vec3 axis, float degrees);
    // Degrees about x, y and z, applied in the order z, x, y.
    static Quat euler(Vec3 degrees);
    Vec3 euler() const; // each in 0 to 360
    // Turns +z to `forward`, with +y as near to `up` as that allows; no turn for a zero vector.
    static Quat look(Vec3 forward, Vec3 up = Vec3::Up);
};
float angleBetween(Quat a, Quat b); // degrees
float angleBetween(Vec3 a, Vec3 b); // degrees; 0 when one of them has no length
Quat slerp(Quat a, Quat b, float t);
// Angle and length move apart from each other; t is held in 0 to 1.
Vec3 slerp(Vec3 a, Vec3 b, float t);
// Critically damped: reaches `target` in about `time` without overshooting, `velocity` is kept by the caller.
Vec3 smoothDamp(Vec3 from, Vec3 target, Vec3 &velocity, float time, float delta);

struct Rect {
    float x = 0, y = 0, w = 0, h = 0;

    friend constexpr bool operator==(Rect, Rect) = default;
    constexpr float right() const { return x + w; }
    constexpr float top() const { return y + h; }
    constexpr Vec2 center() const { return {x + w / 2, y + h / 2}; }
    constexpr bool contains(Vec2 p) const { return p.x >= x && p.y >= y && p.x < x + w && p.y < y + h; }
};

struct Color {
    uint8_t r = 255, g = 255, b = 255, a = 255;

    friend constexpr bool operator==(Color, Color) = default;
    constexpr Color withAlpha(float alpha) const
    {
        return {r, g, b, uint8_t(clamp(alpha, 0, 1) * 255 + 0.5f)};
    }
    static constexpr Color hex(uint32_t rgb, uint8_t alpha = 255)
    {
        return {uint8_t(rgb >> 16), uint8_t(rgb >> 8), uint8_t(rgb), alpha};
    }
};

// Where an object stands: in its parent, or in the world.
struct Place {
    Vec3 position;
    Quat rotation;
    Vec3 scale{1, 1, 1};

    friend constexpr bool operator==(const Place &, const Place &) = default;
    friend constexpr Place operator*(const Place &above, const Place &local)
    {
        return {above.position + above.rotation * (above.scale * local.position),
                above.rotation * local.rotation, above.scale * local.scale};
    }
    constexpr Vec3 operator()(Vec3 point) const { return position + rotation * (scale * point); }
    Vec3 inverse(Vec3 point) const; // an axis scaled to 0 gives 0
    Place relativeTo(const Place &above) const;
};
