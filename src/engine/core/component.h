#pragma once
#include "engine/core/fields.h"
#include "engine/core/operations.h"
#include "engine/core/routine.h"
#include <memory>

class Object;
struct ClassInfo;

// A part of an object with a life of its own. It is shown while its object is active, with all above it, and
// it is enabled itself. Showing and hiding run their hooks inside the call that causes them.
class Component : public Referable {
public:
    virtual ~Component() = default;

    virtual void created() {}    // once, when its object is active for the first time
    virtual void shown() {}      // each time it comes to be shown
    virtual void firstFrame() {} // once, before its first frame
    virtual void frame() {}      // each frame while shown
    virtual void lateFrame() {}  // after everything else of the frame has moved
    virtual void hidden() {}
    virtual void destroyed() {}  // only after created()
    virtual void reparented() {} // it came below another parent, alone or with its object, active or not
    virtual void appPaused(bool) {}
    virtual void appQuit() {}

    // Written by FIELDS and OPERATIONS. The common ones are those of a base class that many derive from.
    virtual const FieldTable &fields() const;
    virtual const FieldTable &commonFields() const;
    virtual std::span<const Operation> operations() const { return {}; }
    virtual std::span<const Operation> commonOperations() const { return {}; }

    // Its template has to give every widget that it lists, and its buttons may only call what exists.
    virtual bool wantsWholeTemplate() const { return false; }
    virtual std::string_view needs() const { return {}; } // the class that has to stand beside it

    // A class with a smaller number has its hooks earlier in a frame, and when a scene is opened.
    static constexpr int order = 0;

    Object &object() const { return *owner; }
    const std::string &name() const; // the object's
    std::string_view className() const;
    bool enabled() const { return on; }
    void setEnabled(bool enabled);
    bool isShown() const { return showing; }
    template<class T> Maybe<T> get() const;            // of the same object
    template<class T> T *as();                         // this one, when it is a T
    virtual class Widget *widget() { return nullptr; } // the same for what the canvas asks all the time
    void destroyNow();

    // Calls an operation by name; false, with a line in the log, when there is none or the argument does not
    // fit.
    bool call(std::string_view operation, const Argument &argument = {});
    const Operation *findOperation(std::string_view name) const;

    // Runs up to its first wait at once. Ends with its object's being hidden.
    RunningRoutine start(Routine routine);
    void stopRoutines();

    // Timers in game time that call an operation; they run on while the object is hidden.
    void invoke(std::string_view operation, float after) { invokeEvery(operation, after, 0); }
    void invokeEvery(std::string_view operation, float first, float period);
    void cancelInvoke(std::string_view operation = {}); // all, when none is named

private:
    friend class Object;
    friend struct Stepping;
    friend struct StepList;
    friend struct Scene;
    void settle(); // brings created and shown in line with the object
    void show(bool now);
    void end();

    Object *owner = nullptr;
    const ClassInfo *info = nullptr;
    uint32_t framePlace = 0, latePlace = 0; // in the lists of those that are called each frame
    bool on = true, wasCreated = false, showing = false, hadFirstFrame = false;
    bool hasRoutines = false, ended = false;
};

// What the engine knows of a class of components.
struct ClassInfo {
    std::string_view name;
    std::unique_ptr<Component> (*make)(); // none for an abstract class
    bool (*is)(const Component &);
    int order;
    bool hasFirstFrame, hasFrame, hasLateFrame;
    mutable struct StepList *frameList = nullptr, *lateList = nullptr; // of those with the same order

    static const ClassInfo *find(std::string_view name); // among those that COMPONENT made known
    static void add(const ClassInfo &info) { add(info, info.name); }
    static void add(const ClassInfo &info, std::string_view name); // when templates call it otherwise
};

template<class T> const ClassInfo &classInfo()
{
    static const ClassInfo info{
        typeName<T>(),
        []() -> std::unique_ptr<Component> (*)() {
            if constexpr (std::is_abstract_v<T> || !std::is_default_constructible_v<T>)
                return nullptr;
            else
                return [] { return std::unique_ptr<Component>(new T); };
        }(),
        [](const Component &component) { return dynamic_cast<const T *>(&component) != nullptr; },
        T::order,
        !std::is_same_v<decltype(&T::firstFrame), void (Component::*)()>,
        !std::is_same_v<decltype(&T::frame), void (Component::*)()>,
        !std::is_same_v<decltype(&T::lateFrame), void (Component::*)()>,
    };
    return info;
}

// In the .cpp of a component: makes it known by name to templates and to references from them.
#define COMPONENT(Class) static const bool known##Class = (ClassInfo::add(classInfo<Class>()), true);
