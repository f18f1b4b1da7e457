#pragma once

#include <cstdint>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

// The app's current screen, which some calls want to hold on to.
struct JavaActivity {};

// An object of the game that the Android side may call, and gets a text back at once.
class JavaProxy {
public:
    virtual ~JavaProxy() = default;
    virtual std::string call(std::string_view method) = 0;
};

// What crosses the bridge, either way; empty for methods without a result.
using JavaValue = std::variant<std::monostate, bool, int, std::int64_t, float, double, std::string,
                               std::vector<std::string>, JavaActivity, std::shared_ptr<JavaProxy>>;

using JavaArguments = std::vector<JavaValue>;

// What is not there (no class, no answer) reads as empty, as zero or as false.
template<class Result> Result valueIn(const JavaValue &answer)
{
    const Result *found = std::get_if<Result>(&answer);
    return found ? *found : Result();
}

struct JavaError : std::runtime_error {
    using runtime_error::runtime_error;
};

// Whoever stands on the other side of the bridge.
class JavaSide {
public:
    virtual ~JavaSide() = default;
    virtual bool hasClass(const std::string &name) const = 0;
    // May throw a JavaError.
    virtual JavaValue call(const std::string &className, const std::string &method,
                           JavaArguments arguments) = 0;
};

// A Java class, reached by its name. Without the class (no Android behind the game, or none
// with this SDK) it reads as false, and its calls do nothing and give an empty result.
class JavaClass {
public:
    JavaClass() = default;
    explicit JavaClass(std::string name);

    // The other side, or none; it has to outlive its calls.
    static void connect(JavaSide *side);

    explicit operator bool() const { return !name.empty(); }

    // Results are void, bool, int, std::int64_t, double and std::string.
    template<class Result = void, class... Arguments>
    Result call(const std::string &method, const Arguments &...arguments) const
    {
        JavaValue answer = send(method, {valueOf(arguments)...});
        if constexpr (!std::is_void_v<Result>)
            return valueIn<Result>(answer);
    }
    JavaValue send(const std::string &method, JavaArguments arguments) const;

private:
    template<class Argument> static JavaValue valueOf(const Argument &argument)
    {
        if constexpr (std::is_convertible_v<Argument, std::string_view>)
            return std::string(argument);
        else
            return argument;
    }

    std::string name;
};
