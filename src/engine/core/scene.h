#pragma once
#include "engine/core/object.h"

// The scene that is open, and the objects that stay when it is left.
struct Scene {
    // Reads and builds the scene in the background; when it is ready, the old one goes and this one opens.
    struct Loading {
        float progress = 0; // 0 to 1
        bool done = false;
    };
    static std::shared_ptr<const Loading> load(const std::string &name);
    static const std::string &name();

    static Maybe<Object> find(std::string_view path); // the first active one of that name, or path
    template<class T> static Maybe<T> find()          // the first active one
    {
        const auto found = top().getBelow<T>();
        return found ? found : keptTop().getBelow<T>();
    }
    template<class T> static std::vector<T *> findAll(bool withHidden = false)
    {
        auto all = top().getAllBelow<T>(withHidden), kept = keptTop().getAllBelow<T>(withHidden);
        all.insert(all.end(), kept.begin(), kept.end());
        return all;
    }
    static Object &top(); // the parent of all that have none
    static Object &keptTop();

private:
    friend void openLoadedScenes();
    static Object &makeTop();
    static void open(Object &next, const std::string &name);
};
