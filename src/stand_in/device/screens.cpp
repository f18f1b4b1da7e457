#include "stand_in/device/screens.h"
#include "engine/core/resources.h"
#include "engine/ui/text.h"

COMPONENT(StoreQuestion)
COMPONENT(AdScreen)

template<class Screen> static Screen *open(const char *path)
{
    Object *made = Resources::make(path);
    if (made)
        made->keepAcrossScenes();
    return made ? made->get<Screen>() : nullptr;
}

void StoreQuestion::ask(const std::string &product, const std::string &price, Answer answer)
{
    auto *question = open<StoreQuestion>("device/StoreQuestion");
    if (!question)
        return answer(false);
    question->answer = std::move(answer);
    question->product->set(product);
    question->price->set(price);
}

void StoreQuestion::settle(bool confirmed)
{
    object().destroyNow();
    answer(confirmed);
}

void AdScreen::show(float seconds)
{
    if (auto *ad = open<AdScreen>("device/AdScreen"))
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
