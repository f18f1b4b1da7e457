#pragma once
#include "sdk/bridge/java_class.h"
#include "stand_in/publisher/servers.h"

namespace stand_in {

// Who gets the answer of a method, if it is not returned at once.
enum class AnswerTo {
    Caller,   // returned
    Facade,   // the operation of the domestic facade that the last argument names
    Link,     // the same of the overseas SDK's object
    Callback, // "onGotCDKey" and the like, of the overseas SDK's other object
    First,    // the receiver that the first argument names
    Last,     // the one that the last argument names
    Target,   // the object and the operation that the last two name
    Buyer,    // a purchase: its pay receiver is the last argument
    Store,    // another request to the store, with a pay receiver too
    Opener,   // nobody, but the store is open from now on
    Viewer,   // an ad: the object that hears of ads
    Quit,     // nobody: the game ends
};

// A method of the SDK: what it answers, always the same or made by the servers.
struct AndroidMethod {
    const char *name; // a "*" at the end stands for any ending
    AnswerTo to;
    JavaValue answer;
    std::string (Servers::*made)(const JavaArguments &);
    const char *page = nullptr; // the DevicePage that it opens

    AndroidMethod(const char *name, AnswerTo to = AnswerTo::Caller, JavaValue answer = {},
                  std::string (Servers::*made)(const JavaArguments &) = nullptr)
        : name(name), to(to), answer(std::move(answer)), made(made)
    {
    }
};

struct AndroidClass {
    const char *name;
    std::vector<AndroidMethod> methods;

    const AndroidMethod *find(std::string_view method) const;
};

const std::vector<AndroidClass> &androidClasses();
const AndroidClass *findAndroidClass(std::string_view name);

} // namespace stand_in
