// Texts that show digits as sprites, fit their frame, or are struck through.
#pragma once
#include "engine/ui/sprite.h"
#include "engine/ui/widget.h"

class Image;
class Text;

// The sprites of the digits 0 to 9.
struct ImageArray {
    std::vector<Sprite> sprite;
    FIELDS(sprite)
};

// Shows the number in the text beside it with sprites. With one set of digits for all places the number
// stands on the right, and one that is too long shows nines; otherwise the places are separated by "*". A
// negative digit hides its place.
class NumberToImage final : public Component {
public:
    std::vector<Ref<Image>> image; // a place each, from left to right
    std::vector<ImageArray> imageArray;
    bool UseSameImageArray = false;
    bool SetBlankToZero = true;            // the places before the number
    static inline Ref<NumberToImage> self; // the one shown last

    void SetNum2Image();
    void shown() override;
    FIELDS(image, imageArray, UseSameImageArray, SetBlankToZero)
    OPERATIONS(SetNum2Image)

private:
    std::vector<std::string> digits() const;
};

// A frame that grows with the text in it.
class TextParentFitter final : public Widget {
public:
    Vec2 minSizeOfParent{200, 100}, offsetOfParent{60, 30};
    Vec2 parentSize;
    bool isOpen = false; // a frame of 600 is wide enough: longer texts are broken into lines

    void lateFrame() override;
    FIELDS(minSizeOfParent, offsetOfParent, isOpen)

private:
    Vec2 known;
};

// Breaks lines where the text has "\n" in two characters.
class TolenTextLineFeed final : public Component {
public:
    void shown() override;
};

// Strikes a text through.
class TexC final : public Component {
public:
    Ref<Text> dd;
    std::string s;

    void frame() override;
    FIELDS(dd, s)
};
