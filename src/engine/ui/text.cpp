#include "engine/ui/text.h"
#include "engine/draw/theme.h"
#include "engine/text/amounts.h"
#include <algorithm>

COMPONENT(Text)

// Amounts stand with their commas, "1,382,400 / 2,000,000", where a text is nothing else. What may be a name
// or a number that somebody types is not rich, and stays as it is.
static std::string asShown(const std::string &text, bool isRich)
{
    const auto isDigit = [](char letter) { return letter >= '0' && letter <= '9'; };
    if (!isRich)
        return text;
    std::string shown;
    size_t digits = 0; // that stand at its end
    bool isDecimal = false, isTag = false;
    const auto finish = [&] {
        if (!isDecimal)
            shown.replace(shown.size() - digits, digits, withCommas(shown.substr(shown.size() - digits)));
        digits = 0;
    };
    for (const char letter : text) {
        isTag |= letter == '<';
        if (!isTag && !isDigit(letter) &&
            std::string_view(" /+-–x%.,:()~KM\n").find(letter) == std::string_view::npos)
            return text;
        if (!isTag && isDigit(letter)) {
            ++digits;
        } else {
            finish();
            isDecimal = letter == '.';
        }
        shown += letter;
        isTag &= letter != '>';
    }
    finish();
    return shown;
}

void Text::relayout()
{
    laidOut.reset();
    natural.x = wrappedAt = -1;
    refilled();
}

void Text::set(std::string text)
{
    if (text_ == text)
        return;
    text_ = std::move(text);
    relayout();
}

TextStyle Text::style() const
{
    TextStyle style;
    style.size = clamp(fontSize_, 1, 400);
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
        laidOut = std::make_unique<TextLayout>(asShown(text_, rich_), box, style());
        laidOutIn = box;
        laidOutColor = color_;
    }
    return *laidOut;
}

Vec2 Text::preferredSize(float width) const
{
    if (natural.x < 0)
        natural = ::preferredSize(asShown(text_, rich_), style());
    if (width <= 0 || natural.x <= width)
        return natural;
    if (wrappedAt != width) {
        wrapped = ::preferredSize(asShown(text_, rich_), style(), width);
        wrappedAt = width;
    }
    return wrapped;
}

float Text::preferredWidth() const
{
    return std::ceil(preferredSize().x);
}

float Text::preferredHeight(float width) const
{
    return std::ceil(preferredSize(wrap_ ? width : 0).y);
}

// --- Drawn

void Text::fillMesh(TextMesh &mesh) const
{
    const auto &characters = layout().characters();
    for (size_t i = 0; i + 1 < characters.size(); ++i)
        for (const Vec2 corner : characters[i].corners)
            mesh.push_back({corner, characters[i].color, {}, {}, int(i)});
}

// The corners of two triangles, and back.
static constexpr int triangleCorners[] = {0, 1, 2, 2, 3, 0}, quadCorners[] = {0, 1, 2, 4};

template<size_t taken>
static TextMesh regrouped(const TextMesh &mesh, size_t group, const int (&corners)[taken])
{
    TextMesh made;
    made.reserve(mesh.size() / group * taken);
    for (size_t first = 0; first + group <= mesh.size(); first += group)
        for (const int corner : corners)
            made.push_back(mesh[first + size_t(corner)]);
    return made;
}

// As the mesh has them at one height, moved by `offset`. A painter knows one colour for each character.
static std::vector<TextCharacter> charactersAt(float height, Vec2 offset, const TextMesh &mesh,
                                               const TextLayout &layout)
{
    std::vector<TextCharacter> characters;
    for (size_t first = 0; first + 4 <= mesh.size(); first += 4) {
        const TextCorner &upper = mesh[first], &lower = mesh[first + 3];
        TextCharacter character = layout.characters()[size_t(upper.character)];
        const float high = upper.position.y - lower.position.y;
        const float part = high > 0 ? clamp((height - lower.position.y) / high, 0, 1) : 0;
        character.color = Theme::mix(lower.color, upper.color, part);
        for (size_t i = 0; i < 4; ++i)
            character.corners[i] = Vec2(mesh[first + i].position) + offset;
        characters.push_back(character);
    }
    return characters;
}

// One whose characters run from colour to colour is painted in strips. None of the game's windows has any.
static void paintMesh(Painter &painter, const TextMesh &mesh, const TextLayout &layout, const TextLook &look)
{
    const auto paint = [&](float height, Vec2 offset) {
        painter.text(TextLayout(charactersAt(height, offset, mesh, layout), layout.fontSize(), layout.bold()),
                     look);
    };
    bool isPlain = true;
    for (size_t first = 0; first + 4 <= mesh.size(); first += 4)
        isPlain &= mesh[first].color == mesh[first + 3].color;
    if (isPlain)
        return paint(0, {});

    constexpr float strip = 2, endless = 10'000;
    const auto [lowest, highest] =
        std::ranges::minmax(mesh, {}, [](const TextCorner &corner) { return corner.position.y; });
    const float middle = layout.area().center().x;
    for (float y = lowest.position.y; y < highest.position.y; y += strip) {
        painter.save();
        painter.clip({-endless, y, 2 * endless, strip});
        painter.place({middle, y}); // what the painter takes for the text's place has to lie in the strip
        paint(y + strip / 2, {-middle, -y});
        painter.restore();
    }
}

// A surface behind the words. As the foot of a tile it fills all of the text's place, and has round lower
// corners as the tile does.
static void paintPlate(Painter &painter, const Rect &place, const Rect &words, Color color, bool isFoot)
{
    constexpr float aside = 5, corner = 9;
    constexpr int solid = 200; // a plate through which the picture is seen has soft edges
    if (color.a > 100)
        painter.ground(isFoot ? place : words, groundOf(color));
    if (!isFoot) {
        const Rect behind{words.x - aside, words.y, words.w + 2 * aside, words.h};
        return color.a < solid
                   ? painter.box(behind, {.radius = 8, .fill = Color{0, 0, 0, 0}, .shadow = {color, 12, {}}})
                   : painter.box(behind, {.radius = 7, .fill = color});
    }
    painter.save();
    painter.clip(place);
    painter.box({place.x, place.y, place.w, place.h + corner}, {.radius = corner, .fill = color});
    painter.restore();
}

// Large lettering that stands out. It is for dark pictures: on paper it turns muddy.
struct Casting {
    std::string_view material;
    Color foot, light, side, outline;
};
static constexpr Casting castings[] = {
    {"gold", Color::hex(0xFFA42B), Color::hex(0xFFF9DC), Color::hex(0xA8481C), Color::hex(0x3A1420)},
    {"silver", Color::hex(0x8496BC), Color::hex(0xFFFFFF), Color::hex(0x3E4A70), Color::hex(0x12172B)}};

static void cast(TextLook &look, std::string_view material, float size, float alpha)
{
    const auto *casting = std::ranges::find(castings, material, &Casting::material);
    if (casting == std::end(castings))
        return;
    look.outlineWidth = size * 0.05f;
    look.outline = casting->outline.withAlpha(alpha);
    look.relief = {size * 0.08f, casting->light.withAlpha(alpha), casting->foot.withAlpha(alpha),
                   casting->side.withAlpha(alpha)};
}

void Text::paint(Painter &painter) const
{
    if (text_.empty())
        return;
    if (const float seen = float(plate_.a) / 255 * alpha(); seen > 0) // it fades with its words
        paintPlate(painter, rect().rect(), layout().area(), plate_.withAlpha(seen), material_ == "foot");
    if (leavesOutLetters)
        return;
    TextLook look;
    look.outline = Theme::Night.withAlpha(alpha());
    constexpr float readable = 18; // smaller letters are smothered by a wide outline, and dark ones by any
    const bool isDark = color_.r + color_.g + color_.b < 200;
    look.outlineWidth = isDark ? 0 : clamp(outline_, 0, layout().fontSize() < readable ? 1 : 20);
    cast(look, material_, layout().fontSize(), alpha());
    std::vector<TextEffect *> effects;
    object().eachComponent([&](Component &component) {
        if (auto *effect = component.as<TextEffect>(); effect && effect->isShown())
            effects.push_back(effect);
    });
    if (effects.empty() && !fillsMesh())
        return painter.text(layout(), look);
    TextMesh mesh;
    fillMesh(mesh);
    if (!effects.empty()) {
        mesh = regrouped(mesh, 4, triangleCorners);
        for (TextEffect *effect : effects)
            effect->change(mesh);
        mesh = regrouped(mesh, 6, quadCorners);
    }
    paintMesh(painter, mesh, layout(), look);
}

static constexpr std::string_view alignments[] = {"UpperLeft",  "UpperCenter",  "UpperRight",
                                                  "MiddleLeft", "MiddleCenter", "MiddleRight",
                                                  "LowerLeft",  "LowerCenter",  "LowerRight"};
ENUM_FIELD(TextAlign, alignments)
