// Game-wide managers: each is found in the running scenes, or made on first use and then kept.
#pragma once

#include "engine/core/scene.h"

// An object that stays for the whole run, with the parts that "managers/TYPE" gives it, if there is such a
// template.
Object &makeManager(std::string_view type);

// Base of a manager component, with T the manager itself. One that a scene brings lives and ends with its
// scene; one that the look-up makes lives until the app ends.
template<class T> class SingleMono : public Component {
public:
    static T &Instance()
    {
        if (!_instance)
            _instance = Scene::find<T>();
        if (!_instance) {
            _instance = makeManager(typeName<T>()).template getOrAdd<T>();
        }
        return *_instance;
    }

protected:
    static inline Ref<T> _instance;
};

// Keeps its object when the scene is left.
class DontDestroy final : public Component {
public:
    void created() override { object().keepAcrossScenes(); }
};

namespace WYComm {
// The chat connection's name for the same rule.
template<class T> using KilnSingleton = SingleMono<T>;

// One plain object for the whole run, made on first use.
template<class T> class Singleton {
public:
    static T &Instance()
    {
        static T instance;
        return instance;
    }
};
} // namespace WYComm
