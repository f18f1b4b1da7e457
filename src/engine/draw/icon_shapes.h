// The things that the engine draws by itself, sharp at every size and in any colour: "chest", "gem", "sword".
#pragma once
#include "engine/draw/painter.h"
#include <string_view>

inline constexpr Color IconInk = Color::hex(0x1A1426); // the edge of every icon

bool isIconShape(std::string_view word);
void paintIconShape(Painter &painter, std::string_view word, Color main); // between 0,0 and 100,100
