#pragma once
#include "engine/math/vector.h"
#include <cstring>

// Arithmetic on four pixels at once, with the vector types that the compiler has for every processor.
typedef float Floats __attribute__((vector_size(16)));
typedef int32_t Ints __attribute__((vector_size(16))); // also what a comparison gives: -1 for yes, 0 for no
typedef uint32_t Pixels __attribute__((vector_size(16)));

typedef uint16_t Shorts __attribute__((vector_size(16))); // eight

inline constexpr Ints Lane{0, 1, 2, 3};

template<class Four, class One> Four load(const One *from)
{
    Four four;
    std::memcpy(&four, from, sizeof four);
    return four;
}
template<class Four, class One> void store(One *to, Four four)
{
    std::memcpy(to, &four, sizeof four);
}
inline bool any(Ints yes)
{
#ifdef __SSE__
    return __builtin_ia32_movmskps(Floats(yes)) != 0;
#else
    return (yes[0] | yes[1] | yes[2] | yes[3]) != 0;
#endif
}
inline Floats toFloats(Ints v)
{
    return __builtin_convertvector(v, Floats);
}
inline Ints toInts(Floats v)
{
    return __builtin_convertvector(v, Ints);
}
inline Floats held(Floats v, float low, float high)
{
    const Floats raised = v > low ? v : Floats{} + low;
    return raised < high ? raised : Floats{} + high;
}
inline Floats root(Floats v) // none below 0
{
    v = v > 0 ? v : Floats{};
#ifdef __SSE__
    return __builtin_ia32_sqrtps(v);
#else
    return Floats{std::sqrt(v[0]), std::sqrt(v[1]), std::sqrt(v[2]), std::sqrt(v[3])};
#endif
}

// Before a function that all its pixels go through: there is a second version of it, with all that it calls,
// for processors that do this arithmetic with fewer instructions. Both give the same results.
#if defined(__x86_64__) && !defined(__clang__) && !defined(__SANITIZE_ADDRESS__)
#define ALSO_FOR_NEWER_PROCESSORS __attribute__((flatten, target_clones("avx2", "default")))
#else
#define ALSO_FOR_NEWER_PROCESSORS
#endif

struct Vec3s {
    Floats x, y, z;

    friend Vec3s operator+(Vec3s a, Vec3s b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend Vec3s operator-(Vec3s a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend Vec3s operator-(Vec3s a, Vec3s b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend Vec3s operator*(Vec3s a, Floats s) { return {a.x * s, a.y * s, a.z * s}; }
    friend Floats dot(Vec3s a, Vec3s b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
    friend Floats dot(Vec3s a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
};
inline Vec3s operator*(Vec3 a, Floats s)
{
    return {a.x * s, a.y * s, a.z * s};
}
inline Vec3s choose(Ints first, Vec3s a, Vec3s b)
{
    return {first ? a.x : b.x, first ? a.y : b.y, first ? a.z : b.z};
}

// Colours as red, green and blue from 0 to 255.
inline Vec3 toRgb(Color color)
{
    return {float(color.r), float(color.g), float(color.b)};
}
inline Vec3s mixed(Vec3s a, Vec3s b, Floats part)
{
    return a + (b - a) * part;
}
inline Vec3s every(Vec3 one)
{
    return {Floats{} + one.x, Floats{} + one.y, Floats{} + one.z};
}
inline Vec3s toRgb(Pixels pixels)
{
    const auto channel = [&](int shift) { return toFloats(Ints(pixels >> shift & 255)); };
    return {channel(16), channel(8), channel(0)};
}
inline Pixels toPixels(Vec3s rgb)
{
    const auto channel = [](Floats v) { return Pixels(toInts(v + 0.5f)); };
    return channel(rgb.x) << 16 | channel(rgb.y) << 8 | channel(rgb.z) | 0xFF000000;
}
