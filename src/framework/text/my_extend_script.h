// Small steps that windows and managers share: labels and icons, whole numbers in save
// texts, rounding.
#pragma once

#include "engine/math/vector.h"
#include "engine/text/delimited.h"
#include "engine/ui/sprite.h"
#include "framework/core/value_text.h"

#include <algorithm>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class Image;
class Text;

class MyExtendScript {
public:
    // Numbers in texts. A piece that is no number throws, an empty text has no pieces.
    static int AStringToInt(std::string_view text);
    static std::vector<int> ToIntArray(std::string_view text, std::string_view splitChar);
    static std::vector<float> ToFloatArray(std::string_view text, std::string_view splitChar); // spare

    // The values joined, without a separator at the end.
    template<class List> static std::string ListToString(const List &list, std::string_view separator)
    {
        return join(list, separator);
    }
    template<class List, class Handle>
    requires requires(const List &list, const Handle &handle) { handle(*std::begin(list)); }
    static std::string ListToString(const List &list, const Handle &handle, std::string_view linkStr)
    {
        std::vector<std::string> pieces;
        for (const auto &element : list)
            pieces.push_back(handle(element));
        return join(pieces, linkStr);
    }
    template<class List, class... Rest>
    static std::string ArrayToString(const List &list, const Rest &...rest)
    {
        return ListToString(list, rest...);
    }
    // {1: 5, 2: 7} with "_" and ";" is "1_5;2_7".
    template<class Map>
    static std::string DicToString(const Map &map, std::string_view splitChar, std::string_view splitChar2)
    {
        const auto pair = [&](const auto &entry) {
            return toText(entry.first) + std::string(splitChar) + toText(entry.second);
        };
        return ListToString(map, pair, splitChar2);
    }
    template<class Map>
    static std::string ListToString(const Map &map, std::string_view split1, std::string_view split)
    {
        return DicToString(map, split1, split);
    }
    template<class Handle>
    static auto StringToArray(std::string_view text, const Handle &handle, std::string_view linkChar)
    {
        std::vector<decltype(handle(std::string()))> result;
        for (const std::string &piece : split(text, linkChar))
            result.push_back(handle(piece));
        return result;
    }

    // `qzff` says how: 0 cuts, 1 cuts and adds one, 2 adds one from a half on, 3 takes the
    // nearest, halves to the even neighbour.
    static int FloatToInt(float intPut, int qzff); // spare

    // Position of the first equal element, -1 without one.
    template<class List, class Value> static int IndexOf(const List &list, const Value &value)
    {
        const auto found = std::find(std::begin(list), std::end(list), value);
        return found == std::end(list) ? -1 : int(found - std::begin(list));
    }
    // Runs the action when there is a value, and hands the value on.
    template<class T, class Action> static T NotNull(T value, const Action &action)
    {
        if (value)
            action();
        return value;
    }
    static bool IsNull(std::string_view text) { return text.empty(); }

    // Struck through: each character with a long stroke over it.
    static std::string SetDeletLine(std::string_view text);

    static Text &SetText(Text &text, const ValueText &context); // spare
    // Shows the sprite in its own size, shrunk into the box when there is one. `forceTo` also
    // enlarges what is smaller than the box.
    static Image &SetSprite(Image &image, Sprite sprite, std::optional<Vec2> sizeDelta = {},
                            bool forceTo = false);

    template<class T> static const T &ADebug(const T &value, std::string_view addStr = "")
    {
        logInfo(ValueText(value).text + std::string(addStr));
        return value;
    }
    template<class T> static const T &ADebugError(const T &value)
    {
        logError(ValueText(value).text);
        return value;
    }

private:
    static void logInfo(const std::string &text);
    static void logError(const std::string &text);
};
