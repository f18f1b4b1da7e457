// What the windows show. A new run has to show the same: what it does not was lost, or never saved.
#pragma once
#include <map>
#include <string>

namespace workshop::monkey {

// Texts, pictures, bars and whether a control answers, by their place. Time and chance are left out.
using Sights = std::map<std::string, std::string>;

// Goes from the main menu through all windows that can be opened by their name alone, and through their tabs.
Sights goRound();
Sights sightsNow();                                                 // what chance changes is marked
void expectSights(const Sights &before, bool isAnotherDay = false); // the day's goods may have come anew

}
