/*
 * Fetches a PNG and decodes it on a second thread. getPicture() hands a good answer to one shared
 * Decoder, whose thread takes the pictures in order and posts each result to the Loop, where
 * `heard` is called. The mutex guards `waiting` and `isWorking`, which both threads use.
 */
#include "engine/web/web_picture.h"
#include "engine/core/loop.h"
#include "engine/draw/picture.h"
#include "engine/web/http.h"
#include <deque>
#include <mutex>
#include <thread>

namespace {
struct Undecoded {
    std::string png;
    Outside::Share share;
    std::function<void(std::shared_ptr<const Picture>)> heard;
};

// One picture after the other. The thread lives only while there is work.
class Decoder {
public:
    ~Decoder()
    {
        if (thread.joinable())
            thread.join();
    }

    void add(Undecoded picture)
    {
        const std::lock_guard lock(mutex);
        waiting.push_back(std::move(picture));
        if (isWorking)
            return;
        // The old thread cleared isWorking under this same lock and will not take it again, so
        // joining it while holding the lock cannot hang.
        if (thread.joinable())
            thread.join();
        thread = std::thread([this] { work(); });
        isWorking = true;
    }

private:
    // `heard` is moved, never copied: what it holds belongs to the game's own thread.
    void work()
    {
        while (auto next = take())
            Loop::post(
                [heard = std::move(next->heard), picture = Picture::decode(next->png)] { heard(picture); });
    }

    std::optional<Undecoded> take()
    {
        const std::lock_guard lock(mutex);
        // Looking for work and clearing isWorking happen under one lock. Otherwise add() could
        // leave a picture to a thread that is just about to end.
        isWorking = !waiting.empty();
        if (!isWorking)
            return {};
        Undecoded next = std::move(waiting.front());
        waiting.pop_front();
        return next;
    }

    std::mutex mutex;
    std::deque<Undecoded> waiting;
    std::thread thread;
    bool isWorking = false;
};
} // namespace

void getPicture(const std::string &address, std::function<void(std::shared_ptr<const Picture>)> heard)
{
    const auto decode = [heard = std::move(heard)](const Http::Answer &answer) {
        static Decoder decoder;
        Undecoded picture{answer.body, {}, heard};
        if (!answer.isGood() || !picture.share.grow(answer.body.size()))
            return heard(nullptr);
        decoder.add(std::move(picture));
    };
    Http::get(address, decode, Outside::image);
}
