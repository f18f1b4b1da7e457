/*
 * Posts trial requests to a configured server, adding the fields that identify the channel, app
 * and player. The component registers itself when created in the editor, and Instance() returns
 * that one, so it must sit in a scene first.
 */
#include "sdk/spare/server_test.h"
#include "engine/core/log.h"
#include "engine/core/object.h"
#include "engine/device/device.h"
#include "engine/web/http.h"
#include "sdk/domestic/l_qorvane.h"

COMPONENT(LServerTest)

static Ref<LServerTest> registered;

Ref<LServerTest> LServerTest::Instance()
{
    if (!registered && Device::isEditor())
        Log::error("你可以在场景中挂载LServerTest脚本，用来在PC上测试服务器的一些访问请求,手机无效");
    return registered;
}

void LServerTest::created()
{
    if (!Device::isEditor())
        return;
    registered = this;
    object().keepAcrossScenes();
}

void LServerTest::getFromServer_(const std::string &path, const TestHelper::Data &data,
                                 const TestHelper::Answer &action)
{
    // Without someone to hear the answer, no request is sent.
    if (!Device::isEditor() || !action)
        return;
    const Ref<LQorvane> facade = LQorvane::Instance();
    Http::Form form{{"channel_id", facade->getChannelID()},
                    {"app_id", std::to_string(facade->appId)},
                    {"guid", facade->UID()},
                    {"version", version},
                    {"unlock", "1"}};
    // The request's own fields follow the common ones.
    form.insert(form.end(), data.begin(), data.end());
    Http::post(address + path, form, [action](const Http::Answer &answer) { action(answer.body); });
}
