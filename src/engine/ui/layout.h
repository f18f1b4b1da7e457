#pragma once
#include "engine/draw/font.h"
#include "engine/ui/enum_names.h"
#include "engine/ui/widget.h"

// Space at the inner edges.
struct Padding {
    float left = 0, right = 0, top = 0, bottom = 0;
    friend bool operator==(const Padding &, const Padding &) = default;
};
bool parseField(std::string_view text, Padding &value); // "12", "across,down" or "left,right,top,bottom"
void formatField(const Padding &value, std::string &out);

// What an object asks of the layout that it stands in.
class LayoutElement final : public Widget {
public:
    bool ignore = false;    // the layout leaves it where it is
    Ref<Widget> with;       // without it, or while that shows nothing, this is not seen and takes no room
    Vec2 preferred{-1, -1}; // -1: what its widgets would like
    Vec2 most{-1, -1};      // of what they would like; -1: all of it
    Vec2 flexible;          // its share of the room that is left

    bool takesRoom() const;
    void prepare(Painter &painter) const override;

    FIELDS(ignore, with, preferred, most, flexible)
};

// What an object would like: the most that its widgets ask for, or the size that it has.
float wishedHeight(const RectTransform &rect, float width);

// Arranges its object's active children: at the frame's end, or at once when code asks. As long as the
// outcome would be the same as the last one, it touches nothing, so children that code moves stay where they
// are.
class LayoutGroup : public Widget {
public:
    Padding padding;
    Vec2 spacing;
    TextAlign align = TextAlign::UpperLeft;   // of the children in the room they have
    bool fitWidth = false, fitHeight = false; // its own size follows its content

    bool isEmpty() const final { return children().empty(); }
    void layOut();           // now, and all layouts below it
    static void layOutAll(); // those that are shown
    static void layOutPattern(const Object &pattern);

    float preferredWidth() const final;
    float preferredHeight(float width) const final;
    void shown() override;
    void hidden() override;

protected:
    virtual float measureWidth() const = 0;
    virtual float measureHeight(float width) const = 0;
    using Children = std::vector<RectTransform *>;
    // A place for each child, from the upper left corner of the inner area, +y down.
    virtual void arrange(const Children &children, Vec2 area, std::vector<Rect> &places) const = 0;
    Children children() const;
    Vec2 inner() const;

private:
    void layOutOwn();
    struct Placed {
        const RectTransform *child; // may be gone, and another may lie there
        Rect place;
        friend bool operator==(const Placed &, const Placed &) = default;
    };
    std::vector<Placed> placed;
    Rect placedIn;

    // What was measured holds for a pass: every layout above asks for it again.
    mutable struct {
        uint32_t widthPass = 0, heightPass = 0;
        float width = 0, height = 0, heightAt = 0;
    } measured;
};

// A column or a row.
class LineLayout : public LayoutGroup {
public:
    bool controlWidth = true, controlHeight = true; // children get the size they would like, not their own
    bool expandWidth = false, expandHeight = false; // they share the room that is left
    bool stretch = false; // across the line, those without a size of their own take all the room

    float measureWidth() const override;
    float measureHeight(float width) const override;

    COMMON_FIELDS(padding, spacing, align, fitWidth, fitHeight, controlWidth, controlHeight, expandWidth,
                  expandHeight, stretch)

protected:
    explicit LineLayout(bool vertical) : vertical(vertical) {}
    void arrange(const Children &children, Vec2 area, std::vector<Rect> &places) const override;

private:
    void size(const Children &children, float width, std::vector<Rect> &places) const;
    float gaps(const Children &children) const;
    bool vertical;
};

class VerticalLayout final : public LineLayout {
public:
    VerticalLayout() : LineLayout(true) {}
};

class HorizontalLayout final : public LineLayout {
public:
    HorizontalLayout() : LineLayout(false) {}
};

// Cells of one size, row after row. Where the size is 0, columns share the width evenly, or are as wide as
// the widest child when their number is open, and each row is as high as its highest child.
class GridLayout final : public LayoutGroup {
public:
    Vec2 cellSize{100, 100};
    int columns = 0;    // 0: as many as fit
    bool spans = false; // wide children take several cells of a row

    int columnsIn(float width) const; // without the padding
    float measureWidth() const override;
    float measureHeight(float width) const override;

    FIELDS(padding, spacing, align, fitWidth, fitHeight, cellSize, columns, spans)

protected:
    void arrange(const Children &children, Vec2 area, std::vector<Rect> &places) const override;

private:
    float cellWidth(const Children &children, float width) const;
    void size(const Children &children, float width, std::vector<Rect> &places) const;
};
