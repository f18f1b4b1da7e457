#pragma once
#include "engine/core/stepping.h"
#include <algorithm>

// The components of one kind that are shown, in the order in which they came. It may change while it is
// walked.
template<class T> class ShownList {
public:
    uint64_t changes = 0; // grows with each that comes or goes

    void join(T &one)
    {
        ++changes;
        if (all.size() == all.capacity()) // or a list that nobody walks would grow for ever
            closeGaps();
        all.push_back(&one);
    }
    void leave(T &one)
    {
        ++changes;
        *std::find(all.begin(), all.end(), &one) = nullptr, gaps = true;
    }

    template<class Run> void each(Run run)
    {
        closeGaps();
        ++walks;
        for (size_t i = 0, count = all.size(); i < count; ++i)
            if (T *one = all[i])
                guarded(*one, [&] { run(*one); });
        --walks;
    }

private:
    void closeGaps()
    {
        if (gaps && !walks)
            std::erase(all, nullptr), gaps = false;
    }

    std::vector<T *> all;
    int walks = 0;
    bool gaps = false;
};
