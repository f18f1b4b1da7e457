// A window of 200 nodes: 65 texts, 43 images, 25 buttons, 67 boxes.
#include "bench.h"

#include "engine/core/loop.h"
#include "engine/core/scene.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"

#include <cstdlib>

// Counts the nodes of the pattern alone; the copies that window200 opens do not pass through
// child().
static int made = 0;

// Each node below the window is made here, so that it gets its RectTransform before any other
// component and is counted once.
static Object &child(Object &parent, const char *name)
{
    ++made;
    Object &object = Object::makePattern(name, &parent);
    object.add<RectTransform>();
    return object;
}

template<class Layout> static Object &box(Object &parent, bool expands = false)
{
    Object &object = child(parent, "Box");
    object.add<Layout>().spacing = {4, 4};
    // Asks for a share of the spare width but of no spare height. Only the middle box of a row
    // does so, which leaves the picture, the price and the button at their own widths.
    if (expands)
        object.add<LayoutElement>().flexible = {1, 0};
    return object;
}

static void text(Object &parent, std::string words)
{
    child(parent, "Text").add<Text>().set(std::move(words));
}

static void image(Object &parent)
{
    Object &object = child(parent, "Image");
    object.add<Image>().setSprite("gem");
    object.get<RectTransform>()->setSize({26, 26});
}

// A button draws its own label, so it is one node, as it is for the others.
static void button(Object &parent, const char *words)
{
    Object &object = child(parent, "Button");
    object.add<Image>().setSprite("button");
    object.add<Button>();
    object.add<Text>().set(words);
}

// The sum is 200: the window, its column and the line below the title make 3, the title's box with
// its three parts 4, the 21 rows of 9 nodes each 189, and the foot with its three buttons 4.
static const Object &makeWindow()
{
    Object &window = Object::makePattern("Window");
    window.add<RectTransform>().setSize({1000, 700});
    window.add<VerticalLayout>().expandWidth = true;
    ++made;
    Object &column = box<VerticalLayout>(window);
    column.get<VerticalLayout>()->expandWidth = true;
    Object &head = box<HorizontalLayout>(column);
    image(head), text(head, "Window title"), button(head, "X");
    text(column, "Choose one of the entries below");
    for (int i = 0; i < 21; ++i) {
        Object &row = box<HorizontalLayout>(column);
        image(row);
        Object &middle = box<VerticalLayout>(row, true);
        text(middle, "Entry number " + std::to_string(i));
        text(middle, "A longer line that describes entry " + std::to_string(i));
        Object &price = box<HorizontalLayout>(row);
        image(price), text(price, std::to_string(i * 1250));
        button(row, "Buy");
    }
    Object &foot = box<HorizontalLayout>(column);
    for (const char *words : {"Back", "Sort", "Confirm"})
        button(foot, words);
    return window;
}

static void window200()
{
    Object &canvas = Object::make("Canvas");
    canvas.add<Canvas>();
    // Built once and outside the timings; each round measures only a copy of it.
    const Object &pattern = makeWindow();
    if (made != 200)
        std::exit(1);
    std::vector<double> open, free;
    for (int i = 0; i < 360; ++i) {
        // Set by the first timed step and used by the second, so the two have to run in this
        // order.
        Object *window = nullptr;
        const double openTime = milliseconds([&] {
            window = &pattern.copy(&canvas);
            // The boxes are laid out before the texts in them are, and both belong to the time of
            // opening.
            LayoutGroup::layOutAll();
            for (const Text *text : window->getAllBelow<Text>()) // ready to draw
                text->layout();
        });
        const double freeTime = milliseconds([&] {
            window->destroyNow();
            // Part of the timing, so that whatever the frame still has to do after the destruction
            // is counted as well.
            Loop::frame(1.f / 60);
        });
        // As in the other workloads, 60 rounds of warming up are left out and 300 are kept.
        if (i >= 60) {
            open.push_back(openTime);
            free.push_back(freeTime);
        }
    }
    report("c_window200_open", median(open), "ms");
    report("c_window200_free", median(free), "ms");
}
static const Workload c("window200", window200);
