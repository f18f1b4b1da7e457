#pragma once
#include "sdk/bridge/java_class.h"
#include <type_traits>

// A static Java method as an operation of the game, so that a platform's calls are a table:
//
//     static constexpr JavaCall<bool()> isInstallFB{rvsdk, "isInstallFB", true};
//
// Inside the editor, where there is no Java, the third value is the answer. Without the class, and when a
// call fails, the answer is empty.
template<class Signature> class JavaCall;

bool isInEditor();
void logFailedCall(const char *method, const JavaError &error);

// False, and a line in the log, when the call fails.
bool isSent(const JavaClass &java, const char *method, const JavaArguments &arguments);
// For a method whose answer comes later, to this ResultReceiver. When the call fails, that hears an empty
// answer, so that nobody waits for ever.
void askJava(const JavaClass &java, const char *method, const std::string &receiver,
             const JavaArguments &arguments);

template<class Result, class... Arguments> class JavaCall<Result(Arguments...)> {
    static constexpr bool isText = std::is_same_v<Result, std::string>;
    using Constant =
        std::conditional_t<isText, std::string_view, std::conditional_t<std::is_void_v<Result>, int, Result>>;

public:
    constexpr JavaCall(const JavaClass &java, const char *method, Constant inEditor = {})
        : java(java), method(method), inEditor(inEditor)
    {
    }

    Result operator()(const Arguments &...arguments) const
    {
        if (!java)
            return static_cast<Result>(isInEditor() ? inEditor : Constant());
        try {
            return java.call<Result>(method, arguments...);
        } catch (const JavaError &error) {
            logFailedCall(method, error);
            return static_cast<Result>(Constant());
        }
    }

private:
    const JavaClass &java;
    const char *method;
    Constant inEditor;
};
