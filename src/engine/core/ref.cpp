#include "engine/core/ref.h"
#include <stdexcept>
#include <string>
#include <vector>

// Both live as long as the process: the last objects die while it ends.
static auto &freePlaces = *new std::vector<uint32_t>;

void Referable::takePlace() const
{
    static auto &all = *new std::vector<Entry>(1);
    if (freePlaces.empty()) {
        constexpr size_t step = 1024; // doubled, the table would be megabytes too large
        if (all.size() == all.capacity()) {
            all.reserve(all.size() + step);
            freePlaces.reserve(all.capacity());
        }
        place = uint32_t(all.size());
        all.emplace_back();
        table = all.data();
    } else {
        place = freePlaces.back();
        freePlaces.pop_back();
    }
    table[place].target = const_cast<Referable *>(this);
    ++table[place].generation;
}

void Referable::giveBack()
{
    table[place].target = nullptr;
    freePlaces.push_back(place);
}

void usedNone(const char *type)
{
    const std::string text = type; // "... [with T = Button]"
    const size_t from = text.find("T = "), to = text.find_first_of(";]", from);
    throw std::logic_error("a reference to a " + text.substr(from + 4, to - from - 4) +
                           " that is none was used");
}
