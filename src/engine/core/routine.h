#pragma once
#include <coroutine>
#include <functional>
#include <memory>
#include <utility>

class Component;

// What happens over time, written in the order in which it happens:
//
//     Routine BattleHud::countDown()
//     {
//         for (int left = 3; left > 0; --left) {
//             countText->set(left);
//             co_await seconds(1);
//         }
//     }
//
// A component starts it: start(countDown()). Every wait takes at least until the next frame. Lambdas that are
// routines must take what they need as arguments: their captures are gone after the first wait.
// g++ 12 destroys twice what a lambda or a braced record owns that is made within a co_await: give it a name
// in the line before.
class Routine {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    Routine(Routine &&other) noexcept : handle(std::exchange(other.handle, {})) {}
    Routine &operator=(Routine &&) = delete;
    ~Routine()
    {
        if (handle)
            handle.destroy();
    }

private:
    friend struct RoutineRun;
    explicit Routine(Handle handle) : handle(handle) {}
    Handle handle;
};

// Held by whoever may want to stop a routine, or to know whether it still runs.
class RunningRoutine {
public:
    void stop(); // also from inside the routine itself: the running step goes on to its next wait
    explicit operator bool() const; // still running

private:
    friend class Component;
    std::weak_ptr<struct RoutineRun> run;
};

// Waits until the condition holds; it is asked once a frame.
struct until {
    template<class Condition> explicit until(Condition &&condition)
        : holds(std::forward<Condition>(condition))
    {
        static_assert(std::is_lvalue_reference_v<Condition> || std::is_trivially_destructible_v<Condition>,
                      "give the lambda a name before the co_await");
    }
    std::function<bool()> holds;

    bool await_ready() const { return false; }
    void await_suspend(Routine::Handle handle);
    void await_resume() {}
};
until nextFrame();
until seconds(float time);         // of game time
until unscaledSeconds(float time); // of real time
until physicsStep();               // none comes while game time stands still

struct Routine::promise_type {
    RoutineRun *run = nullptr;

    Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { throw; }

    // co_await anotherRoutine(): goes on when that one is through.
    struct Inner {
        Routine routine;
        bool await_ready() const { return false; }
        bool await_suspend(Handle outer);
        void await_resume() {}
    };
    Inner await_transform(Routine routine) { return {std::move(routine)}; }
    template<class Waited> Waited await_transform(Waited waited) { return waited; }
};
