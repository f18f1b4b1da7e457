#pragma once
#include "engine/core/time.h"

// One request at a time. A server that keeps silent does not leave the button dead.
class AwaitedAnswer {
public:
    explicit operator bool() const { return Time::sinceStart < givenUpAt; }
    void begin() { givenUpAt = Time::sinceStart + patience; }
    void end() { givenUpAt = 0; }
    static constexpr double patience = 15; // seconds

private:
    double givenUpAt = 0;
};
