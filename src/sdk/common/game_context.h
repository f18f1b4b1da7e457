#pragma once
#include <any>
#include <map>
#include <string>

// What one service of the SDK leaves for the others, by name.
class GameContext {
    static inline std::map<std::string, std::any> _map;

public:
    static void set(const std::string &key, std::any value) { _map[key] = std::move(value); }
    static std::any getObj(const std::string &key) // empty when nobody left it
    {
        const auto found = _map.find(key);
        return found == _map.end() ? std::any() : found->second;
    }
};
