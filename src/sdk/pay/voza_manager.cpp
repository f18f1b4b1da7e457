/*
 * Hands out the one settings component from anywhere, and passes the end of the game on to the
 * payment backend.
 */
#include "sdk/pay/voza_manager.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "sdk/common/sdk_host.h"
#include "sdk/common/server_params.h"
#include "sdk/pay/l_payment.h"

COMPONENT(VOZAManager)

static Ref<VOZAManager> theManager;

void VOZAInstance::ExitGame()
{
    LPayment::Instance()->paySDK->exitGame();
}

Ref<VOZAManager> VOZAManager::Instance()
{
    // Before created has run, the host object is searched by name; the result can still be empty,
    // so callers must test it.
    if (!theManager)
        if (const Object *object = Scene::find(SdkHost::ObjectName))
            theManager = object->get<VOZAManager>();
    return theManager;
}

void VOZAManager::created()
{
    theManager = this;
    object().keepAcrossScenes();
}

void VOZAManager::Initialize()
{
    Log::info("scriptDefineSymbol===" + scriptDefineSymbol);
    LBaseData::gameChannel = LGameChannel::默认;
}
