#include "engine/ui/text.h"
#include "engine/draw/painter.h"
COMPONENT(Text)

void Text::relayout()
{
    laidOut.reset();
    measuredFor = -1;
    changed();
}

void Text::set(std::string text)
{
    if (text_ == text)
        return;
    text_ = std::move(text);
    relayout();
}

void Text::setFontSize(float size)
{
    if (std::exchange(fontSize_, size) != size)
        relayout();
}

void Text::setAlign(TextAlign align)
{
    if (std::exchange(align_, align) != align)
        relayout();
}

void Text::setBestFit(bool on)
{
    if (std::exchange(bestFit_, on) != on)
        relayout();
}

TextStyle Text::style() const
{
    TextStyle style;
    style.size = fontSize_;
    style.color = color_;
    style.align = align_;
    style.bold = bold_;
    style.rich = rich_;
    style.wrap = wrap_;
    style.cut = cut_;
    style.lineSpacing = lineSpacing_;
    style.bestFitMin = bestFit_ ? 10 : 0;
    return style;
}

const TextLayout &Text::layout() const
{
    const Rect box = rect().rect();
    // The colour is part of the layout, and setColor() leaves that alone: a fade then costs no new one.
    if (!laidOut || laidOutIn != box || laidOutColor != color_) {
        laidOut = std::make_unique<TextLayout>(text_, box, style());
        laidOutIn = box;
        laidOutColor = color_;
    }
    return *laidOut;
}

Vec2 Text::preferredSize(float width) const
{
    if (measuredFor != width) {
        measured = ::preferredSize(text_, style(), width);
        measuredFor = width;
    }
    return measured;
}

float Text::preferredWidth() const
{
    return std::ceil(preferredSize().x);
}

float Text::preferredHeight(float width) const
{
    return std::ceil(preferredSize(wrap_ ? width : 0).y);
}

void Text::paint(Painter &painter) const
{
    if (!text_.empty())
        painter.text(layout());
}

static constexpr std::string_view alignments[] = {"UpperLeft",  "UpperCenter",  "UpperRight",
                                                  "MiddleLeft", "MiddleCenter", "MiddleRight",
                                                  "LowerLeft",  "LowerCenter",  "LowerRight"};

bool parseField(std::string_view text, TextAlign &value)
{
    return parseName(alignments, text, value);
}

void formatField(TextAlign value, std::string &out)
{
    out += alignments[size_t(value)];
}
