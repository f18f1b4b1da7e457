// An event of a component that a template can answer as well as code.
//
//     <DoSth ...> <ScaleCompleteFuntion> <calls target="/" operation="Close"/> </ScaleCompleteFuntion>
//     </DoSth>
#pragma once
#include "engine/ui/pointer.h"

class WiredEvent : public Event<> {
public:
    std::vector<Call> calls; // of the template; they come first, and clear() leaves them

    WiredEvent() = default;
    WiredEvent(const WiredEvent &other) : Event(), calls(other.calls) {}
    // A copied object has the template's calls, but no listeners of the one that it was copied from.
    WiredEvent &operator=(const WiredEvent &other)
    {
        calls = other.calls;
        return *this;
    }

    void operator()(Component &raisedBy)
    {
        const Ref<Component> by = raisedBy;
        for (const Call &call : std::vector(calls))
            if (by)
                call(by->object());
        if (by)
            Event::operator()();
    }
    FIELDS(calls)
};
