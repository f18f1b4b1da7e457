#pragma once
#include "engine/core/event.h"
#include "engine/core/object.h"

// A page over the game. There is no browser here: the view says in words what stands there, and tells that it
// has loaded.
class WebView final : public Component {
public:
    struct Insets {
        int top = 0, left = 0, bottom = 0, right = 0; // pixels from the screen's edges
        friend bool operator==(const Insets &, const Insets &) = default;
    };
    // The words of a page. Where nobody knows them it is the address, without the secrets after its "?".
    static inline std::string (*read)(const std::string &address) = [](const std::string &address) {
        return address.substr(0, address.find('?'));
    };

    std::string url;
    bool showsWhenLoaded = true;

    Event<WebView &, bool, std::string> loaded; // whether it worked, and the error when not
    static constexpr int BackKey = 4;
    Event<WebView &, int> keyPressed;

    void setInsets(Insets insets);
    void load(); // the page at `url`; `loaded` comes with a later frame
    void load(std::string address);
    void show() { setVisible(true); }
    void hide() { setVisible(false); }
    bool isVisible() const { return page && page->isActive(); }
    void cleanCache() {} // nothing is kept

    void lateFrame() override;
    void hidden() override;
    void destroyed() override;
    FIELDS(url, showsWhenLoaded)

private:
    void setVisible(bool next);
    void fit();
    Insets free;
    Ref<Object> page; // on a canvas of its own, over all others
    uint32_t loads = 0;
};
