#pragma once
#include <atomic>
#include <cstddef>
#include <utility>

// How much may come from outside, from a server that is broken or means ill. What goes beyond is a failure of
// whoever asked for it, and the log tells why.
struct Outside {
    // A web answer. One comes in a frame, so what is made of a text has to fit in there.
    static constexpr size_t answer = 256 << 10; // bytes of a text
    static constexpr size_t image = 2 << 20;    // and of a packed picture
    static constexpr double seconds = 20;       // with its redirects
    static constexpr int redirects = 5;
    static constexpr size_t picture = 1 << 20; // pixels, of 4 bytes each

    // All of them together
    static constexpr size_t requests = 64;     // that wait for their answers
    static constexpr long connections = 6;     // over which these come
    static constexpr size_t memory = 24 << 20; // bytes of answers, and of the pictures that are still shown

    // The chat
    static constexpr size_t message = 1 << 20; // bytes
    static constexpr size_t text = 2 << 10;    // bytes of a name or of what was said
    static constexpr size_t partners = 200;    // who begin to talk to the player
    static constexpr size_t talk = 32 << 10;   // bytes of what is kept of a conversation
    static constexpr size_t lines = 200;       // and its lines

    // The cloud
    static constexpr size_t save = 8 << 20; // unpacked bytes: far more than any save holds

    // What one answer holds of the memory for all, for as long as it lives.
    class Share {
    public:
        Share() = default;
        Share(Share &&other) noexcept : bytes(std::exchange(other.bytes, 0)) {}
        Share &operator=(Share &&other) noexcept { return std::swap(bytes, other.bytes), *this; }
        ~Share() { taken -= bytes; }

        // False when there is no room for it.
        bool grow(size_t more)
        {
            bytes += more;
            return (taken += more) <= memory;
        }

    private:
        size_t bytes = 0;
        static inline std::atomic<size_t> taken = 0;
    };
};
