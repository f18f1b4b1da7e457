#pragma once
#include "engine/draw/font.h"
#include "engine/ui/enum_names.h"
#include "engine/ui/widget.h"

// What is drawn of a text: four corners for each of its characters, in the order of TextCharacter::corners,
// those of the markup without area.
struct TextCorner {
    Vec3 position;
    Color color;
    Vec2 part, second; // two channels of places in a texture
    int character = 0; // whose picture it shows
};
using TextMesh = std::vector<TextCorner>;

// Changes what is drawn of the text beside it. It gets triangles: six corners for each character.
class TextEffect : public Component {
public:
    virtual void change(TextMesh &triangles) = 0;
};

// A text in its rectangle, with the tags that TextStyle names. Texts from outside go through withoutMarkup().
class Text : public Graphic {
public:
    Text() { color_ = Color::hex(0xF3EDDF); }
    const std::string &text() const { return text_; }
    void set(std::string text);
    template<class Number>
    requires std::is_integral_v<Number>
    void set(Number number) { set(std::to_string(number)); }

    float fontSize() const { return fontSize_; }
    void setFontSize(float size) { apply(fontSize_, size); }
    void setAlign(TextAlign align) { apply(align_, align); }
    void setRich(bool on) { apply(rich_, on); } // understands tags
    void setWrap(bool on) { apply(wrap_, on); }
    void setCut(bool on) { apply(cut_, on); } // leaves out what is below the rectangle
    TextStyle style() const;

    const TextLayout &layout() const; // as it stands in the rectangle now, made on demand
    Vec2 preferredSize(float width = 0) const;

    virtual void fillMesh(TextMesh &mesh) const;     // for texts that draw themselves differently
    virtual bool fillsMesh() const { return false; } // true when fillMesh() does more than the usual

    bool isEmpty() const override { return text_.empty(); }
    void paint(Painter &painter) const override;
    static inline bool leavesOutLetters = false; // for who looks at what lies below them
    float preferredWidth() const override;
    float preferredHeight(float width) const override;

    COMMON_FIELDS(text_, fontSize_, color_, align_, bold_, rich_, wrap_, cut_, bestFit_, lineSpacing_,
                  outline_, material_, plate_)

private:
    template<class Value> void apply(Value &own, Value value)
    {
        if (std::exchange(own, value) != value)
            relayout();
    }
    void relayout();

    std::string text_;
    float fontSize_ = 22, lineSpacing_ = 1, outline_ = 0;
    Color plate_{0, 0, 0, 0}; // behind the words, where they lie on a picture
    TextAlign align_ = TextAlign::MiddleLeft;
    bool bold_ = false, rich_ = true, wrap_ = true, cut_ = false, bestFit_ = false;

    mutable std::unique_ptr<TextLayout> laidOut;
    mutable Rect laidOutIn;
    mutable Color laidOutColor;
    mutable Vec2 natural{-1, -1}, wrapped; // sizes, the second one for lines of `wrappedAt`
    mutable float wrappedAt = -1;
};
