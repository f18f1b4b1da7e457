/*
 * Keeps one table from event key to listeners, whose type is erased and noted beside them as a
 * type_info. The first listener of a key fixes that type; adding, removing and broadcasting
 * compare against it, because the header's templates cast the stored pointers back unchecked.
 */
#include "framework/core/event_center.h"

#include <algorithm>
#include <fmt/format.h>
#include <map>
#include <stdexcept>

namespace {
struct Entry {
    const std::type_info *type;
    std::vector<std::shared_ptr<const void>> listeners;
};

std::map<std::string, Entry> &table()
{
    static std::map<std::string, Entry> entries;
    return entries;
}
} // namespace

bool EventCenter::HasEventKey(const std::string &key)
{
    return table().contains(key);
}

void EventCenter::ClearAllEvents()
{
    table().clear();
}

void EventCenter::add(const std::string &key, const std::type_info &type,
                      std::shared_ptr<const void> listener)
{
    // An existing entry is left as it is, so the type given here counts only for a new key.
    Entry &entry = table().try_emplace(key, Entry{&type, {}}).first->second;
    if (*entry.type != type)
        throw std::logic_error(
            fmt::format("尝试为时间{}添加不同类型的委托，当前事件所对应的委托是{},要添加的委托的类型为{}",
                        key, entry.type->name(), type.name()));
    entry.listeners.push_back(std::move(listener));
}

void EventCenter::remove(const std::string &key, const std::type_info &type,
                         const std::function<bool(const void *)> &isSame)
{
    const auto found = table().find(key);
    if (found == table().end())
        throw std::logic_error(fmt::format("移除监听错误：没有时间码{}", key));

    auto &[stored, listeners] = found->second;
    if (*stored != type)
        throw std::logic_error(fmt::format(
            "移除监听错误：尝试为事件[{}]移除不同类型的委托，当前类型的委托类型为{},要移除的委托类型为{}",
            key, stored->name(), type.name()));

    const auto last = std::find_if(listeners.rbegin(), listeners.rend(),
                                   [&](const auto &listener) { return isSame(listener.get()); });
    // base() lies one past the match: removing A from A, B, A matches index 2, base() is 3 and
    // prev gives 2. A listener that was never added changes nothing.
    if (last != listeners.rend())
        listeners.erase(std::prev(last.base()));
    // No entry stays without listeners, so HasEventKey turns false and the key may later take
    // another type.
    if (listeners.empty())
        table().erase(found);
}

EventCenter::Listeners EventCenter::listenersOf(const std::string &key, const std::type_info &type)
{
    const auto found = table().find(key);
    if (found == table().end())
        return {};
    if (*found->second.type != type)
        throw std::logic_error(fmt::format("广播事件错误：事件{}对应委托具有不同的类型", key));
    // The copied pointers share ownership: a listener removed during a broadcast stays alive and
    // still gets that call.
    return found->second.listeners;
}
