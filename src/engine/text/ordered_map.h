#pragma once

#include <cstddef>
#include <list>
#include <stdexcept>
#include <unordered_set>
#include <utility>

// A dictionary that is walked in the order of insertion, as tables and JSON objects are. Entries never move,
// so pointers to them hold until the entry is erased.
template<class Key, class Value> class OrderedMap {
public:
    using Entry = std::pair<const Key, Value>;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<Entry> list) { insertAll(list); }
    OrderedMap(const OrderedMap &other) { insertAll(other); }
    OrderedMap(OrderedMap &&other) noexcept { swap(other); }
    OrderedMap &operator=(OrderedMap other) noexcept
    {
        swap(other);
        return *this;
    }

    // The value of the key, or null.
    Value *find(const Key &key)
    {
        const auto place = places.find(key);
        return place == places.end() ? nullptr : &(*place)->second;
    }
    const Value *find(const Key &key) const { return const_cast<OrderedMap *>(this)->find(key); }
    bool contains(const Key &key) const { return places.contains(key); }

    Value &at(const Key &key)
    {
        if (Value *value = find(key))
            return *value;
        throw std::out_of_range("no such key");
    }
    const Value &at(const Key &key) const { return const_cast<OrderedMap *>(this)->at(key); }

    // A new key enters at the end with a default value.
    Value &operator[](const Key &key)
    {
        Value *known = find(key);
        return known ? *known : add(key, Value());
    }

    // False when the key was there: its value stays.
    bool insert(const Key &key, Value value)
    {
        if (contains(key))
            return false;
        add(key, std::move(value));
        return true;
    }

    bool erase(const Key &key)
    {
        const auto place = places.find(key);
        if (place == places.end())
            return false;
        const Place entry = *place;
        places.erase(place);
        entries.erase(entry);
        return true;
    }

    void clear()
    {
        places.clear();
        entries.clear();
    }

    // The entry at a position in the order; walks there.
    Entry &nth(size_t position) { return *std::next(entries.begin(), static_cast<std::ptrdiff_t>(position)); }

    size_t size() const { return entries.size(); }
    bool empty() const { return entries.empty(); }
    auto begin() { return entries.begin(); }
    auto end() { return entries.end(); }
    auto begin() const { return entries.begin(); }
    auto end() const { return entries.end(); }

    bool operator==(const OrderedMap &other) const { return entries == other.entries; }

private:
    using Entries = std::list<Entry>;
    using Place = typename Entries::iterator;

    // An entry is found by its own key, so that no key is held twice.
    static const Key &keyOf(const Key &key) { return key; }
    static const Key &keyOf(const Place &place) { return place->first; }
    struct Hash {
        using is_transparent = void;
        size_t operator()(const auto &of) const { return std::hash<Key>()(keyOf(of)); }
    };
    struct SameKey {
        using is_transparent = void;
        bool operator()(const auto &a, const auto &b) const { return keyOf(a) == keyOf(b); }
    };

    Value &add(const Key &key, Value value)
    {
        const Place place = entries.emplace(entries.end(), key, std::move(value));
        places.insert(place);
        return place->second;
    }

    template<class Range> void insertAll(const Range &range)
    {
        for (const auto &[key, value] : range)
            insert(key, value);
    }

    void swap(OrderedMap &other) noexcept
    {
        entries.swap(other.entries);
        places.swap(other.places);
    }

    Entries entries;
    std::unordered_set<Place, Hash, SameKey> places;
};
