#include "engine/core/draws.h"
#include <algorithm>
#include <deque>
#include <optional>

static std::deque<float> scripted;
static uint64_t state = 0x9e3779b97f4a7c15;

static uint64_t next()
{
    uint64_t mixed = state += 0x9e3779b97f4a7c15;
    mixed = (mixed ^ (mixed >> 30)) * 0xbf58476d1ce4e5b9;
    mixed = (mixed ^ (mixed >> 27)) * 0x94d049bb133111eb;
    return mixed ^ (mixed >> 31);
}

static std::optional<float> fromScript()
{
    if (scripted.empty())
        return {};
    const float value = scripted.front();
    scripted.pop_front();
    return value;
}

int Draws::upTo(int low, int high)
{
    if (high <= low)
        return low;
    if (const auto value = fromScript())
        return int(std::clamp(double(*value), double(low), double(high)));
    const uint64_t count = uint64_t(int64_t(high) - low) + 1;
    return int(low + int64_t((next() >> 32) * count >> 32));
}

int Draws::below(int low, int end)
{
    return upTo(low, std::max(low, end - 1));
}

float Draws::between(float a, float b)
{
    const auto [low, high] = std::minmax(a, b);
    if (const auto value = fromScript())
        return std::clamp(*value, low, high);
    const double part = double(next() >> 40) / double((1 << 24) - 1);
    return std::clamp(float(low + (double(high) - low) * part), low, high);
}

void Draws::seed(uint64_t seed)
{
    state = seed;
    scripted.clear();
}

void Draws::script(std::vector<float> next)
{
    scripted.insert(scripted.end(), next.begin(), next.end());
}
