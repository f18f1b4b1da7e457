#include "sdk/overseas/pay_receiver.h"
#include "engine/core/log.h"
#include "engine/core/object.h"
#include "engine/core/time.h"
#include "sdk/common/lenient_json.h"
#include <nlohmann/json.hpp>

KLDPayCallback &KLDPayCallback::createPayCallback(const std::string &tag, const Answer &answer)
{
    static int64_t last = 0; // two of one tag may be made within a tick of the clock
    last = std::max(last + 1, Clock::ticks());
    Object &object = Object::make("KLDPayCallback_" + std::to_string(last) + tag);
    object.keepAcrossScenes();
    auto &receiver = object.add<KLDPayCallback>();
    receiver.answer = answer;
    return receiver;
}

void KLDPayCallback::OnSuccess(std::string text)
{
    Log::info("Pay OnSuccess");
    settle({true, std::move(text)});
}

void KLDPayCallback::OnFail(std::string reason)
{
    Log::info("Pay OnFail : " + reason);
    settle({false, optString(ParseToJson(reason), "msg", "")});
}

void KLDPayCallback::settle(const StoreAnswer &result)
{
    // Gone before the game goes on: whatever happens there, this purchase is settled.
    object().destroyNow();
    answer(result);
}
