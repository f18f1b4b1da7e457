/*
 * Makes list cells from a template and reports changes of a rectangle's size.
 */
#include "framework/text/ui_tools.h"

COMPONENT(ContentSizeFitterEvent)

Object &UITools::hiddenCopy(const Object &cell, Object &parent)
{
    Object &copy = cell.copyPattern();
    // Switched off before it joins the parent, so it does not appear there unfilled.
    copy.setActive(false);
    copy.setLocalPosition({});
    copy.setLocalScale(Vec3::One);
    copy.setParent(&parent);
    return copy;
}

void Helper::AutoCreateChildrenObj::AutoCreateChildren(Object &trans, const Object &cell, int totalChildCount)
{
    while (trans.childCount() < totalChildCount)
        cell.copy(&trans).setLocalScale(Vec3::One);
    // Surplus children are hidden, not destroyed, and serve a longer list later.
    for (int i = 0; i < trans.childCount(); ++i)
        trans.child(i)->setActive(i < totalChildCount);
}

void ContentSizeFitterEvent::lateFrame()
{
    const Vec2 size = rect().size();
    if (size == known)
        return;
    // Noted before the call, so a resize made by the callback itself is reported in the next
    // frame.
    known = size;
    if (change)
        change(size);
}

void ContentSizeFitterExtensions::CallBack(Component &contentSizeFitter,
                                           std::function<void(Vec2 size)> change)
{
    // One event component per object: a second call replaces the first callback.
    contentSizeFitter.object().getOrAdd<ContentSizeFitterEvent>().change = std::move(change);
}
