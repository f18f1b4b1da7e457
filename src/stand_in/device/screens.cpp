#include "stand_in/device/screens.h"
#include "engine/core/messages.h"
#include "engine/core/resources.h"
#include "engine/text/numbers.h"
#include "engine/ui/event_system.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "framework/core/state.h"
#include "stand_in/publisher/servers.h"

namespace stand_in {

COMPONENT(StoreQuestion)
COMPONENT(DevicePage)
COMPONENT(AdScreen)

template<class Screen> static Screen *open(const char *path)
{
    Object *made = Resources::make(path);
    if (made)
        made->keepAcrossScenes();
    return made ? made->get<Screen>() : nullptr;
}

static std::string dollars(int cents)
{
    return "USD " + fixedText(cents / 100.0, 2);
}

void StoreQuestion::ask(const std::string &product, int price, int purse, Answer answer)
{
    auto *question = open<StoreQuestion>("device/StoreQuestion");
    if (!question)
        return answer(false);
    question->answer = std::move(answer);
    question->product->set(product);
    question->price->set(dollars(price));
    question->purse->set(Servers::translate("store_purse") + ' ' + dollars(purse));
    question->isCovered = price <= purse;
    question->time.set(true);
    question->backKey.set(true);
    question->start(question->wake());
}

// The second of two quick taps on a price lands here, and buys nothing.
Routine StoreQuestion::wake()
{
    buyButton->setInteractable(false);
    co_await unscaledSeconds(1);
    buyButton->setInteractable(true);
}

void StoreQuestion::Buy()
{
    if (isCovered)
        return settle(true);
    purse->hide();
    buyButton->setInteractable(false);
    declined->show();
}

void StoreQuestion::frame()
{
    if (EventSystem::wentDown(Key::Back))
        Cancel();
}

void StoreQuestion::settle(bool confirmed)
{
    object().destroyNow();
    answer(confirmed);
}

void DevicePage::show(const char *name)
{
    auto *page = open<DevicePage>("device/DevicePage");
    if (!page)
        return;
    page->object().find("Box")->find(name)->setActive(true);
    page->backKey.set(true);
    EventSystem::select(page->object().find("Box/Close"));
}

void DevicePage::ReadNews()
{
    Close();
    Messages::send("SDKManager", "JumpActivity", "");
}

void DevicePage::frame()
{
    if (EventSystem::wentDown(Key::Back))
        Close();
}

void AdScreen::show(float seconds)
{
    auto *ad = open<AdScreen>("device/AdScreen");
    if (!ad)
        return;
    ad->time.set(true);
    ad->backKey.set(true);
    ad->start(ad->countDown(seconds));
}

Routine AdScreen::countDown(float seconds)
{
    for (; seconds > 0; --seconds) {
        left->set(int(std::ceil(seconds)));
        co_await unscaledSeconds(std::min(seconds, 1.f)); // the game may stand still meanwhile
    }
    object().destroy();
}

} // namespace stand_in
