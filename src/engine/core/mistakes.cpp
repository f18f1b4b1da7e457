#include "engine/core/mistakes.h"
#include "engine/core/log.h"
#include <atomic>
#include <mutex>
#include <set>

namespace {
struct MistakeBook {
    std::mutex writing; // tables and scenes are read by threads
    std::atomic<bool> watched = false;
    std::set<std::string> known;
    std::vector<std::string> open;
};

MistakeBook &mistakeBook()
{
    static auto &book = *new MistakeBook; // the last hooks run while the process ends
    return book;
}
} // namespace

void Mistakes::report(const std::string &text)
{
    Log::error(text);
    note(text);
}

void Mistakes::note(const std::string &text)
{
    MistakeBook &book = mistakeBook();
    const std::lock_guard lock(book.writing);
    if (book.watched && book.known.insert(text).second)
        book.open.push_back(text);
}

void Mistakes::watch()
{
    mistakeBook().watched = true;
}

bool Mistakes::areWatched()
{
    return mistakeBook().watched;
}

std::vector<std::string> Mistakes::take(const std::string &containing)
{
    MistakeBook &book = mistakeBook();
    const std::lock_guard lock(book.writing);
    std::vector<std::string> taken, left;
    for (std::string &text : book.open)
        (text.find(containing) == text.npos ? left : taken).push_back(std::move(text));
    book.open = std::move(left);
    return taken;
}
