// What most callers say to the player, by the key of the text.
#pragma once
#include <functional>
#include <string>

void toast(const std::string &key);
void confirm(const std::string &key, std::function<void()> sure = nullptr,
             std::function<void()> cancel = nullptr);
