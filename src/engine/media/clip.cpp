#include "engine/media/clip.h"
#include "engine/core/mistakes.h"
#include "engine/media/score.h"

std::shared_ptr<const SoundClip> SoundClip::named(const std::string &name)
{
    static std::map<std::string, std::shared_ptr<const SoundClip>> known;
    std::shared_ptr<const SoundClip> &clip = known[name];
    if (!clip)
        clip = readScore(name);
    if (!clip) {
        Mistakes::report("no sound is named " + name);
        clip = std::make_shared<SoundClip>(SoundClip{{}, SamplesPerSecond / 4});
    }
    return clip;
}

static void mix(SoundingNote &note, std::span<float> sides, float left, float right)
{
    for (size_t i = 0; i < sides.size() && !note.isOver(); i += 2) {
        const float sample = note.next();
        sides[i] += sample * left;
        sides[i + 1] += sample * right;
    }
}

void SoundPerformance::mixInto(std::span<float> sides)
{
    while (!sides.empty()) {
        const size_t part = repeats ? std::min(sides.size(), 2 * (clip->size - at)) : sides.size();
        mixPart(sides.first(part));
        sides = sides.subspan(part);
        if (repeats && at >= clip->size)
            at = nextStroke = 0;
    }
}

void SoundPerformance::mixPart(std::span<float> sides)
{
    for (Ringing &each : ringing)
        mix(each.note, sides, each.left, each.right);
    const size_t until = at + sides.size() / 2;
    for (; nextStroke < clip->strokes.size() && clip->strokes[nextStroke].at < until; ++nextStroke) {
        const SoundClip::Stroke &stroke = clip->strokes[nextStroke];
        Ringing &begun = ringing.emplace_back(SoundingNote(*stroke.timbre, stroke.pitch, stroke.seconds),
                                              stroke.left, stroke.right);
        mix(begun.note, sides.subspan(2 * (stroke.at - at)), begun.left, begun.right);
    }
    std::erase_if(ringing, [](const Ringing &each) { return each.note.isOver(); });
    at = until;
}
