#pragma once

#include <cstddef>
#include <list>
#include <stdexcept>
#include <unordered_map>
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
        return place == places.end() ? nullptr : &place->second->second;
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
        const auto [place, isNew] = places.try_emplace(key);
        if (isNew)
            place->second = entries.emplace(entries.end(), key, Value());
        return place->second->second;
    }

    // False when the key was there: its value stays.
    bool insert(const Key &key, Value value)
    {
        if (contains(key))
            return false;
        places[key] = entries.emplace(entries.end(), key, std::move(value));
        return true;
    }

    bool erase(const Key &key)
    {
        const auto place = places.find(key);
        if (place == places.end())
            return false;
        entries.erase(place->second);
        places.erase(place);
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
    std::unordered_map<Key, typename Entries::iterator> places;
};
