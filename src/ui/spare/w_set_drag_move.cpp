#include "engine/core/scene.h"
#include "engine/text/numbers.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "inventory/heroes/roster.h"

// Lets a hero's icon in the guard's window be carried about, for a template that does without the picker. It
// moves into a free place (tagged "UHero"), or changes places with another icon ("UHeroBg").
class WSetDragMove final : public PointerTarget {
public:
    void firstFrame() override { InitCanvas = Scene::find("WSetTeamPanel")->find("InitCanvas"); }

    bool blocksPointer() const override { return true; }
    bool takes(Pointer::Kind kind) const override
    {
        return kind == Pointer::Down || kind == Pointer::Drag || kind == Pointer::Up;
    }

    void pointer(Pointer::Kind kind, const Pointer &pointer) override
    {
        if (pointer.id != 0)
            return;
        if (kind == Pointer::Down)
            lift();
        else if (Instead_gameObject && kind == Pointer::Drag)
            object().setPosition({pointer.position.x, pointer.position.y, object().position().z});
        else if (Instead_gameObject)
            dropOn(EventSystem::objectAt(pointer.position));
    }

private:
    void lift()
    {
        Instead_gameObject = object().parent();
        object().setParent(&*InitCanvas, true);
        object().setLocalScale(Vec3::One * 0.7f);
        object().getOrAdd<CanvasGroup>().blocksRaycasts = false;
    }

    void dropOn(Object *target)
    {
        Object *home = &*std::exchange(Instead_gameObject, nullptr);
        if (target && target->tag == "UHero") {
            home = target;
        } else if (target && target->tag == "UHeroBg") {
            Object &other = target->name() == "PoliceHeroIcon" ? *target->parent() : *target;
            putInto(other, *std::exchange(home, other.parent()));
            HeroRoster::Instance().ChangePlace(placeOf(other), placeOf(object()));
        }
        putInto(object(), *home);
        get<CanvasGroup>()->blocksRaycasts = true;
    }

    static void putInto(Object &icon, Object &place)
    {
        icon.setParent(&place);
        icon.setLocalPosition({});
        icon.setLocalScale(Vec3::One);
    }

    // "Hero_1" is the first.
    static int placeOf(const Object &icon)
    {
        return toInt(icon.name().substr(icon.name().rfind('_') + 1)).value_or(1) - 1;
    }

    Ref<Object> InitCanvas;         // lies above all places
    Ref<Object> Instead_gameObject; // where it came from, while it is carried
};
COMPONENT(WSetDragMove)
