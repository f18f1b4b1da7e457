#pragma once
#include <algorithm>
#include <array>
#include <memory>

// A fixed row of slots that whole pieces are laid into, the first empty one first: materials of a merge,
// cards that are worn. The pieces stay the same objects wherever they lie.
template<class T, size_t count> class SlotRow {
public:
    using Piece = std::shared_ptr<T>;

    bool put(Piece piece) // false when the row is full
    {
        const auto slot = std::find(slots.begin(), slots.end(), nullptr);
        if (slot == slots.end())
            return false;
        *slot = std::move(piece);
        return true;
    }
    bool remove(const Piece &piece) // false when it lies in no slot
    {
        const auto slot = std::find(slots.begin(), slots.end(), piece);
        if (!piece || slot == slots.end())
            return false;
        slot->reset();
        return true;
    }
    void clear() { slots.fill(nullptr); }

    bool contains(const Piece &piece) const { return std::ranges::count(slots, piece) > 0; }
    size_t filled() const { return count - size_t(std::ranges::count(slots, nullptr)); }
    bool full() const { return filled() == count; }
    bool empty() const { return filled() == 0; }

    Piece &operator[](size_t slot) { return slots.at(slot); }
    const Piece &operator[](size_t slot) const { return slots.at(slot); }
    auto begin() const { return slots.begin(); }
    auto end() const { return slots.end(); }

private:
    std::array<Piece, count> slots;
};
