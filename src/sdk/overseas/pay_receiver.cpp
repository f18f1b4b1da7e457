#include "sdk/overseas/pay_receiver.h"
#include "engine/core/log.h"
#include "engine/core/object.h"
#include "engine/core/time.h"

PayReceiver &PayReceiver::create(const std::string &tag, const Answer &answer)
{
    static int made = 0; // within one tick of the clock
    const std::string name =
        "KLDPayCallback_" + std::to_string(Clock::ticks()) + tag + '_' + std::to_string(++made);
    Object &object = Object::make(name);
    object.keepAcrossScenes();
    auto &receiver = object.add<PayReceiver>();
    receiver.answer = answer;
    return receiver;
}

void PayReceiver::OnSuccess(std::string text)
{
    Log::info("Pay OnSuccess");
    settle(&text);
}

void PayReceiver::OnFail(std::string reason)
{
    Log::info("Pay OnFail : " + reason);
    settle(nullptr);
}

void PayReceiver::settle(const std::string *text)
{
    // Gone before the game goes on: whatever happens there, this purchase is settled.
    object().destroyNow();
    answer(text);
}
