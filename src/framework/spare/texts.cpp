/*
 * Four separate components that give a label's text another form or frame. NumberToImage and
 * TolenTextLineFeed work when they are shown, so a text set later needs SetNum2Image or another
 * showing. TextParentFitter and TexC run with the frames and follow changes by themselves.
 */
#include "framework/spare/texts.h"
#include "engine/text/delimited.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/text.h"
#include "framework/core/m_debug.h"
#include "framework/text/language_manager.h"
#include "framework/text/my_extend_script.h"

COMPONENT(NumberToImage)
COMPONENT(TextParentFitter)
COMPONENT(TolenTextLineFeed)
COMPONENT(TexC)

void NumberToImage::shown()
{
    self = this;
    SetNum2Image();
}

// One text for each place.
std::vector<std::string> NumberToImage::digits() const
{
    const Ref<Text> label = get<Text>();
    const std::string text = label->text().empty() ? "0" : label->text();
    if (!UseSameImageArray)
        return split(text, "*");
    // With three places "1234" gives 9, 9, 9, so this form never has more pieces than places.
    if (text.size() > image.size())
        return std::vector<std::string>(image.size(), "9");
    // Fills up on the left so that the last digit lands in the last place: "42" in four places is
    // 0, 0, 4, 2, or -1, -1, 4, 2 with the blanks hidden.
    std::vector<std::string> all(image.size() - text.size(), SetBlankToZero ? "0" : "-1");
    for (const char digit : text)
        all.emplace_back(1, digit);
    return all;
}

void NumberToImage::SetNum2Image()
{
    const std::vector<std::string> all = digits();
    for (size_t i = 0; i < all.size(); ++i) {
        const int digit = MyExtendScript::AStringToInt(all[i]);
        Image &place = *image.at(i);
        if (digit >= 0 && !UseSameImageArray)
            MDebug::Log(digit, i, imageArray.at(i).sprite.size());
        if (digit >= 0)
            place.setSprite(imageArray.at(UseSameImageArray ? 0 : i).sprite.at(size_t(digit)));
        place.setVisible(digit >= 0);
    }
}

void TextParentFitter::lateFrame()
{
    const Ref<Text> text = get<Text>();
    const float widest = 600 - offsetOfParent.x;
    // With the default offset of 60 an open frame allows 540: a text 700 wide is measured again at
    // 540 for the height it needs there.
    const bool isLong = isOpen && text->preferredSize().x > widest;
    const Vec2 wanted = text->preferredSize(isLong ? widest : 0);
    if (wanted == known)
        return;
    known = wanted;
    const Vec2 size{isLong ? widest : std::ceil(wanted.x), std::ceil(wanted.y)};
    parentSize = {std::max(size.x + offsetOfParent.x, minSizeOfParent.x),
                  std::max(size.y + offsetOfParent.y, minSizeOfParent.y)};
    if (Object *parent = object().parent())
        parent->getOrAdd<RectTransform>().setSize(parentSize);
    rect().setSize(size);
}

void TolenTextLineFeed::shown()
{
    const Ref<Text> text = get<Text>();
    text->set(withLineBreaks(text->text()));
}

void TexC::frame()
{
    // Struck from `s` and not from the label's own text, or the strokes would pile up frame by
    // frame.
    dd->set(MyExtendScript::SetDeletLine(s));
}
