#pragma once
#include "engine/core/component.h"
#include "engine/math/vector.h"

// A named node of the scene: a place, children in order, and components. Objects belong to the engine: make()
// hands out one that lives until it is destroyed or its scene is left. Keep it in a Ref.
class Object final : public Referable {
public:
    static Object &make(std::string name, Object *parent = nullptr); // without a parent: on the scene's top
    // Comes to no scene, is never active: the pattern of later copies.
    static Object &makePattern(std::string name, Object *parent = nullptr);
    // With the same name, fields and children. References into the copied part point into the copy.
    Object &copy(Object *parent = nullptr) const;
    Object &copyPattern(Object *parent = nullptr) const; // a copy that stays a pattern

    const std::string &name() const { return called; }
    void setName(std::string name) { called = std::move(name); }
    std::string path() const; // "Canvas/Panel/Button", for logs
    std::string tag;
    int layer = 0; // 0 to 31

    // Tree
    Maybe<Object> parent() const;
    void setParent(Object *parent, bool keepWorldPlace = false); // as its last child
    const std::vector<Object *> &children() const { return below; }
    int childCount() const { return int(below.size()); }
    Maybe<Object> child(int index) const; // none when out of range
    int siblingIndex() const;
    void setSiblingIndex(int index);       // held within its siblings
    void toFront() { setSiblingIndex(0); } // of the list: drawn below the others
    void toBack() { setSiblingIndex(1 << 30); }
    Maybe<Object> find(std::string_view path) const; // "A/B/C" below this object, hidden ones too
    bool isBelow(const Object &other) const;         // or the same
    void keepAcrossScenes();

    // Activity
    bool isActive() const { return active; }    // its own flag
    bool isShown() const { return activeHere; } // with all above it
    void setActive(bool active);

    // Components
    template<class T> T &add() { return static_cast<T &>(add(classInfo<T>())); }
    Component &add(const ClassInfo &info);
    template<class T> Maybe<T> get() const
    {
        for (const auto &component : components)
            if (auto *found = component->as<T>())
                return Maybe(found);
        return nullptr;
    }
    template<class T> T &getOrAdd()
    {
        T *found = get<T>();
        return found ? *found : add<T>();
    }
    // This object first, then its children, depth first. Hidden ones only when asked for.
    template<class T> Maybe<T> getBelow(bool withHidden = false) const
    {
        Maybe<T> found;
        eachBelow(withHidden, [&](const Object &object) { return (found = object.get<T>()) != nullptr; });
        return found;
    }
    template<class T> std::vector<T *> getAllBelow(bool withHidden = false) const
    {
        std::vector<T *> all;
        eachBelow(withHidden, [&](const Object &object) {
            for (const auto &component : object.components)
                if (auto *found = component->as<T>())
                    all.push_back(found);
            return false;
        });
        return all;
    }
    template<class T> Maybe<T> getAbove() const // this object first
    {
        for (const Object *object = this; object; object = object->parent())
            if (auto found = object->get<T>())
                return found;
        return nullptr;
    }
    std::vector<Component *> allComponents() const;
    // The same without a copy of the list: `run` may not add or destroy any.
    template<class Run> void eachComponent(Run run) const
    {
        for (const auto &component : components)
            run(*component);
    }
    // Calls the operation in every component that has it; false when none has.
    bool send(std::string_view operation, const Argument &argument = {});

    // Place
    const Place &local() const { return localPlace; }
    void setLocal(const Place &place) { localPlace = place, moved(); }
    Vec3 localPosition() const { return localPlace.position; }
    Quat localRotation() const { return localPlace.rotation; }
    Vec3 localScale() const { return localPlace.scale; }
    void setLocalPosition(Vec3 position) { localPlace.position = position, moved(); }
    void setLocalRotation(Quat rotation) { localPlace.rotation = rotation, moved(); }
    void setLocalScale(Vec3 scale) { localPlace.scale = scale, moved(); }
    const Place &world() const;
    void setWorld(const Place &place);
    Vec3 position() const { return world().position; }
    Quat rotation() const { return world().rotation; }
    void setPosition(Vec3 position);
    void setRotation(Quat rotation);
    Vec3 forward() const { return rotation() * Vec3::Forward; }
    Vec3 right() const { return rotation() * Vec3::Right; }
    Vec3 up() const { return rotation() * Vec3::Up; }

    void destroy();                   // at the frame's end
    void destroyAfter(float seconds); // of game time
    void destroyNow();                // its memory stays until the frame's end, so a running step goes on

    // Grows whenever something was moved, shown, hidden, made or destroyed anywhere, or changed its looks:
    // while it stands still, the last picture holds.
    static inline uint64_t revision = 0;
    // Grows with what a layout depends on: whatever is there, shown, sized or filled in another way. Moves
    // and colours leave it alone, so that a menu above a living town is not laid out in each frame.
    static inline uint64_t arrangement = 0;
    static void rearranged() { ++revision, ++arrangement; }

private:
    friend class Component;
    friend struct Scene;
    friend struct Stepping;
    friend struct Graveyard;
    friend void openLoadedScenes();
    explicit Object(std::string name) : called(std::move(name)) {}
    ~Object() = default;
    void attach(Object *parent);
    void detach();
    void tellReparented();
    bool isInScene() const; // false for a pattern and all below it
    void spread();          // brings the object and all below in line with its activity
    void end();
    void moved()
    {
        ++revision;
        if (!stale)
            spoil();
    }
    void spoil(); // the world places of the object and all below have to be reckoned anew
    Object &copyTree() const;
    void copyFields() const;
    void forgetTwins() const;
    void wake(std::vector<Ref<Component>> &all); // for a scene that opens: active, but no hook has run yet
    template<class List, class Run> void walk(const List &list, Run run);
    bool eachBelow(bool withHidden, const std::function<bool(const Object &)> &found) const;
    bool visit(bool withHidden, const std::function<bool(const Object &)> &found) const;

    std::string called;
    Object *above = nullptr;
    std::vector<Object *> below;
    std::vector<std::unique_ptr<Component>> components;
    Place localPlace;
    mutable Place worldPlace;
    mutable bool stale = true; // worldPlace has to be reckoned anew, here and in all below
    bool active = true, activeHere = false, isRoot = false, ended = false;
    uint32_t changes = 0;           // of children and components, for those that walk them meanwhile
    mutable Object *twin = nullptr; // while it is being copied: its copy
};

template<class T> T *Component::as()
{
    if constexpr (std::is_final_v<T>)
        return info == &classInfo<T>() ? static_cast<T *>(this) : nullptr;
    else
        return dynamic_cast<T *>(this);
}

template<class T> Maybe<T> Component::get() const
{
    return owner->get<T>();
}
