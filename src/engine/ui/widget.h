#pragma once
#include "engine/ui/rect_transform.h"

class Painter;

// Whatever has to do with an object's rectangle.
class Widget : public Component {
public:
    Widget *widget() final { return this; }
    RectTransform &rect() const; // its object gets one when it has none
    void show() { object().setActive(true); }
    void hide() { object().setActive(false); }
    void setVisible(bool visible) { object().setActive(visible); }

    // Painted from the pivot, below all children.
    virtual void paint(Painter &) const {}
    // What holds for the object and all below it: clips, fades.
    virtual void prepare(Painter &) const {}
    // What lies over the children.
    virtual void paintOver(Painter &) const {}
    virtual bool isEmpty() const { return false; } // it has nothing to show
    // Stops the pointer, so that nothing below it is reached.
    virtual bool blocksPointer() const { return false; }
    // The size that it would like to have; less than 0 when it does not mind. A height may depend on the
    // width.
    virtual float preferredWidth() const { return -1; }
    virtual float preferredHeight(float) const { return -1; }

protected:
    void changed() const { ++Object::revision; }    // its looks
    void refilled() const { Object::rearranged(); } // and with them, it may be, the size it would like
};

// A widget with a colour.
class Graphic : public Widget {
public:
    Color color() const { return color_; }
    void setColor(Color color);
    float alpha() const { return float(color_.a) / 255; }
    void setAlpha(float alpha) { setColor(color_.withAlpha(alpha)); }
    // A mark that changes how it is drawn, such as "grey"; none: as it is.
    void setMaterial(std::string material);

protected:
    Color color_;
    std::string material_;
};
