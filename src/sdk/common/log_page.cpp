/*
 * Keeps hold of the first page manager to be created, which lasts across scenes.
 */
#include "sdk/common/log_page.h"
#include "engine/core/scene.h"

COMPONENT(LLogPage)
COMPONENT(LLogPageManager)

static Ref<LLogPageManager> registered;

void LLogPageManager::created()
{
    // A later manager neither replaces the first nor is kept across scenes.
    if (registered)
        return;
    registered = this;
    object().keepAcrossScenes();
}

LLogPageManager *LLogPageManager::existing()
{
    return registered ? registered.get() : Scene::find<LLogPageManager>();
}

LLogPageManager &LLogPageManager::Instance()
{
    LLogPageManager *found = existing();
    // Makes a manager when none is found, which existing() leaves to its caller by returning null.
    return found ? *found : Object::make("LLogPageManager").add<LLogPageManager>();
}
