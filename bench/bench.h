#pragma once

#include <functional>
#include <string>
#include <vector>

// In the .cpp of a workload: static const Workload scene("scene10000", runScene);
struct Workload {
    Workload(const char *name, void (*run)());
};

double milliseconds(const std::function<void()> &work);
double cpuMilliseconds(const std::function<void()> &work); // of all threads together
double median(std::vector<double> values);

// Runs frames of 1/60 s without waiting; the median of 300 after 60 that warm up.
double medianFrame(const std::function<void()> &frame);

void report(const std::string &name, double value, const char *unit);

// Plays a file of steps in the whole game, on a save of its own. One of its words measures.
void playInFreshGame(const char *steps);

// These report the time that passed, and as NAME_cpu what all threads together spent: a busy machine changes
// that one less. What `prepare` does before each frame is not counted.
void reportOnce(const std::string &name, const std::function<void()> &work);
void reportFrames(
    const std::string &name, const std::function<void()> &frame,
    const std::function<void()> &prepare = [] {});

void keepToTwoCores();

// Starts the whole game on the saves of a veteran, and hands over before its first frame.
void playAsVeteran(const std::function<void()> &play);
