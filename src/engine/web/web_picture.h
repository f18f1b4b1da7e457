#pragma once
#include <functional>
#include <memory>
#include <string>

class Picture;

// Asks the web for a PNG, and reads it beside the game: no frame waits for it. `heard` gets none when there
// was no answer, or one that is no picture or too large.
void getPicture(const std::string &address, std::function<void(std::shared_ptr<const Picture>)> heard);
