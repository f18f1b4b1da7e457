#pragma once
#include <cstddef>
#include <cstdint>
#include <type_traits>

// Everything that a Ref can point at. With the first Ref to it, which most things never see, it takes a
// numbered place in one table, and gives it back when it is destroyed; the place's generation tells old
// references from new ones.
class Referable {
public:
    Referable(const Referable &) = delete;
    Referable &operator=(const Referable &) = delete;

protected:
    Referable() = default;
    ~Referable() { forgetReferences(); }
    void forgetReferences() // from now on every Ref to this reads as none
    {
        if (place != Never && place != None)
            giveBack();
        place = None;
    }

private:
    friend class AnyRef;
    struct Entry {
        Referable *target;
        uint32_t generation;
    };
    static inline Entry none;
    static inline Entry *table = &none;
    static constexpr uint32_t None = 0, Never = ~None; // places that are not given out
    void takePlace() const;
    void giveBack();
    mutable uint32_t place = Never;
};

// A reference that reads as none once its target was destroyed.
class AnyRef {
public:
    AnyRef() = default;
    AnyRef(const Referable *target)
    {
        if (!target)
            return;
        if (target->place == Referable::Never)
            target->takePlace();
        place = target->place;
        generation = Referable::table[place].generation;
    }
    Referable *target() const
    {
        const auto &entry = Referable::table[place];
        return entry.generation == generation ? entry.target : nullptr;
    }

private:
    uint32_t place = 0, generation = 0;
};

[[noreturn]] void usedNone(const char *type);

// What a search found, if anything. It passes for a plain pointer, and is as short-lived as one; but using a
// none is an error that ends the running hook, not the game.
template<class T> class Maybe {
public:
    Maybe(std::nullptr_t = nullptr) {}
    explicit Maybe(T *found) : found(found) {}
    Maybe &operator=(T *other) { return found = other, *this; }

    T *get() const { return found; }
    operator T *() const { return found; }
    T *operator->() const
    {
        if (!found)
            usedNone(__PRETTY_FUNCTION__);
        return found;
    }
    T &operator*() const { return *operator->(); }

private:
    T *found = nullptr;
};

template<class T> class Ref : public AnyRef {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(const T *target) : AnyRef(target) {}
    Ref(const T &target) : AnyRef(&target) {}
    template<class U>
    requires std::is_convertible_v<U *, const T *> Ref(Maybe<U> target) : Ref(target.get()) {}

    T *get() const { return static_cast<T *>(target()); }
    explicit operator bool() const { return target(); }
    // Using a none is an error that ends the running hook, not the game.
    T *operator->() const
    {
        if (Referable *found = target())
            return static_cast<T *>(found);
        usedNone(__PRETTY_FUNCTION__);
    }
    T &operator*() const { return *operator->(); }
    friend bool operator==(const Ref &a, const Ref &b) { return a.target() == b.target(); }
    friend bool operator==(const Ref &a, const T *b) { return a.get() == b; }
    template<class U> friend bool operator==(const Ref &a, Maybe<U> b) { return a.get() == b.get(); }
    friend bool operator==(const Ref &a, std::nullptr_t) { return !a.target(); }
};
