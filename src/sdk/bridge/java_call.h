#pragma once
#include "engine/core/log.h"
#include "sdk/bridge/java_class.h"

// A static Java method as an operation of the game, so that a platform's calls are a table:
//
//     static constexpr JavaCall<bool()> isInstallFB{rvsdk, "isInstallFB"};
//
// A call that fails is logged and answers like a missing class: with nothing.
template <class Signature>
class JavaCall;

template <class Result, class... Arguments>
class JavaCall<Result(Arguments...)>
{
public:
    constexpr JavaCall(const JavaClass &java, const char *method) : java(java), method(method) {}

    Result operator()(const Arguments &...arguments) const
    {
        try {
            return java.call<Result>(method, arguments...);
        } catch (const JavaError &error) {
            Log::error(std::string(method) + ": " + error.what());
            return Result();
        }
    }

private:
    const JavaClass &java;
    const char *method;
};
