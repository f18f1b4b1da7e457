/*
 * Draws small pictures from a table of coloured pieces, each an outline written as text on a
 * square of 100 by 100. A shape's name finds its run of rows by binary search, so the table has to
 * stay sorted. Painting reads the text of a row into closed lines of points: a first pass strokes
 * them in dark ink, except for shine, and a second joins them into polygons and fills them in row
 * order. The caller gives one main colour, from which some tones are mixed while the others are
 * fixed.
 */
#include "engine/draw/icon_shapes.h"

#include "engine/draw/theme.h"

namespace {

// The place of a tone in this list is its place in the colour table of paintOf, so both must
// change together. Main, Light and Dark follow the caller's colour; the others look the same in
// every icon.
enum class Tone { Main, Light, Dark, Steel, Gold, Wood, Paper, Ink, Shine };

// One coloured piece of a shape; its rows follow each other, the lowest piece first. The outline is written
// in hundredths of the side, +y up: "M x y" starts it, "L x y" is a line, "Q cx cy x y" a curve, "O x y r" a
// circle and "H x y r" a round hole.
struct IconPiece {
    // Shared by the rows of one shape and compared as a whole, so "chest" does not find the rows
    // of "chest-open".
    std::string_view shape;
    Tone tone;
    // Has to begin with M, O or H, since L and Q go on from the last line and nothing checks that
    // there is one. A bend may lie outside the square without the curve leaving it: the middle of
    // "M 4 50 Q 50 104 96 50" is at y = 50/4 + 104/2 + 50/4 = 77.
    std::string_view outline;
};

// The struct gives `using enum` a scope of its own, so the rows can say Gold for Tone::Gold and
// the short names stay out of the namespace. A new shape goes in at its alphabetical place, a
// shorter name before a longer one that begins with it. Within a shape, a row moved up is painted
// earlier and can vanish under those after it.
struct IconPieces {
    using enum Tone;
    // clang-format off
    static constexpr IconPiece all[] = {
    {"armour", Main, "M 30 92 L 40 82 Q 50 76 60 82 L 70 92 L 94 76 L 84 54 L 76 60 L 77 12 Q 50 2 23 12 L 24 60 L 16 54 L 6 76"},
    {"armour", Light, "M 31 68 Q 50 78 69 68 L 65 40 Q 50 32 35 40"},
    {"armour", Gold, "M 23 28 Q 50 18 77 28 L 77 18 Q 50 8 23 18"},
    {"arrow", Gold, "M 92 50 L 52 90 L 52 66 L 10 66 L 10 34 L 52 34 L 52 10"},
    {"arrow", Shine, "M 16 60 L 58 60 L 58 76 L 84 50 L 16 50"},
    {"bag", Main, "M 38 70 Q 2 40 12 18 Q 20 6 50 6 Q 80 6 88 18 Q 98 40 62 70"},
    {"bag", Light, "M 34 60 Q 14 40 20 22 Q 30 48 44 62"},
    {"bag", Dark, "M 38 74 L 28 92 Q 40 84 50 93 Q 60 84 72 92 L 62 74"},
    {"bag", Gold, "M 35 66 L 65 66 L 65 75 L 35 75"},
    {"balloon", Main, "M 50 96 Q 86 94 84 60 Q 80 32 54 24 L 59 15 L 41 15 L 46 24 Q 20 32 16 60 Q 14 94 50 96"},
    {"balloon", Shine, "M 34 84 Q 22 74 25 58 Q 34 58 38 74"},
    {"balloon", Wood, "M 48 15 L 52 15 L 53 3 L 49 3"},
    {"bolt", Gold, "M 60 97 L 16 46 L 44 46 L 34 3 L 84 58 L 54 58"},
    {"bolt", Shine, "M 55 86 L 27 51 L 48 51 L 46 60"},
    {"boot", Main, "M 32 92 L 64 92 L 62 48 Q 68 38 82 35 Q 95 30 93 12 L 28 12 Q 30 50 32 92"},
    {"boot", Light, "M 38 76 L 48 76 L 47 46 Q 46 32 56 26 L 36 24"},
    {"boot", Gold, "M 29 94 L 67 94 L 66 80 L 30 80"},
    {"boot", Dark, "M 26 15 L 94 15 L 94 6 L 26 6"},
    {"bottle", Steel, "M 42 90 L 58 90 L 58 70 Q 88 56 86 32 Q 82 6 50 6 Q 18 6 14 32 Q 12 56 42 70"},
    {"bottle", Main, "M 19 40 Q 35 48 50 41 Q 65 34 81 40 Q 84 11 50 11 Q 16 11 19 40"},
    {"bottle", Shine, "M 27 50 Q 22 38 26 26 Q 33 28 33 52"},
    {"bottle", Wood, "M 39 96 L 61 96 L 58 80 L 42 80"},
    {"broom", Wood, "M 86 96 L 94 88 L 50 42 L 42 50"},
    {"broom", Gold, "M 36 56 L 56 36 Q 46 14 24 4 Q 22 10 16 12 Q 14 18 8 18 Q 8 24 3 26 Q 14 46 36 56"},
    {"broom", Main, "M 33 60 L 60 33 L 54 27 L 27 54"},
    {"button", Main, "O 50 50 42"},
    {"button", Light, "O 50 50 42 H 50 50 33"},
    {"button", Ink, "O 40 60 5 O 60 60 5 O 40 40 5 O 60 40 5"},
    {"capsule", Paper, "M 14 38 Q 2 22 14 12 Q 24 2 38 14 L 62 38 L 38 62"},
    {"capsule", Main, "M 86 62 Q 98 78 86 88 Q 76 98 62 86 L 38 62 L 62 38"},
    {"capsule", Gold, "M 33 61 L 61 33 L 67 39 L 39 67"},
    {"capsule", Shine, "M 50 68 L 66 84 Q 74 88 78 84 L 56 62"},
    {"card", Gold, "M 22 96 L 78 96 L 78 4 L 22 4"},
    {"card", Main, "M 28 90 L 72 90 L 72 10 L 28 10"},
    {"card", Light, "M 50 78 L 64 50 L 50 22 L 36 50"},
    {"card", Gold, "O 50 50 7"},
    {"check", Main, "M 8 48 L 24 64 L 42 44 L 78 86 L 93 72 L 43 13"},
    {"chest", Wood, "M 8 8 L 92 8 L 92 54 L 8 54"},
    {"chest", Main, "M 8 54 L 92 54 Q 92 90 70 90 L 30 90 Q 8 90 8 54"},
    {"chest", Shine, "M 17 62 Q 18 82 32 83 L 68 83 Q 50 78 30 78"},
    {"chest", Gold, "M 6 48 L 94 48 L 94 58 L 6 58"},
    {"chest", Gold, "M 18 8 L 28 8 L 28 90 L 18 78"},
    {"chest", Gold, "M 72 8 L 82 8 L 82 78 L 72 90"},
    {"chest", Gold, "M 39 66 L 61 66 L 61 38 L 39 38"},
    {"chest", Ink, "O 50 54 5"},
    {"chest-open", Main, "M 12 48 L 88 48 L 95 86 Q 95 98 76 98 L 24 98 Q 5 98 5 86"},
    {"chest-open", Dark, "M 19 50 L 81 50 L 86 87 L 14 87"},
    {"chest-open", Gold, "M 12 48 Q 22 70 37 64 Q 50 82 63 64 Q 78 70 88 48"},
    {"chest-open", Shine, "O 50 66 5 O 29 58 4 O 70 58 4"},
    {"chest-open", Wood, "M 8 8 L 92 8 L 92 50 L 8 50"},
    {"chest-open", Gold, "M 18 8 L 28 8 L 28 50 L 18 50"},
    {"chest-open", Gold, "M 72 8 L 82 8 L 82 50 L 72 50"},
    {"chest-open", Gold, "M 39 50 L 61 50 L 61 32 L 39 32"},
    {"chip", Main, "M 50 80 L 76 52 L 54 20 L 24 42"},
    {"chip", Light, "M 50 80 L 52 50 L 24 42"},
    {"chip", Dark, "M 76 52 L 54 20 L 52 50"},
    {"clock", Gold, "O 50 50 44"},
    {"clock", Paper, "O 50 50 35"},
    {"clock", Main, "O 50 50 35 H 50 50 30"},
    {"clock", Ink, "M 47 76 L 53 76 L 53 50 L 70 38 L 66 33 L 47 46"},
    {"close", Light, "M 22 90 L 50 62 L 78 90 L 90 78 L 62 50 L 90 22 L 78 10 L 50 38 L 22 10 L 10 22 L 38 50 L 10 78"},
    {"cloth", Main, "M 34 92 Q 50 78 66 92 L 94 74 L 82 52 L 74 58 L 84 8 Q 50 -1 16 8 L 26 58 L 18 52 L 6 74"},
    {"cloth", Light, "M 42 84 L 58 84 L 62 7 Q 50 4 38 7"},
    {"cloth", Gold, "M 25 48 Q 50 38 75 48 L 76 38 Q 50 28 24 38"},
    {"cloud", Paper, "M 24 24 Q 4 26 5 44 Q 7 61 25 60 Q 30 85 54 83 Q 74 81 77 62 Q 96 61 95 43 Q 94 25 76 24"},
    {"cloud", Shine, "M 36 66 Q 40 77 53 76 Q 44 70 43 62"},
    {"cloud", Gold, "M 50 66 L 32 47 L 43 47 L 43 32 L 57 32 L 57 47 L 68 47"},
    {"cog", Steel, "M 42 96 L 58 96 L 61 84 L 71 79 L 82 86 L 92 74 L 84 64 L 87 55 L 97 50 L 95 36 L 83 36 L 78 26 L 83 15 L 71 6 L 62 14 L 50 12 L 41 3 L 27 8 L 28 20 L 20 28 L 8 27 L 3 41 L 13 48 L 14 59 L 6 69 L 15 82 L 27 78 L 37 84"},
    {"cog", Dark, "O 50 49 20"},
    {"coin", Gold, "O 50 50 44"},
    {"coin", Wood, "O 50 50 34 H 50 50 30"},
    {"coin", Shine, "M 20 62 Q 28 82 48 84 Q 30 74 26 56"},
    {"coin", Main, "M 50 74 L 66 50 L 50 26 L 34 50"},
    {"crystal", Dark, "M 20 12 L 6 48 L 14 66 L 32 54 L 44 10"},
    {"crystal", Dark, "M 80 12 L 95 42 L 88 58 L 70 50 L 56 10"},
    {"crystal", Main, "M 38 6 L 28 70 L 50 96 L 72 70 L 62 6"},
    {"crystal", Light, "M 38 6 L 28 70 L 50 96 L 50 6"},
    {"crystal", Shine, "M 34 68 L 47 84 L 45 40"},
    {"drop", Main, "M 50 96 Q 86 52 82 34 Q 76 6 50 6 Q 24 6 18 34 Q 14 52 50 96"},
    {"drop", Shine, "M 30 46 Q 24 26 40 16 Q 35 30 40 46 Q 36 56 30 46"},
    {"eye", Paper, "M 4 50 Q 50 104 96 50 Q 50 -4 4 50"},
    {"eye", Main, "O 50 50 24"},
    {"eye", Ink, "O 50 50 11"},
    {"eye", Paper, "O 58 59 6"},
    {"flame", Main, "M 54 97 Q 84 66 82 36 Q 78 4 50 4 Q 20 4 17 36 Q 18 56 32 70 Q 36 56 44 56 Q 42 80 54 97"},
    {"flame", Gold, "M 52 58 Q 70 40 66 24 Q 62 9 49 9 Q 34 10 33 26 Q 34 38 42 44 Q 50 46 52 58"},
    {"flower", Main, "O 50 76 19 O 76 56 19 O 66 26 19 O 34 26 19 O 24 56 19"},
    {"flower", Light, "O 50 48 24"},
    {"flower", Gold, "O 50 48 15"},
    {"gem", Main, "M 28 88 L 72 88 L 95 60 L 50 6 L 5 60"},
    {"gem", Light, "M 28 88 L 72 88 L 64 60 L 36 60"},
    {"gem", Shine, "M 28 88 L 36 60 L 5 60"},
    {"gem", Dark, "M 95 60 L 64 60 L 50 6"},
    {"ghost", Paper, "M 50 95 Q 84 94 84 56 L 86 8 Q 76 20 68 9 Q 60 2 50 12 Q 40 2 32 9 Q 24 20 14 8 L 16 56 Q 16 94 50 95"},
    {"ghost", Ink, "O 38 62 7 O 62 62 7"},
    {"ghost", Main, "M 40 46 Q 50 36 60 46 Q 50 28 40 46"},
    {"hand", Paper, "M 30 6 L 74 6 Q 86 34 82 62 L 70 62 L 69 54 L 68 72 L 57 72 L 56 56 L 54 94 L 42 94 L 42 50 L 28 58 L 16 50"},
    {"home", Main, "M 50 94 L 96 52 L 84 52 L 84 8 L 16 8 L 16 52 L 4 52"},
    {"home", Paper, "M 22 50 L 50 76 L 78 50 L 78 14 L 22 14"},
    {"home", Wood, "M 41 14 L 59 14 L 59 44 L 41 44"},
    {"jewel", Dark, "M 30 94 L 70 94 L 88 76 L 88 24 L 70 6 L 30 6 L 12 24 L 12 76"},
    {"jewel", Light, "M 30 94 L 70 94 L 62 76 L 38 76 L 29 67 L 29 33 L 12 24 L 12 76"},
    {"jewel", Main, "M 38 76 L 62 76 L 71 67 L 71 33 L 62 24 L 38 24 L 29 33 L 29 67"},
    {"jewel", Shine, "M 34 64 L 41 71 L 58 71 L 34 42"},
    {"key", Gold, "O 30 70 25 H 30 70 12"},
    {"key", Gold, "M 42 50 L 50 58 L 94 14 L 86 6 L 78 14 L 70 6 L 62 14 L 70 22 L 64 28"},
    {"key", Main, "O 30 70 6"},
    {"letter", Paper, "M 6 16 L 94 16 L 94 84 L 6 84"},
    {"letter", Light, "M 6 84 L 50 42 L 94 84"},
    {"letter", Main, "O 50 46 12"},
    {"lock", Steel, "M 26 50 L 26 66 Q 28 94 50 94 Q 72 94 74 66 L 74 50 L 62 50 L 62 66 Q 60 82 50 82 Q 40 82 38 66 L 38 50"},
    {"lock", Gold, "M 16 6 L 84 6 L 84 54 L 16 54"},
    {"lock", Ink, "M 44 34 Q 40 44 50 46 Q 60 44 56 34 L 58 18 L 42 18"},
    {"minus", Light, "M 10 60 L 90 60 L 90 40 L 10 40"},
    {"mirror", Gold, "O 50 62 34"},
    {"mirror", Steel, "O 50 62 26"},
    {"mirror", Shine, "M 34 72 Q 42 84 54 82 L 34 58"},
    {"mirror", Main, "M 43 30 L 57 30 L 59 3 L 41 3"},
    {"mouth", Main, "M 4 54 Q 34 88 50 70 Q 66 88 96 54 Q 50 -8 4 54"},
    {"mouth", Paper, "M 16 54 Q 50 64 84 54 Q 50 40 16 54"},
    {"orb", Gold, "M 26 6 L 74 6 L 66 24 L 34 24"},
    {"orb", Main, "O 50 56 38"},
    {"orb", Light, "O 50 52 20"},
    {"orb", Shine, "M 22 60 Q 24 84 50 87 Q 32 76 30 58"},
    {"pause", Light, "M 16 88 L 40 88 L 40 12 L 16 12"},
    {"pause", Light, "M 60 88 L 84 88 L 84 12 L 60 12"},
    {"picture", Gold, "M 6 90 L 94 90 L 94 10 L 6 10"},
    {"picture", Light, "M 14 82 L 86 82 L 86 18 L 14 18"},
    {"picture", Main, "M 14 18 L 38 56 L 54 36 L 66 50 L 86 18"},
    {"picture", Gold, "O 70 68 8"},
    {"play", Light, "M 20 92 L 88 50 L 20 8"},
    {"plus", Light, "M 39 90 L 61 90 L 61 61 L 90 61 L 90 39 L 61 39 L 61 10 L 39 10 L 39 39 L 10 39 L 10 61 L 39 61"},
    {"pole", Wood, "M 6 10 L 12 4 L 66 84 L 60 90"},
    {"pole", Main, "M 54 82 Q 68 102 86 86 L 82 80 Q 70 90 62 78"},
    {"pole", Main, "M 64 66 L 78 82 L 92 66"},
    {"pole", Gold, "M 67 66 L 89 66 L 86 40 L 70 40"},
    {"pole", Paper, "O 78 54 6"},
    {"pole", Main, "M 66 41 L 90 41 L 88 33 L 68 33"},
    {"pole", Main, "M 20 36 L 29 30 L 37 42 L 28 48"},
    {"ribbon", Main, "M 30 54 L 20 4 L 40 16 L 50 40 L 60 16 L 80 4 L 70 54"},
    {"ribbon", Gold, "O 50 66 29"},
    {"ribbon", Light, "O 50 66 20"},
    {"ring", Gold, "O 50 36 32 H 50 36 21"},
    {"ring", Main, "M 36 96 L 64 96 L 74 82 L 50 58 L 26 82"},
    {"ring", Shine, "M 36 96 L 64 96 L 58 82 L 42 82"},
    {"search", Steel, "O 42 58 34 H 42 58 24"},
    {"search", Wood, "M 62 44 L 70 52 L 96 16 L 86 6"},
    {"shard", Main, "M 58 96 L 84 62 L 70 10 L 30 4 L 14 44"},
    {"shard", Light, "M 58 96 L 52 48 L 14 44"},
    {"shard", Dark, "M 52 48 L 84 62 L 70 10"},
    {"shell", Main, "M 50 6 Q 10 30 6 62 Q 18 84 34 84 Q 42 96 50 90 Q 58 96 66 84 Q 82 84 94 62 Q 90 30 50 6"},
    {"shell", Light, "M 50 6 L 44 88 L 34 82"},
    {"shell", Light, "M 50 6 L 16 70 L 9 60"},
    {"shell", Light, "M 50 6 L 70 82 L 62 86"},
    {"skull", Paper, "M 50 95 Q 92 92 90 54 Q 88 36 72 32 L 70 8 L 30 8 L 28 32 Q 12 36 10 54 Q 8 92 50 95"},
    {"skull", Ink, "O 33 54 12 O 67 54 12"},
    {"skull", Ink, "M 50 42 L 57 30 L 43 30"},
    {"snow", Light, "M 45 97 L 55 97 L 55 3 L 45 3"},
    {"snow", Light, "M 7 70 L 12 79 L 93 30 L 88 21"},
    {"snow", Light, "M 12 21 L 7 30 L 88 79 L 93 70"},
    {"snow", Main, "M 50 70 L 67 60 L 67 40 L 50 30 L 33 40 L 33 60"},
    {"stone", Dark, "M 50 96 L 88 76 L 90 28 L 50 4 L 10 28 L 12 76"},
    {"stone", Main, "M 50 88 L 81 71 L 82 33 L 50 13 L 18 33 L 19 71"},
    {"stone", Shine, "M 50 88 L 81 71 L 74 67 L 50 80 L 26 67 L 19 71"},
    {"sword", Steel, "M 27 41 L 76 90 L 96 96 L 90 76 L 41 27"},
    {"sword", Shine, "M 27 41 L 76 90 L 96 96 L 34 34"},
    {"sword", Wood, "M 25 33 L 11 19 L 19 11 L 33 25"},
    {"sword", Main, "M 14 45 L 22 53 L 53 22 L 45 14"},
    {"sword", Gold, "O 13 13 9"},
    {"ticket", Main, "M 4 80 L 96 80 L 96 62 Q 82 50 96 38 L 96 20 L 4 20 L 4 38 Q 18 50 4 62"},
    {"ticket", Light, "M 20 68 L 80 68 L 80 32 L 20 32"},
    {"ticket", Gold, "M 50 64 L 55 54 L 66 53 L 58 46 L 61 36 L 50 42 L 39 36 L 42 46 L 34 53 L 45 54"},
    {"tool", Wood, "M 20 4 L 8 16 L 56 64 L 68 52"},
    {"tool", Steel, "M 42 66 L 68 40 L 96 68 L 86 78 L 76 74 L 70 94"},
    {"tool", Main, "M 40 62 L 64 38 L 70 44 L 46 68"},
    };
    // clang-format on
};
// Stops the build when a name is out of order, as the binary search could then miss rows. It does
// not see a wrong order among rows that share a name.
static_assert(std::ranges::is_sorted(IconPieces::all, {}, &IconPiece::shape));

// The span points into the constant table, so it stays good for the whole run. "gem" gives its
// four rows as they are written; an unknown or empty word gives an empty span.
std::span<const IconPiece> piecesOf(std::string_view shape)
{
    return std::ranges::equal_range(IconPieces::all, shape, {}, &IconPiece::shape);
}

using Outline = std::vector<std::vector<Vec2>>; // closed lines, the holes among them run the other way round

// Eats the text of one outline from the front: each step takes what it needs off rest_ and adds
// points to lines_. It reports no errors, and it only views the text, which must outlive it. One
// reader serves for one read, which gives its lines away.
class OutlineReader {
public:
    explicit OutlineReader(std::string_view text) : rest_(text) {}

    // Returned by value, so a loop can run over the lines although the reader was a temporary, as
    // in paintIconShape. It ends on every text, since each round takes at least one character
    // away.
    Outline read()
    {
        while (!rest_.empty()) {
            const char command = rest_.front();
            rest_.remove_prefix(1);
            readCommand(command);
        }
        return std::move(lines_);
    }

private:
    void readCommand(char command)
    {
        if (command == ' ')
            return;
        // Every command has a point next, so it is read before the letter is looked at: the start
        // or end of a line, the bend of a curve, the middle of a circle.
        const Vec2 first = point();
        if (command == 'M') {
            lines_.push_back({first});
        } else if (command == 'L') {
            lines_.back().push_back(first);
        } else if (command == 'Q') {
            addCurve(first, point());
        } else {
            // With y up, O runs clockwise and H the other way. In "O 50 50 42 H 50 50 33" the two
            // turns cancel inside the hole and leave only the ring from 33 to 42 enclosed. Any
            // letter but M, L, Q and O counts as H.
            addCircle(first, number(), command == 'O' ? -1.0f : 1.0f);
        }
    }

    // A quadratic Bézier curve cut into 12 straight parts. Halfway through "M 50 96 Q 86 52 82 34"
    // the three points weigh 1/4, 1/2 and 1/4, which gives 76, 58.5.
    void addCurve(Vec2 bend, Vec2 to)
    {
        constexpr int Steps = 12;
        std::vector<Vec2> &line = lines_.back();
        // A copy, because push_back may move the points of the line elsewhere and a reference
        // would then dangle.
        const Vec2 from = line.back();
        // Begins at 1 as the start is in the line already. At the last step rest is 0, so the line
        // ends exactly on `to`, where the next command goes on.
        for (int i = 1; i <= Steps; ++i) {
            const float t = float(i) / Steps, rest = 1 - t;
            line.push_back(from * (rest * rest) + bend * (2 * rest * t) + to * (t * t));
        }
    }

    // A circle opens a line of its own. An L or Q right after it would add to the circle, so an M
    // has to come first.
    void addCircle(Vec2 middle, float radius, float direction)
    {
        constexpr int Steps = 40;
        lines_.emplace_back();
        // Stops one step short of the full turn, as the users of a line close it themselves. A
        // radius of 42 around 50, 50 starts at 92, 50; step 10 is at 50, 8 for O and at 50, 92 for
        // H.
        for (int i = 0; i < Steps; ++i) {
            const float angle = direction * 2 * Pi * float(i) / Steps;
            lines_.back().push_back(middle + Vec2{std::cos(angle), std::sin(angle)} * radius);
        }
    }

    float number()
    {
        // std::from_chars does not skip blanks, so they go first. If nothing else is left, the
        // search gives npos, and std::min keeps the cut within the text.
        rest_.remove_prefix(std::min(rest_.find_first_not_of(' '), rest_.size()));
        float value = 0;
        // Where no number stands, value stays 0 and nothing is taken off. A minus sign is read
        // too, as in "Q 50 -4 4 50"; a plus sign is not.
        const char *end = std::from_chars(rest_.data(), rest_.data() + rest_.size(), value).ptr;
        rest_.remove_prefix(size_t(end - rest_.data()));
        return value;
    }
    Vec2 point()
    {
        const float x = number();
        return {x, number()};
    }

    std::string_view rest_;
    Outline lines_;
};

Gradient paintOf(Tone tone, Color main)
{
    constexpr Color light = Color::hex(0xFFFFFF), dark = Color::hex(0x000000);
    const Color byTone[] = {main,
                            Theme::mix(main, light, 0.45f),
                            Theme::mix(main, dark, 0.35f),
                            Color::hex(0xB9C6DA),
                            Color::hex(0xF0BE55),
                            Color::hex(0x9A6B43),
                            Color::hex(0xF5ECD8),
                            IconInk,
                            light.withAlpha(0.35f)};
    const Color color = byTone[size_t(tone)];
    // These two stay flat, so ink is the very colour of the edge and runs into it without a seam.
    if (tone == Tone::Shine || tone == Tone::Ink)
        return color;
    return {Theme::mix(color, light, 0.18f), Theme::mix(color, dark, 0.16f)};
}

// One polygon holds all lines: the way from one to the next is gone back at the end, and encloses nothing.
std::vector<Vec2> cornersOf(const Outline &outline)
{
    // For lines with the starts a, b and c, the corners are each line followed by its own start,
    // then c, b, a. The steps from a to b and from b to c are thus walked once each way. The four
    // circles of "button" make 4 * 41 + 4 = 168 corners. Each line needs at least one point, which
    // M and the circles give it.
    std::vector<Vec2> corners;
    for (const std::vector<Vec2> &line : outline) {
        corners.insert(corners.end(), line.begin(), line.end());
        corners.push_back(line.front());
    }
    // i is unsigned, so it is tested before it is lowered; a test for i >= 0 would never end.
    for (size_t i = outline.size(); i-- > 0;)
        corners.push_back(outline[i].front());
    return corners;
}

}

bool isIconShape(std::string_view word)
{
    return !piecesOf(word).empty();
}

// The points go to the painter as they stand in the table, so placing and sizing the icon is up to
// the caller. An unknown word paints nothing. The last point of each line is joined to the first,
// and holes get an edge as well.
void paintIconShape(Painter &painter, std::string_view word, Color main)
{
    // All pieces get one dark edge around them together.
    for (const IconPiece &piece : piecesOf(word))
        if (piece.tone != Tone::Shine)
            for (const std::vector<Vec2> &line : OutlineReader(piece.outline).read())
                for (size_t i = 0; i < line.size(); ++i)
                    painter.line(line[i], line[(i + 1) % line.size()], 6, IconInk);
    // Filling starts only when every edge is down, so the fills cover the inner side of the
    // strokes and those between overlapping pieces. Only the outer side, about 3 of the 6, remains
    // around the whole. With both in one loop, each upper piece would show a dark rim of its own.
    for (const IconPiece &piece : piecesOf(word))
        painter.polygon(cornersOf(OutlineReader(piece.outline).read()), paintOf(piece.tone, main));
}
