/*
 * Finds clips by name and turns their strokes into sound, added to a buffer in which left and
 * right samples alternate. mixInto() works part by part: ringing notes go on, new ones begin, and
 * echoes come last, read from the round buffer that mix() fills. The place in the score, the next
 * stroke, the ringing notes and the echo buffer carry over from call to call.
 */
#include "engine/media/clip.h"
#include "engine/core/mistakes.h"
#include "engine/media/score.h"
#include <algorithm>
#include <array>
#include <map>

std::shared_ptr<const SoundClip> SoundClip::named(const std::string &name, size_t variant)
{
    static std::map<std::string, std::vector<std::shared_ptr<const SoundClip>>> known;
    auto &variants = known[name];
    if (variants.empty())
        variants = readScore(name);
    // The silent quarter of a second is kept under that name too, so an unknown name is reported
    // only once.
    if (variants.empty()) {
        Mistakes::report("no sound is named " + name);
        variants.push_back(std::make_shared<SoundClip>(SoundClip{{}, SamplesPerSecond / 4}));
    }
    return variants[variant % variants.size()];
}

// A part is shorter than the first echo takes, and the last one takes less than what is kept.
static constexpr size_t partSize = 1024, keptPast = 1 << 15;

// A clip of size 0 is not repeated, since begin() would add laps of no length and never return.
SoundPerformance::SoundPerformance(std::shared_ptr<const SoundClip> played, bool repeats, float pitch)
    : clip(std::move(played)), repeats(repeats && clip->size > 0), pitch(pitch),
      past(clip->hasEcho ? 2 * keptPast : 0)
{
}

void SoundPerformance::mixInto(std::span<float> sides)
{
    while (!sides.empty()) {
        const auto part = sides.first(std::min(sides.size(), 2 * partSize));
        for (Ringing &each : ringing)
            mix(each, part, 0);
        std::erase_if(ringing, [](const Ringing &each) { return each.note.isOver(); });
        // After the loop above, because begin() mixes its new notes itself and they would
        // otherwise sound twice in this part.
        begin(part);
        if (!past.empty())
            mixEchoes(part);
        sides = sides.subspan(part.size());
    }
}

// The notes whose time has come. A tune goes on with its next lap.
void SoundPerformance::begin(std::span<float> sides)
{
    const double pace = 1 + 0.15 * heat, until = at + double(sides.size() / 2) * pace;
    for (double lap = 0;; lap += double(clip->size), nextStroke = 0) {
        for (; nextStroke < clip->strokes.size(); ++nextStroke) {
            const SoundClip::Stroke &stroke = clip->strokes[nextStroke];
            const double when = lap + double(stroke.at);
            if (when >= until)
                break;
            // Passed over for this lap, so more heat lets a line in only from its later strokes
            // on.
            if (stroke.heat > heat)
                continue;
            const SoundingNote note(*stroke.timbre, stroke.pitch, pitch, stroke.seconds / float(pace),
                                    uint32_t(nextStroke) + uint32_t(1e6f * pitch));
            // At heat 1 the pace is 1.15, so a stroke 575 score samples ahead starts about 500
            // samples into the part. The limit leaves the note at least one sample when rounding
            // reaches the part's end.
            mix(ringing.emplace_back(note, stroke.left, stroke.right), sides,
                std::min(size_t((when - at) / pace), sides.size() / 2 - 1));
        }
        // With a size of 44100 and `until` at 44500 another lap begins: its strokes before 400 are
        // struck and `at` becomes 400.
        if (!repeats || lap + double(clip->size) > until) {
            at = until - lap;
            return;
        }
    }
}

void SoundPerformance::mix(Ringing &each, std::span<float> sides, size_t from)
{
    std::array<float, partSize> samples;
    const size_t count = each.note.next(std::span(samples).first(sides.size() / 2 - from));
    for (size_t i = 0; i < count; ++i) {
        sides[2 * (from + i)] += samples[i] * each.left;
        sides[2 * (from + i) + 1] += samples[i] * each.right;
    }
    // A timbre with an echo needs hasEcho set in its clip, as `past` has no room otherwise.
    const float echo = each.note.echo();
    for (size_t i = 0; echo > 0 && i < count; ++i) {
        const size_t place = (now + from + i) % keptPast;
        past[2 * place] += samples[i] * each.left * echo;
        past[2 * place + 1] += samples[i] * each.right * echo;
    }
}

// The ears are not equally far from the walls, which makes a room of it.
void SoundPerformance::mixEchoes(std::span<float> sides)
{
    static constexpr size_t delays[2][4] = {
        {samplesIn(0.083f), samplesIn(0.171f), samplesIn(0.293f), samplesIn(0.431f)},
        {samplesIn(0.097f), samplesIn(0.149f), samplesIn(0.317f), samplesIn(0.407f)}};
    for (size_t i = 0; i < sides.size(); ++i) {
        float share = 1;
        for (const size_t delay : delays[i % 2]) {
            // keptPast is added before the delay is taken off, so the unsigned place stays above
            // 0: place 100 with a delay of 3660 reads 29208.
            sides[i] += past[2 * ((now + i / 2 + keptPast - delay) % keptPast) + i % 2] * share;
            share *= 0.6f;
        }
    }
    now = (now + sides.size() / 2) % keptPast;
    // mix() adds to these places, so what was left there a whole round ago has to go first.
    for (size_t i = 0; i < partSize; ++i) // where the next part goes
        past[2 * ((now + i) % keptPast)] = past[2 * ((now + i) % keptPast) + 1] = 0;
}
