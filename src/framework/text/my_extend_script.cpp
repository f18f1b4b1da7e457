/*
 * Reads numbers from texts, rounds, strikes text through and fits icons into a box. The list
 * readers hand each piece to a parser that throws, so one bad piece means no list at all.
 */
#include "framework/text/my_extend_script.h"

#include "engine/core/log.h"
#include "engine/text/utf8.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "framework/text/float_until.h"

#include <cmath>
#include <stdexcept>

int MyExtendScript::AStringToInt(std::string_view text)
{
    if (const auto number = toInt(text))
        return *number;
    throw std::invalid_argument("not a whole number: \"" + std::string(text) + '"');
}

std::vector<int> MyExtendScript::ToIntArray(std::string_view text, std::string_view splitChar)
{
    if (text.empty())
        return {};
    return StringToArray(text, AStringToInt, splitChar);
}

std::vector<float> MyExtendScript::ToFloatArray(std::string_view text, std::string_view splitChar)
{
    return StringToArray(text, FloatUntil::Parse, splitChar);
}

int MyExtendScript::FloatToInt(float intPut, int qzff)
{
    // Cuts towards zero: 2.7 is 2 and -2.7 is -2, which way 1 then turns into 3 and -1.
    const int cut = int(intPut);
    switch (qzff) {
    case 0:
        return cut;
    case 1:
        return cut + 1;
    case 2:
        // The difference is never above zero for negative numbers, so -2.7 stays -2 while 2.5
        // becomes 3.
        return intPut - float(cut) >= 0.5f ? cut + 1 : cut;
    case 3:
        return int(std::nearbyint(double(intPut)));
    }
    return 0;
}

std::string MyExtendScript::SetDeletLine(std::string_view text)
{
    constexpr char32_t longStroke = 0x336;
    std::string struck;
    // nextCodePoint moves `at` on. Going by code points keeps characters of several bytes whole,
    // and the stroke must follow the character it combines with.
    for (size_t at = 0; at < text.size();) {
        appendUtf8(struck, nextCodePoint(text, at));
        appendUtf8(struck, longStroke);
    }
    return struck;
}

Text &MyExtendScript::SetText(Text &text, const ValueText &context)
{
    text.set(context.text);
    return text;
}

Image &MyExtendScript::SetSprite(Image &image, Sprite sprite, std::optional<Vec2> sizeDelta, bool forceTo)
{
    image.setSprite(sprite);
    // The scale below is measured from the native size, so this has to come first.
    image.setNativeSize();
    if (!sizeDelta)
        return image;
    const Vec2 size = image.rect().size();
    // A sprite of 200 by 100 in a box of 100 by 100 gets 0.5 and ends as 100 by 50. One of 50 by
    // 50 gets 2 and changes only with `forceTo`.
    const float scale = std::min(sizeDelta->x / size.x, sizeDelta->y / size.y); // touches the box on one side
    if (scale < 1 || forceTo)
        image.rect().setSize(size * scale);
    return image;
}

void MyExtendScript::logInfo(const std::string &text)
{
    Log::info(text);
}
void MyExtendScript::logError(const std::string &text)
{
    Log::error(text);
}
