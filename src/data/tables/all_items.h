#pragma once

// All goods of the game by their Chinese names.
enum class AllItems {
#define ITEM(name, id) name = id,
#include "data/tables/all_items.inc"
#undef ITEM
};
