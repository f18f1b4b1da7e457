#pragma once
#include "engine/world/pose.h"
#include "engine/world/sight.h"
#include "engine/world/skeleton.h"
#include <string>

// What figures are made of: named pieces, each a few shapes on bones. They are read from the files in
// figures/wardrobe, which docs/figures.md describes. Lengths are hundredths of a figure's height.
// The things that signs show are made in the same way, in the files of assets/signs.

// One of the colours of whoever wears it, or a colour of its own.
struct Tint {
    enum Source { Skin, Hair, Eyes, Cloth, Trim, Metal, Light, Main, Own };
    Source source = Own;
    Color own;
    int lighter = 0; // steps; darker below 0

    Color stepped(Color color) const;
};
bool parseField(std::string_view text, Sight::Stuff &stuff);
void formatField(Sight::Stuff stuff, std::string &out);
bool parseField(std::string_view text, Tint &tint); // "trim", "cloth--", "#FFD23E+"
void formatField(const Tint &tint, std::string &out);
Color towards(Color from, Color to, float part); // keeps its alpha

struct Piece {
    struct Shape {
        Bone bone = Bone::Body;
        Tint tint;
        bool isRod = false;
        Sight::Limb rod{};
        Sight::Lump lump{};
        int sides = 0;        // of a cut stone, whose lump is a cone
        bool isJewel = false; // which has many facets
        bool isGlint = false; // a light on it, which looks at the viewer
        bool isMirrored = false;
        bool isLeft = false;                        // on the left one of a pair of bones
        bool isFine = false;                        // for a close look only
        std::optional<Sight::Stuff> stuff;          // unless its place tells
        Sight::Stuff ofPaint = Sight::Stuff::Plain; // what things of its colour are made of
        float glow = 0, shine = 0, halo = 0;
        unsigned moods = ~0u; // a bit for each in which it is seen

        Tint tintWith(const Tint &main) const;
        Vec2 squares() const; // of a hide that it shows
        void show(Sight &sight, const Place &place, const Sight::Surface &surface) const;
    };
    std::string name;
    Tint main; // what the tint "main" means unless the wearer says otherwise
    std::vector<Shape> shapes;
    float reach = 0;      // how far it stands out of the hand
    bool isLong = false;  // a robe or a gown, down to the feet
    Vec3 stance;          // degrees by which a sign is turned before it is seen
    bool isAloft = false; // a sign that flies or hangs, and has no ground for its shadow
};
const Piece *signNamed(std::string_view name); // none when there is no such thing

// Pieces as a template names them: "cap goggles:trim scarf:#D9483B".
struct Outfit {
    struct Worn {
        const Piece *piece;
        Tint main;
    };
    std::string text;
    std::vector<Worn> worn;
};
bool parseField(std::string_view text, Outfit &outfit);
void formatField(const Outfit &outfit, std::string &out);
