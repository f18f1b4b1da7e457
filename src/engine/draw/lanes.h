/*
 * Gives drawing code one set of names for arithmetic on Lanes pixels at a time. The first half
 * picks one of three sets of basic operations by the processor features that the compiler
 * announces; the second half builds numbers, vectors, colours and blending on top of them, written
 * once. changeRow and fillRow walk along a row, call back for each group with its position, and at
 * the end store only the lanes that still belong to the row.
 */
#pragma once
#include "engine/math/vector.h"
#include <array>
#include <cstring>

// Arithmetic on a group of neighbouring pixels at once: as many as the processor can.
#ifdef __AVX512BW__
#include <immintrin.h>
inline constexpr int Lanes = 16;
#elif defined(__AVX2__)
#include <immintrin.h>
inline constexpr int Lanes = 8;
#else
inline constexpr int Lanes = 4;
#endif

// A cast between these types, such as Ints(v), only reads the same bits in another way; toFloats
// and toInts convert the numbers.
typedef float Floats __attribute__((vector_size(Lanes * 4)));
typedef int32_t Ints __attribute__((vector_size(Lanes * 4))); // also what a comparison gives: -1 for yes
typedef uint32_t Pixels __attribute__((vector_size(Lanes * 4)));
typedef uint16_t Shorts __attribute__((vector_size(Lanes * 4))); // twice as many

template<class Group, class One> Group load(const One *from)
{
    Group group;
    // memcpy asks for no alignment, so a group may begin at any pixel. It reads the whole group,
    // so the short end of a row needs loadFirst.
    std::memcpy(&group, from, sizeof group);
    return group;
}
template<class Group, class One> void store(One *to, Group group)
{
    std::memcpy(to, &group, sizeof group);
}

// --- What each kind of processor does in its own way

#ifdef __AVX512BW__
inline constexpr Ints Lane{0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15};
inline constexpr __mmask16 AllLanes = 0xFFFF; // g++ 12 finds fault with the forms that have no mask

// Lanes 0 and 2 give 5. Most forms take the top bit of a lane, but the plain one takes bit i of
// lane i, so `yes` must be all ones or all zeros in each lane, as a comparison makes it.
inline uint32_t bits(Ints yes) // one for each lane
{
    return _mm512_movepi32_mask(__m512i(yes));
}
// If either is not a number, the result is b, in the other branches too. So root() makes 0 of such
// a lane, and held() its lower end.
inline Floats larger(Floats a, Floats b)
{
    return _mm512_maskz_max_ps(AllLanes, a, b);
}
inline Floats smaller(Floats a, Floats b)
{
    return _mm512_maskz_min_ps(AllLanes, a, b);
}
inline Floats root(Floats v)
{
    return _mm512_maskz_sqrt_ps(AllLanes, larger(v, Floats{}));
} // none below 0
// Right to one part in 2700 or better, and much sooner there than 1 / root(v).
inline Floats inverseRoot(Floats v)
{
    return _mm512_maskz_rsqrt14_ps(AllLanes, v);
}
inline Floats fused(Floats a, Floats b, Floats c) // a * b + c
{
    return _mm512_maskz_fmadd_ps(AllLanes, a, b, c);
}
inline Pixels loadFirst(const uint32_t *from, int count)
{
    // A count of 3 makes the mask 0b111. The other lanes become 0 and their memory is not touched,
    // so a row may end right there.
    return Pixels(_mm512_maskz_loadu_epi32(__mmask16((1 << count) - 1), from));
}
inline Ints loadFirst(const uint8_t *from, int count)
{
    return Ints(
        _mm512_maskz_cvtepu8_epi32(AllLanes, _mm_maskz_loadu_epi8(__mmask16((1 << count) - 1), from)));
}
inline void storeFirst(uint32_t *to, int count, Pixels group)
{
    _mm512_mask_storeu_epi32(to, __mmask16((1 << count) - 1), __m512i(group));
}
inline Pixels average(Pixels a, Pixels b) // of each channel, rounded up
{
    return Pixels(_mm512_maskz_avg_epu8(~__mmask64(), __m512i(a), __m512i(b)));
}
inline Pixels pick(Pixels group, Ints lanes)
{
    return Pixels(_mm512_maskz_permutexvar_epi32(AllLanes, __m512i(lanes), __m512i(group)));
}
inline Pixels pick(Pixels first, Pixels second, Ints lanes) // of both together
{
    return Pixels(_mm512_maskz_permutex2var_epi32(AllLanes, __m512i(first), __m512i(lanes), __m512i(second)));
}
// The four bytes that begin at each of these elements.
template<class One> Pixels gather(const One *from, Ints at)
{
    // Four bytes are read whatever One is, so a table of bytes needs three more readable ones
    // behind the last element that is asked for.
    return Pixels(_mm512_mask_i32gather_epi32(__m512i{}, AllLanes, __m512i(at), from, sizeof(One)));
}
#elif defined(__AVX2__)
inline constexpr Ints Lane{0, 1, 2, 3, 4, 5, 6, 7};

inline uint32_t bits(Ints yes)
{
    return uint32_t(_mm256_movemask_ps(Floats(yes)));
}
inline Floats larger(Floats a, Floats b)
{
    return _mm256_max_ps(a, b);
}
inline Floats smaller(Floats a, Floats b)
{
    return _mm256_min_ps(a, b);
}
inline Floats root(Floats v)
{
    return _mm256_sqrt_ps(larger(v, Floats{}));
}
inline Floats inverseRoot(Floats v)
{
    return _mm256_rsqrt_ps(v);
}
inline Floats fused(Floats a, Floats b, Floats c)
{
#ifdef __FMA__
    return _mm256_fmadd_ps(a, b, c);
#else
    return a * b + c;
#endif
}
inline Pixels loadFirst(const uint32_t *from, int count)
{
    return Pixels(_mm256_maskload_epi32(reinterpret_cast<const int *>(from), __m256i(Lane < count)));
}
inline Ints loadFirst(const uint8_t *from, int count)
{
    // A full group comes in one load, and the loop then runs 0 times. A shorter one is put
    // together byte by byte, so nothing behind it is read: a, b, c become a | b << 8 | c << 16.
    uint64_t bytes = count == Lanes ? load<uint64_t>(from) : 0;
    for (int i = 0; i < count % Lanes; ++i)
        bytes |= uint64_t(from[i]) << 8 * i;
    return Ints(_mm256_cvtepu8_epi32(_mm_cvtsi64_si128(int64_t(bytes))));
}
inline void storeFirst(uint32_t *to, int count, Pixels group)
{
    _mm256_maskstore_epi32(reinterpret_cast<int *>(to), __m256i(Lane < count), __m256i(group));
}
inline Pixels average(Pixels a, Pixels b)
{
    return Pixels(_mm256_avg_epu8(__m256i(a), __m256i(b)));
}
inline Pixels pick(Pixels group, Ints lanes)
{
    return Pixels(_mm256_permutevar8x32_epi32(__m256i(group), __m256i(lanes)));
}
inline Pixels pick(Pixels first, Pixels second, Ints lanes)
{
    return lanes < Lanes ? pick(first, lanes) : pick(second, lanes);
}
template<class One> Pixels gather(const One *from, Ints at)
{
    // Quicker than the instruction that is meant for it.
    const auto one = [&](int lane) { return _mm256_set1_epi32(load<int>(from + at[lane])); };
    // Each loaded value fills a whole group, and a set bit takes the lane from the second one.
    // 0xAA makes 0 1 0 1 ..., 0xCC joins that with 2 3 to 0 1 2 3 0 1 2 3, and 0xF0 takes the
    // upper half from 4 5 6 7.
    const auto two = [&](int lane) { return _mm256_blend_epi32(one(lane), one(lane + 1), 0xAA); };
    const auto four = [&](int lane) { return _mm256_blend_epi32(two(lane), two(lane + 2), 0xCC); };
    return Pixels(_mm256_blend_epi32(four(0), four(4), 0xF0));
}
#else
inline constexpr Ints Lane{0, 1, 2, 3};

inline Floats larger(Floats a, Floats b)
{
    return a > b ? a : b;
}
inline Floats smaller(Floats a, Floats b)
{
    return a < b ? a : b;
}
inline Floats fused(Floats a, Floats b, Floats c)
{
    return a * b + c;
}
#ifdef __SSE__
inline uint32_t bits(Ints yes)
{
    return uint32_t(__builtin_ia32_movmskps(Floats(yes)));
}
inline Floats root(Floats v)
{
    return __builtin_ia32_sqrtps(larger(v, Floats{}));
}
inline Floats inverseRoot(Floats v)
{
    return __builtin_ia32_rsqrtps(v);
}
#else
inline uint32_t bits(Ints yes)
{
    return uint32_t((yes[0] & 1) | (yes[1] & 2) | (yes[2] & 4) | (yes[3] & 8));
}
inline Floats root(Floats v)
{
    v = larger(v, Floats{});
    return Floats{std::sqrt(v[0]), std::sqrt(v[1]), std::sqrt(v[2]), std::sqrt(v[3])};
}
inline Floats inverseRoot(Floats v)
{
    return 1 / root(v);
}
#endif
inline Pixels loadFirst(const uint32_t *from, int count)
{
    Pixels group{};
    std::memcpy(&group, from, size_t(count) * sizeof *from);
    return group;
}
inline Ints loadFirst(const uint8_t *from, int count)
{
    // from[0] is read without a test, so count must be at least 1 here.
    return Ints{from[0], count > 1 ? from[1] : 0, count > 2 ? from[2] : 0, count > 3 ? from[3] : 0};
}
inline void storeFirst(uint32_t *to, int count, Pixels group)
{
    std::memcpy(to, &group, size_t(count) * sizeof *to);
}
inline Pixels average(Pixels a, Pixels b)
{
    // a + b is 2 * (a | b) - (a ^ b), so half of it can be had without a carry: 5 and 8 give 13 -
    // 6 = 7. The mask drops the bit that the shift brings down from the channel above.
    return (a | b) - ((a ^ b) >> 1 & 0x7F7F7F7F);
}
inline Pixels pick(Pixels group, Ints lanes)
{
    return Pixels{group[lanes[0]], group[lanes[1]], group[lanes[2]], group[lanes[3]]};
}
inline Pixels pick(Pixels first, Pixels second, Ints lanes)
{
    return lanes < Lanes ? pick(first, lanes & 3) : pick(second, lanes & 3);
}
template<class One> Pixels gather(const One *from, Ints at)
{
    const auto one = [&](int lane) { return load<uint32_t>(from + at[lane]); };
    return Pixels{one(0), one(1), one(2), one(3)};
}
#endif

inline bool any(Ints yes)
{
    return bits(yes) != 0;
}
// Some of the bytes from here on, twice as many as there are lanes.
inline Ints pick(const uint8_t *from, Ints lanes)
{
    // Reads 2 * Lanes bytes whatever the lanes ask for, so that many must be there.
    const auto group = [&](int first) { return Pixels(loadFirst(from + first, Lanes)); };
    return Ints(pick(group(0), group(Lanes), lanes));
}

// --- Numbers

inline Floats toFloats(Ints v)
{
    return __builtin_convertvector(v, Floats);
}
inline Ints toInts(Floats v)
{
    return __builtin_convertvector(v, Ints);
}
inline Floats every(float one)
{
    // Subtracting 0 spreads the number over all lanes and keeps even -0, which adding 0 would turn
    // into 0.
    return one - Floats{};
}
inline Floats held(Floats v, float low, float high)
{
    return smaller(larger(v, every(low)), every(high));
}
inline Floats absolute(Floats v)
{
    return Floats(Ints(v) & 0x7FFFFFFF);
}
inline Floats eased(Floats part)
{
    // Meant for 0 to 1, with a gentle start and end: 0.25 gives 0.15625. Beyond 1 it turns back,
    // and 1.5 gives 0.
    return part * part * (3 - 2 * part);
}

struct Vec3s {
    Floats x, y, z;

    friend Vec3s operator+(Vec3s a, Vec3s b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend Vec3s operator-(Vec3s a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend Vec3s operator-(Vec3s a, Vec3s b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend Vec3s operator*(Vec3s a, Floats s) { return {a.x * s, a.y * s, a.z * s}; }
    friend Floats dot(Vec3s a, Vec3s b) { return fused(a.x, b.x, fused(a.y, b.y, a.z * b.z)); }
    friend Floats dot(Vec3s a, Vec3 b) { return fused(a.x, every(b.x), fused(a.y, every(b.y), a.z * b.z)); }
};
inline Vec3s follow(Vec3s from, Vec3s way, Floats length)
{
    return {fused(way.x, length, from.x), fused(way.y, length, from.y), fused(way.z, length, from.z)};
}
inline Vec3s operator*(Vec3 a, Floats s)
{
    return {a.x * s, a.y * s, a.z * s};
}
inline Vec3s choose(Ints first, Vec3s a, Vec3s b)
{
    return {first ? a.x : b.x, first ? a.y : b.y, first ? a.z : b.z};
}

// --- Colours as red, green and blue from 0 to 255

inline Vec3 toRgb(Color color)
{
    return {float(color.r), float(color.g), float(color.b)};
}
inline Vec3s mixed(Vec3s a, Vec3s b, Floats part)
{
    return follow(a, b - a, part);
}
inline Vec3s every(Vec3 one)
{
    return {every(one.x), every(one.y), every(one.z)};
}
inline Vec3s toRgb(Pixels pixels)
{
    const auto channel = [&](int shift) { return toFloats(Ints(pixels >> shift & 255)); };
    return {channel(16), channel(8), channel(0)};
}
inline Pixels toPixels(Vec3s rgb)
{
    // Adding 0.5 before the cut rounds to the nearest. Nothing is held in range: a green of 256
    // would set the lowest bit of red.
    const auto channel = [](Floats v) { return Pixels(toInts(v + 0.5f)); };
    return channel(rgb.x) << 16 | channel(rgb.y) << 8 | channel(rgb.z) | 0xFF000000;
}

// --- Pixels, as in pixels.h

// A number up to 256 for both channels that are worked on together.
inline Shorts twice(Ints part)
{
    return Shorts(part | part << 16);
}

inline Pixels scaled(Pixels pixels, Ints part)
{
    // Blue and red are worked on apart from green and alpha, so each channel has 16 bits of room:
    // 255 * 256 = 65280 still fits. A part of 256 changes nothing.
    const Shorts by = twice(part), all = Shorts(pixels);
    return Pixels((all & 255) * by >> 8 | ((all >> 8) * by & 0xFF00));
}
inline Pixels over(Pixels below, Pixels pixels)
{
    const Ints alpha = Ints(pixels >> 24);
    // The colours must be multiplied by their alpha already, else a channel can run over into the
    // next. alpha >> 7 adds 1 from 128 on, so an alpha of 255 keeps nothing of what is below, and
    // 0 keeps all 256 parts.
    return pixels + scaled(below, 256 - alpha - (alpha >> 7));
}
inline Pixels mix(Pixels a, Pixels b, Ints part, Ints rounding = Ints{} + 128)
{
    // rounding may go up to 255, as 255 * 256 + 255 = 65535 just fits in 16 bits. For 10 and 11
    // mixed at 128 the sum is 2688: a rounding of 120 gives 10 and 136 gives 11, so uneven
    // roundings can spread an in-between shade over neighbouring pixels.
    const Shorts share = twice(part), rest = 256 - share, up = twice(rounding);
    const Shorts first = Shorts(a), second = Shorts(b);
    return Pixels(((first & 255) * rest + (second & 255) * share + up) >> 8 |
                  (((first >> 8) * rest + (second >> 8) * share + up) & 0xFF00));
}

// Replaces the pixels of a row from `from` up to `to` by `change(x, pixels)`, and touches no others.
template<class Change> void changeRow(uint32_t *row, int from, int to, Change change)
{
    int x = from;
    for (; x + Lanes <= to; x += Lanes)
        store(row + x, change(x, load<Pixels>(row + x)));
    // With 8 lanes, 3 to 14 is one group from 3 and then 3 pixels from 11. `change` still works on
    // all lanes there, with 0 for the pixels past the end, so it must bear those positions.
    if (x < to)
        storeFirst(row + x, to - x, change(x, loadFirst(row + x, to - x)));
}

// The same with `pixels(x)`, whatever was there: a large picture lies in no cache, and is slow to read.
template<class Fill> void fillRow(uint32_t *row, int from, int to, Fill pixels)
{
    int x = from;
    for (; x + Lanes <= to; x += Lanes)
        store(row + x, pixels(x));
    if (x < to)
        storeFirst(row + x, to - x, pixels(x));
}

// An even pattern of the numbers from 8 to 248, for the pixels from x on.
inline Ints thresholds(int x, int y)
{
    // Each row of the square is repeated to Lanes + 4 numbers, so a whole group can be loaded from
    // any of the four starts. Lanes is a multiple of 4, so the pattern goes on unbroken from group
    // to group.
    static constexpr auto rows = [] {
        constexpr int32_t square[4][4] = {
            {8, 136, 40, 168}, {200, 72, 232, 104}, {56, 184, 24, 152}, {248, 120, 216, 88}};
        std::array<int32_t[Lanes + 4], 4> repeated{};
        for (size_t row = 0; row < 4; ++row)
            for (int i = 0; i < Lanes + 4; ++i)
                repeated[row][i] = square[row][i % 4];
        return repeated;
    }();
    // For x = 6 and y = 1 this begins at the third number of the second row: 232, 104, 200, 72.
    return load<Ints>(rows[y & 3] + (x & 3));
}
