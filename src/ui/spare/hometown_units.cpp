/*
 * Small components for buttons, boxes and groups with a single choice. In a group, a press or a
 * flag checked every frame leads the child to its parent, which turns the old highlight off and
 * the new one on. Highlights are flipped, not set, so a child's mark has to start hidden for its
 * state to come out right.
 */
#include "ui/spare/hometown_units.h"
#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include <algorithm>

COMPONENT(ButtonCandy)
COMPONENT(SubBoxUnit)
COMPONENT(SimpleUnit)
COMPONENT(PreviewUnit)
COMPONENT(UnitParent)
COMPONENT(ChildUnit)

// --- Buttons

bool ButtonCandy::PreCheck()
{
    if (!target)
        target = get<Image>();
    if (!targetButton)
        targetButton = get<Button>();
    return target && targetButton;
}

void ButtonCandy::created()
{
    // Without a sprite of its own for the enabled look, the button remembers the image's present
    // one, before SetEnable() can replace it.
    if (PreCheck() && !abled)
        abled = target->sprite();
}

void ButtonCandy::shown()
{
    if (!target || !targetButton)
        return;
    target->setSprite(abled);
    targetButton->setInteractable(true);
}

void ButtonCandy::SetEnable(bool state)
{
    if (!PreCheck())
        return;
    // Only the disabled look is applied below; shown() brings the enabled one back.
    setEnabled(state);
    if (state)
        return;
    if (disable)
        target->setSprite(disable);
    targetButton->setInteractable(false);
}

// --- Boxes

static bool turnOver(Image &mark)
{
    mark.object().setActive(!mark.object().isActive());
    return mark.object().isActive();
}

bool SubBoxUnit::Selected()
{
    return turnOver(*selectedIcon);
}

void SubBoxUnit::release()
{
    if (showText)
        showText->object().parent()->setActive(false);
}

// --- One of many

void UnitParent::AddChild(ChildUnit &child)
{
    // Children may register more than once, from created() and again from ChangeChild(), so
    // duplicates are dropped.
    if (std::ranges::count(childs, &child, &Ref<ChildUnit>::get) == 0)
        childs.emplace_back(child);
}

void UnitParent::OnChangeChild(ChildUnit &child)
{
    if (selectedChild.get() == &child)
        return;
    if (selectedChild) {
        // The flip hides the old mark, so isOn becomes false. Leaving changed set means that
        // SetIsOn(true) alone is enough to choose this child again.
        selectedChild->isOn = selectedChild->Selected();
        selectedChild->changed = true;
    }
    selectedChild = Ref(child);
    child.isOn = child.Selected();
    // Cleared so that frame() does not ask again for a choice already made.
    child.changed = false;
}

void ChildUnit::created()
{
    if (!selfBtn)
        selfBtn = get<Button>();
    if ((parent = object().getAbove<UnitParent>()))
        parent->AddChild(*this);
}

void ChildUnit::frame()
{
    if (isOn && changed && parent)
        parent->OnChangeChild(*this);
}

void ChildUnit::hidden()
{
    if (selfBtn)
        selfBtn->clicked.clear();
}

void ChildUnit::SetListener()
{
    selfBtn->clicked.listen(*this, [this] { ChangeChild(); });
}

bool ChildUnit::Selected()
{
    return turnOver(*selectedBg);
}

void ChildUnit::ChangeChild()
{
    // The child may have been put under its group only after it was created, so the search is
    // repeated here.
    if (!parent && (parent = object().getAbove<UnitParent>()))
        parent->AddChild(*this);
    if (parent)
        parent->OnChangeChild(*this);
}
