#pragma once
#include "engine/draw/painter.h"
#include "engine/draw/picture.h"
#include "engine/screen/input.h"
#include <memory>
#include <string>
#include <vector>

// What the player sees and does. This one has no display: it draws the same pictures and takes its input from
// a script. The window (below) shows them.
class Screen {
public:
    explicit Screen(int width = 1280, int height = 720);
    virtual ~Screen() = default;

    // The canvas in its own units: the whole reference size always fits in, and the longer side shows more of
    // it.
    static constexpr Vec2 ReferenceSize{1280, 720};
    Vec2 size() const { return size_; }
    void resize(int width, int height); // in pixels

    Painter &painter() { return painter_; }
    const Picture &picture() const { return picture_; }
    int pictures() const { return pictures_; } // how many there were: each resize makes a blank one

    void push(InputEvent event) { input_.push_back(std::move(event)); }
    std::vector<InputEvent> takeInput(); // what happened since the last call

    // Waits until the next frame is due and tells how much time has passed since the last one.
    virtual double nextFrame() { return 1.0 / 60; }
    virtual double busy() const { return 0; } // seconds that the last frame took, without the wait
    // Shows what was drawn with the painter. Costs next to nothing when it is what can be seen already.
    virtual void show() { painter_.finish(); }
    // A text is being typed into this part of the canvas; none: no longer.
    virtual void typeInto(const Rect *) {}
    virtual bool hasFocus() const { return true; }

protected:
    void paintOn(Picture picture);
    virtual void readInput() {}
    Vec2 toCanvas(Vec2 pixel) const; // from the upper left corner, +y down

private:
    Picture picture_;
    int pictures_ = 0;
    Painter painter_;
    Vec2 size_;
    std::vector<InputEvent> input_;
};

// A window on the player's display; none, and a line in the log, when there is no display.
// With a `shapeFile` it opens as the player left it: as large, or on the full screen.
std::unique_ptr<Screen> openWindow(const std::string &title, const std::string &shapeFile = "");
