#include "engine/media/web_view.h"
#include "engine/core/loop.h"
#include "engine/draw/font.h"
#include "engine/draw/painter.h"

COMPONENT(WebView)

static std::vector<Ref<WebView>> visibleOnes; // the last one is on top

void WebView::load(std::string address)
{
    url = std::move(address);
    load();
}

void WebView::load()
{
    Loop::post([view = Ref<WebView>(this), load = ++loads] {
        if (!view || view->loads != load) // another page was asked for meanwhile
            return;
        if (view->showsWhenLoaded)
            view->show();
        view->loaded(*view, !view->url.empty(), view->url.empty() ? "no address" : "");
    });
}

void WebView::setVisible(bool next)
{
    if (visible == next)
        return;
    visible = next;
    std::erase_if(visibleOnes, [this](const Ref<WebView> &view) { return !view || view == this; });
    if (visible)
        visibleOnes.emplace_back(this);
    ++Object::revision;
}

void WebView::hidden()
{
    setVisible(false);
}

WebView *WebView::top()
{
    while (!visibleOnes.empty() && !visibleOnes.back())
        visibleOnes.pop_back();
    return visibleOnes.empty() ? nullptr : visibleOnes.back().get();
}

void WebView::press(int key)
{
    if (visible)
        keyPressed(*this, key);
}

void WebView::paint(Painter &painter, Vec2 size) const
{
    const float pixel = 1 / painter.pixelsPerUnit();
    const Rect page{float(insets.left) * pixel, float(insets.bottom) * pixel,
                    size.x - float(insets.left + insets.right) * pixel,
                    size.y - float(insets.top + insets.bottom) * pixel};
    const Rect inner{page.x + 24, page.y + 24, page.w - 48, page.h - 48};
    painter.box(page, {.fill = Color::hex(0xF5F7FA), .rim = {}});
    painter.text(TextLayout(url, inner,
                            {.size = 22,
                             .color = Color::hex(0x33415C),
                             .align = TextAlign::MiddleCenter,
                             .rich = false,
                             .cut = true}));
}
