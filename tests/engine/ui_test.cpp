#include "engine/core/loop.h"
#include "engine/core/scene.h"
#include "engine/core/template_reader.h"
#include "engine/ui/canvas.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/layout.h"
#include "engine/ui/recycling_list.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "engine/ui/text.h"
#include "engine/ui/toggle.h"
#include <gtest/gtest.h>

namespace {

class Ui : public testing::Test {
protected:
    Ui() : canvas(Object::make("Canvas"))
    {
        Canvas::setScreenSize({1280, 720});
        canvas.add<Canvas>();
    }
    ~Ui() override
    {
        while (Scene::top().childCount())
            Scene::top().child(0)->destroyNow();
        Loop::frame(0.1f);
    }
    template<class T> T &make(const char *name, Rect place, Object *parent = nullptr)
    {
        Object &object = Object::make(name, parent ? parent : &canvas);
        object.add<RectTransform>().setInParent(place);
        return object.add<T>();
    }
    static void tap(Vec2 at)
    {
        const Vec2 on = Canvas::toScreen(at);
        EventSystem::handle({InputEvent::Kind::PointerDown, 0, on});
        EventSystem::handle({InputEvent::Kind::PointerUp, 0, on});
    }

    Object &canvas;
};

TEST_F(Ui, AnchorsFollowTheParent)
{
    Object &box = make<Image>("Box", {0, 0, 200, 100}).object();
    struct {
        const char *what;
        Vec2 min, max;
        Rect before, after; // the box grows to 300 x 200 around its middle
    } const cases[] = {
        {"middle", {0.5f, 0.5f}, {0.5f, 0.5f}, {-10, -10, 20, 20}, {-10, -10, 20, 20}},
        {"upper right", {1, 1}, {1, 1}, {80, 30, 20, 20}, {130, 80, 20, 20}},
        {"all", {0, 0}, {1, 1}, {-90, -40, 180, 80}, {-140, -90, 280, 180}},
        {"top edge", {0, 1}, {1, 1}, {-100, 30, 200, 20}, {-150, 80, 300, 20}},
    };
    for (const auto &each : cases) {
        auto &rect = make<Text>(each.what, each.before, &box).rect();
        rect.setAnchors(each.min, each.max);
        rect.setInParent(each.before);
    }
    box.get<RectTransform>()->setSize({300, 200});
    for (const auto &each : cases)
        EXPECT_EQ(box.find(each.what)->get<RectTransform>()->inParent(), each.after) << each.what;
}

} // namespace
