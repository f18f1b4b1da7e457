#include "combat/spare/triggers.h"
#include "combat/core/scene/area_manager.h"
#include "combat/core/scene/level_manager.h"

COMPONENT(AreaTrg)
COMPONENT(CheckCollider)
COMPONENT(SceneColliderCheck)
COMPONENT(SceneXml)

void AreaTrg::triggerEntered(Collider &other)
{
    if (other.object().tag != "Player")
        return;
    // An area that has sent its last wave would hand over a second time.
    if (const LevelManger &level = *LevelManger::Instance; level.curArea && !level.CtEnd)
        level.curArea->isCreat = true;
    object().setActive(false);
}

void CheckCollider::mark(const Object &visitor, bool shown) const
{
    if (visitor.tag == Tag && visitor.childCount() > 0)
        visitor.child(0)->setActive(shown);
}
