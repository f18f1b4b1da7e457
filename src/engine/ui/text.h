#pragma once
#include "engine/draw/font.h"
#include "engine/ui/enum_names.h"
#include "engine/ui/widget.h"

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
    void setFontSize(float size);
    TextAlign align() const { return align_; }
    void setAlign(TextAlign align);
    void setBestFit(bool on);
    TextStyle style() const;

    const TextLayout &layout() const; // as it stands in the rectangle now, made on demand
    Vec2 preferredSize(float width = 0) const;

    void paint(Painter &painter) const override;
    float preferredWidth() const override;
    float preferredHeight(float width) const override;

    COMMON_FIELDS(text_, fontSize_, color_, align_, bold_, rich_, wrap_, cut_, bestFit_, lineSpacing_,
                  material_)

protected:
    void relayout(); // after whatever the layout depends on

private:
    std::string text_;
    float fontSize_ = 22, lineSpacing_ = 1;
    TextAlign align_ = TextAlign::MiddleLeft;
    bool bold_ = false, rich_ = true, wrap_ = true, cut_ = false, bestFit_ = false;

    mutable std::unique_ptr<TextLayout> laidOut;
    mutable Rect laidOutIn;
    mutable Color laidOutColor;
    mutable Vec2 measured; // for `measuredFor`
    mutable float measuredFor = -1;
};
