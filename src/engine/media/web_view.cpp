#include "engine/media/web_view.h"
#include "engine/core/loop.h"
#include "engine/device/device.h"
#include "engine/draw/theme.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

COMPONENT(WebView)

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
        if (view->showsWhenLoaded || view->isVisible())
            view->show();
        view->loaded(*view, !view->url.empty(), view->url.empty() ? "no address" : "");
    });
}

void WebView::setInsets(Insets insets)
{
    free = insets;
    fit();
}

static Text &addText(Object &paper, const char *name, float size, float top)
{
    constexpr float margin = 28;
    Text &text = Object::make(name, &paper).add<Text>();
    text.setFontSize(size);
    text.setAlign(TextAlign::UpperLeft);
    text.setColor(Theme::Ink);
    text.rect().stretch();
    text.rect().setSize(text.rect().size() - Vec2{2 * margin, top + margin});
    text.rect().setAnchoredPosition({0, (margin - top) / 2});
    return text;
}

// What stands between two * is printed large and red.
static std::string printed(const std::string &words)
{
    std::string out;
    bool isMarked = false;
    for (const char letter : withoutMarkup(words))
        if (letter == '*')
            out += std::exchange(isMarked, !isMarked) ? "</color></size>" : "<size=44><color=#8E1F2C>";
        else
            out += letter;
    return out;
}

void WebView::setVisible(bool next)
{
    next &= isShown(); // a page that loads late does not cover what came instead
    if (next && !page) {
        page = Object::make("WebPage");
        page->add<Canvas>().setSortingOrder(30000);
        Image &paper = Object::make("Paper", page.get()).add<Image>();
        paper.setSprite("paper");
        Text &headline = addText(paper.object(), "Headline", 42, 28);
        const Field &bold = *headline.commonFields().find("bold");
        bold.type->parse(bold.in(&headline), "true");
        addText(paper.object(), "Words", 31, 112);
    }
    if (!page)
        return;
    page->setActive(next);
    const std::string text = read(url);
    const size_t end = std::min(text.find("\n\n"), text.size()); // of its first paragraph
    page->find("Paper/Headline")->get<Text>()->set(printed(text.substr(0, end)));
    page->find("Paper/Words")->get<Text>()->set(printed(text.substr(std::min(end + 2, text.size()))));
    fit();
}

// The fewer words, the larger they are written.
static void fill(Text &words)
{
    const Vec2 room = words.rect().size();
    float size = 31;
    do
        words.setFontSize(size);
    while (words.preferredHeight(room.x) > room.y && --size > 20);
}

void WebView::fit()
{
    if (!page)
        return;
    const Vec2 size = Canvas::screenSize();
    const float unit = size.x / float(Device::screenWidth()); // of a pixel
    page->child(0)->get<Image>()->rect().setInParent(
        {float(free.left) * unit - size.x / 2, float(free.bottom) * unit - size.y / 2,
         size.x - float(free.left + free.right) * unit, size.y - float(free.top + free.bottom) * unit});
    fill(*page->find("Paper/Words")->get<Text>());
}

// Late, or whoever hides it would leave the game to take the same press.
void WebView::lateFrame()
{
    if (isVisible() && EventSystem::wentDown(Key::Back))
        keyPressed(*this, BackKey);
}

void WebView::hidden()
{
    setVisible(false);
}

void WebView::destroyed()
{
    if (page)
        page->destroyNow();
}
