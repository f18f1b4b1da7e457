#pragma once
#include "engine/core/event.h"
#include "engine/core/object.h"

class Painter;

// A page over the game. There is no browser: the view names the page's address, and tells that it has loaded.
class WebView final : public Component {
public:
    struct Insets {
        int top = 0, left = 0, bottom = 0, right = 0; // pixels from the screen's edges
    };
    Insets insets;
    std::string url;
    bool showsWhenLoaded = true;

    Event<WebView &, bool, std::string> loaded; // whether it worked, and the error when not
    Event<WebView &, int> keyPressed;           // 4: back

    void load(); // the page at `url`; `loaded` comes with a later frame
    void load(std::string address);
    void reload() { load(); }
    void show() { setVisible(true); }
    void hide() { setVisible(false); }
    bool isVisible() const { return visible; }
    void cleanCache() {}
    void press(int key); // a key, while it is visible

    static WebView *top();                         // the last one that became visible, or none
    void paint(Painter &painter, Vec2 size) const; // over everything else

    void hidden() override;
    FIELDS(url, showsWhenLoaded)

private:
    void setVisible(bool next);
    bool visible = false;
    uint32_t loads = 0;
};
