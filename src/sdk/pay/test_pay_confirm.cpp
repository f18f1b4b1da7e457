/*
 * Shows a single confirmation box and hands the tester's yes or no to the callback given last.
 */
#include "sdk/pay/test_pay_confirm.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "engine/core/scene.h"
#include "engine/ui/text.h"

COMPONENT(LTestPayConfirm)

void LTestPayConfirm::Show(const std::string &text, std::function<void(bool)> onCallback)
{
    auto box = Scene::find<LTestPayConfirm>();
    // A box still open is reused: its text and callback are replaced, and the earlier callback is
    // dropped.
    if (!box) {
        Object *made = Resources::make("sdk/LTestPayConfirm", Scene::find("Canvas"));
        if (!made)
            return onCallback(false);
        made->setName("计费确认框");
        box = made->get<LTestPayConfirm>();
    }
    box->title->set(text);
    box->onCallback = std::move(onCallback);
}

void LTestPayConfirm::answer(bool confirmed)
{
    Log::info(confirmed ? "LTestPayConfirm 确认" : "LTestPayConfirm 取消");
    object().destroy();
    onCallback(confirmed);
}
