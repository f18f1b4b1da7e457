/*
 * Keeps a toggle's state, mark and listeners in step, and lets a group hold at most one toggle on.
 * set() and setSilently() both end in change(), which has the group switch the others off before
 * its own listeners hear of it; the group in turn calls change() on those others. Listeners may
 * run code that changes or removes the toggle, so change() checks it again after they ran.
 */
#include "engine/ui/toggle.h"
#include "engine/draw/painter.h"
#include <algorithm>
COMPONENT(Toggle)
COMPONENT(ToggleGroup)

void Toggle::created()
{
    if (mark)
        mark->setActive(isOn_);
    setGroup(group_.get());
}

void Toggle::setGroup(ToggleGroup *group)
{
    if (group_)
        std::erase(group_->members, Ref(*this));
    group_ = group;
    if (!group)
        return;
    // Asked before the toggle joins, as one that is on would find itself. A newcomer that is on
    // wins over the member that was on.
    const bool alone = !group->anyOn();
    group->members.push_back(*this);
    if (isOn_ && !alone)
        group->switchOffOthers(*this, true);
}

void Toggle::change(bool on, bool tell)
{
    if (isOn_ == on)
        return;
    isOn_ = on;
    const Ref<Toggle> self = *this;
    if (!on && std::exchange(untold, false))
        tell = false; // its listeners were not told that it was on
    if (on && group_) {
        untold = true;
        group_->switchOffOthers(*this, tell);
        // A listener of the old toggle may have switched this one off again. That inner call
        // cleared `untold`, so neither "off" nor "on" is told here.
        if (!self || !std::exchange(untold, false))
            return;
    }
    ++Object::revision;
    if (mark)
        mark->setActive(on);
    if (!tell)
        return;
    for (const Call &call : std::vector(onChanged))
        call(object(), on);
    if (self)
        changed(on);
}

void Toggle::submit()
{
    if (!isOn_ || !group_ || group_->allowSwitchOff)
        set(!isOn_);
}

void Toggle::pointer(Pointer::Kind kind, const Pointer &pointer)
{
    Selectable::pointer(kind, pointer);
    if (kind == Pointer::Click && answers())
        submit();
}

// Without a mark of its own, it shows by a golden edge that it is on.
void Toggle::paintOver(Painter &painter) const
{
    if (isOn_ && !mark)
        painter.box(rect().rect(), Theme::Chosen);
    Selectable::paintOver(painter);
}

Toggle *ToggleGroup::on() const
{
    for (const Ref<Toggle> &member : members)
        if (member && member->isOn())
            return member.get();
    return nullptr;
}

void ToggleGroup::switchOffOthers(const Toggle &than, bool tell)
{
    std::erase_if(members, [](const Ref<Toggle> &member) { return !member; });
    if (std::find(members.begin(), members.end(), &than) == members.end())
        members.emplace_back(than); // it joins when it is first shown, and code may switch it on before
    for (const Ref<Toggle> &member : std::vector(members))
        if (member && member != &than && than.isOn())
            member->change(false, tell);
}
