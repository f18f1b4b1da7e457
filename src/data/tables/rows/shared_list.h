#pragma once
#include <memory>
#include <utility>
#include <vector>

// A list that copies share until one of them asks for its own. A hero has a record for each of its skins, and
// what one of them puts on, all wear.
template<class T> class SharedList {
public:
    explicit SharedList(size_t size) : list(std::make_shared<std::vector<T>>(size)) {}
    SharedList(std::vector<T> values) : list(std::make_shared<std::vector<T>>(std::move(values))) {}

    T &operator[](size_t place) { return (*list)[place]; }
    const T &operator[](size_t place) const { return (*list)[place]; }
    size_t size() const { return list->size(); }
    auto begin() { return list->begin(); }
    auto end() { return list->end(); }
    auto begin() const { return std::as_const(*list).begin(); }
    auto end() const { return std::as_const(*list).end(); }

    operator const std::vector<T> &() const { return *list; }
    void own() { list = std::make_shared<std::vector<T>>(*list); }

private:
    std::shared_ptr<std::vector<T>> list;
};
