/*
 * Turns the XML scores into clips. readScore() finds the sounds of a name, and a ScoreReader makes
 * one clip of each: it walks through the steps of every line and adds a stroke for each note, with
 * pitch, timbre and loudness taken from the line or its instrument. All files are parsed into one
 * document at the first lookup and stay there.
 */
#include "engine/media/score.h"
#include "engine/core/mistakes.h"
#include "engine/core/resources.h"
#include "engine/text/delimited.h"
#include <pugixml.hpp>
#include <sstream>

namespace {

pugi::xml_node scoreNamed(const char *kind, const char *name)
{
    static pugi::xml_document all;
    // Each file is appended to the same document, so their root elements stand side by side and an
    // instrument of one file serves the sounds of all.
    if (!all.first_child())
        for (const std::string &file : Resources::in("sounds"))
            if (const std::string path = "sounds/" + file + ".xml"; Resources::has(path)) {
                const std::string text = Resources::text(path).value_or("");
                if (!all.append_buffer(text.data(), text.size()))
                    Mistakes::report(path + " is no XML");
            }
    // The first match wins. Without one the empty node answers every question for an attribute
    // with the caller's default.
    for (const pugi::xml_node file : all.children())
        if (const pugi::xml_node found = file.find_child_by_attribute(kind, "name", name))
            return found;
    return {};
}

// What a line does not say, its instrument does.
pugi::xml_attribute saidBy(pugi::xml_node line, const char *name)
{
    const pugi::xml_attribute own = line.attribute(name);
    return own ? own : scoreNamed("instrument", line.attribute("on").value()).attribute(name);
}

Timbre timbreOf(pugi::xml_node line)
{
    // In the order of Timbre::Wave, because the index found here is cast to it: "saw" is 2.
    static constexpr std::string_view waves[] = {"sine", "soft", "saw", "square", "bell", "noise"};
    static constexpr std::pair<const char *, float Timbre::*> numbers[] = {
        {"attack", &Timbre::attack}, {"ring", &Timbre::ring}, {"glide", &Timbre::glide},
        {"bright", &Timbre::bright}, {"dull", &Timbre::dull}, {"vibrato", &Timbre::vibrato},
        {"echo", &Timbre::echo}};
    Timbre timbre;
    timbre.wave = Timbre::Wave(std::ranges::find(waves, saidBy(line, "wave").as_string("sine")) - waves);
    timbre.holds = saidBy(line, "holds").as_bool();
    // The value already in the timbre is the default, so what neither line nor instrument says
    // stays as Timbre sets it.
    for (const auto &[name, number] : numbers)
        timbre.*number = saidBy(line, name).as_float(timbre.*number);
    return timbre;
}

std::vector<std::string> tokensOf(const char *text)
{
    std::vector<std::string> tokens;
    std::istringstream in(text);
    // Bar strokes are only for the reader's eye: "C4 - | E4 ." gives four tokens.
    for (std::string token; in >> token;)
        if (token != "|")
            tokens.push_back(token);
    return tokens;
}

// Half tones above C, of "F#4" and of "Bbm".
int halfToneOf(std::string_view name)
{
    // The blanks stand for the black keys, so the index is the number of half tones: F is 5, thus
    // "F#4" gives 6, and "Bbm" gives 11 - 1 = 10.
    const int plain = int(std::string_view("C D EF G A B").find(name[0]));
    return plain + (name.substr(1).starts_with('#') ? 1 : name.substr(1).starts_with('b') ? -1 : 0);
}

// "F#4", or a step of the chord: 1, 3, 5, 8, and T for the third above that.
int keyOf(std::string_view note, std::string_view chord, int octave)
{
    // A longer note ends in the digit of its octave: "F#4" is 12 * 4 + 6 = 54. The chord and
    // `octave` do not matter to it.
    if (note.size() > 1)
        return 12 * (note.back() - '0') + halfToneOf(note);
    const int third = chord.ends_with('m') ? 3 : 4;
    const int steps[] = {0, third, 7, 12, 12 + third};
    // Step 5 of "Am" in octave 3 is 36 + 9 + 7 = 52, the same key as "E4". An unknown character
    // counts as step 1, since npos leaves no remainder by 5.
    return 12 * octave + halfToneOf(chord) + steps[std::string_view("1358T").find(note) % std::size(steps)];
}

// Does all its work in the constructor, after which `clip` is ready to be taken.
class ScoreReader {
public:
    explicit ScoreReader(pugi::xml_node sound)
        : chords(tokensOf(sound.attribute("chords").value())), bar(sound.attribute("bar").as_float(1)),
          loudness(sound.attribute("loud").as_float(1))
    {
        clip.isWhole = sound.attribute("whole").as_bool();
        clip.isTune = !chords.empty();
        for (const pugi::xml_node line : sound.children("line"))
            read(line);
        // Lines are read one after another, but SoundPerformance::begin() stops at the first
        // stroke that is not yet due, so they have to be in order of time.
        std::ranges::stable_sort(clip.strokes, {}, &SoundClip::Stroke::at);
        // Replaces the size that strike() measured: a tune lasts exactly its bars, and its last
        // notes ring on into the next lap.
        if (!chords.empty())
            clip.size = samplesIn(bar * float(chords.size()));
    }

    SoundClip clip;

private:
    // In a tune a line repeats from its first bar to its last; otherwise it is played once.
    void read(pugi::xml_node line)
    {
        const std::vector<std::string> steps = tokensOf(line.attribute("notes").as_string("x"));
        // Bars are counted from 1 and `to` is included: from 3 to 4 gives first = 2, last = 4 and,
        // with 8 steps to a bar, 16 steps.
        const size_t perBar = line.attribute("steps").as_uint(8),
                     first = line.attribute("from").as_uint(1) - 1;
        const size_t last = line.attribute("to").as_uint(unsigned(chords.size()));
        const size_t count = chords.empty() ? steps.size() : (last - first) * perBar;
        const float step = bar / float(perBar), begin = bar * float(first) + line.attribute("at").as_float();
        const auto timbre = std::make_shared<const Timbre>(timbreOf(line));
        const float loud = loudness * saidBy(line, "loud").as_float(0.3f),
                    side = saidBy(line, "side").as_float();
        const float heat = line.attribute("heat").as_float();
        for (size_t i = 0; i < count; ++i) {
            const std::string &token = steps[i % steps.size()];
            // A dot is a rest, and a dash belongs to the note before it, which has counted it
            // already.
            if (token == "-" || token == ".")
                continue;
            size_t held = 1;
            // "C4 - - ." holds for 3 steps. The search goes on into the next repetition of the
            // pattern, but not past the line's end.
            while (i + held < count && steps[(i + held) % steps.size()] == "-")
                ++held;
            const std::string chord = chords.empty() ? "C" : chords[(first + i / perBar) % chords.size()];
            // Notes joined by "+" are struck together. A side of 0.5 gives half the loudness on
            // the left and one and a half times on the right; -1 leaves the right silent.
            for (const std::string &note : split(token, "+"))
                strike({samplesIn(begin + step * float(i)), timbre, pitchOf(line, note, chord),
                        step * float(held), loud * (1 - side), loud * (1 + side), heat});
        }
    }

    float pitchOf(pugi::xml_node line, const std::string &note, const std::string &chord) const
    {
        // Twelve half tones double the frequency: C4 is key 48, 9 below this one, and comes to
        // about 261.6 Hz.
        constexpr int a4 = 4 * 12 + 9;
        if (note == "x")
            return saidBy(line, "pitch").as_float(440);
        return 440 * std::exp2(float(keyOf(note, chord, saidBy(line, "octave").as_int(3)) - a4) / 12);
    }

    void strike(const SoundClip::Stroke &stroke)
    {
        clip.strokes.push_back(stroke);
        // Has to match the longest delay in SoundPerformance::mixEchoes(), or the size would not
        // cover the last echo. Struck at 0.5 s, a note of 0.254 s with an echo ends at 1.185 s.
        constexpr float lastEcho = 0.431f;
        const float length = lengthOfNote(*stroke.timbre, stroke.seconds);
        clip.size =
            std::max(clip.size, stroke.at + samplesIn(length + (stroke.timbre->echo > 0 ? lastEcho : 0)));
        clip.hasEcho |= stroke.timbre->echo > 0;
    }

    std::vector<std::string> chords; // one for each bar
    float bar;                       // in seconds
    float loudness;
};

}

std::vector<std::shared_ptr<const SoundClip>> readScore(const std::string &name)
{
    std::vector<SoundClip> variants;
    size_t longest = 0;
    for (pugi::xml_node sound = scoreNamed("sound", name.c_str()); sound;
         sound = sound.next_sibling("sound")) {
        // Variants are neighbours of the same name; the first sound with another name ends them.
        if (sound.attribute("name").value() != name)
            break;
        // The other sound replaces this one altogether, variants read so far included. Such a
        // chain has to end at a sound without `like`.
        if (const char *other = sound.attribute("like").value(); *other)
            return readScore(other);
        variants.push_back(ScoreReader(sound).clip);
        longest = std::max(longest, variants.back().size);
    }
    std::vector<std::shared_ptr<const SoundClip>> all;
    for (SoundClip &clip : variants) {
        // Shorter variants get silence at their end, so that the length does not depend on which
        // one is played.
        clip.size = longest;
        all.push_back(std::make_shared<SoundClip>(std::move(clip)));
    }
    return all;
}
