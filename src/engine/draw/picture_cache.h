#pragma once
#include "engine/core/time.h"
#include "engine/draw/picture.h"
#include <algorithm>
#include <map>

// Pictures that take long to paint, kept for the next time. When they grow too many, those go that have not
// been asked for the longest; never one of this frame, at which a painter may still point.
template<class Key> class PictureCache {
public:
    explicit PictureCache(size_t megabytes, int spare = 2) : room(megabytes << 20), spare(spare) {}

    // At least so many pixels wide. One that is less than `spare` times as wide does as well: what shrinks
    // into its place on the screen keeps the picture with which it came.
    template<class Paint> const Picture &get(const Key &key, int width, Paint paint)
    {
        auto found = kept.lower_bound({key, width});
        if (found == kept.end() || found->first.first != key || found->first.second >= spare * width) {
            found = kept.emplace_hint(found, std::pair(key, width), Kept{paint(), Time::frame});
            bytes += bytesOf(found->second.picture);
            makeRoom();
        }
        found->second.frame = Time::frame;
        return found->second.picture;
    }

private:
    struct Kept {
        Picture picture;
        int frame;
    };

    static size_t bytesOf(const Picture &picture) { return size_t(picture.width() * picture.height()) * 4; }

    void makeRoom()
    {
        while (bytes > room) {
            const auto oldest =
                std::ranges::min_element(kept, {}, [](const auto &each) { return each.second.frame; });
            if (oldest->second.frame == Time::frame)
                return;
            bytes -= bytesOf(oldest->second.picture);
            kept.erase(oldest);
        }
    }

    const size_t room;
    const int spare;
    size_t bytes = 0;
    std::map<std::pair<Key, int>, Kept> kept;
};
