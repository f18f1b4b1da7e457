/*
 * Turns a C++ callback into a named engine object, so that plain text is enough to reach it later.
 * Each maker here goes through create, which picks the name and stores the action; OnResult then
 * runs that action and, unless autoDestroy is off, takes the receiver away.
 */
#include "sdk/bridge/result_receiver.h"
#include "engine/core/object.h"
#include "engine/core/time.h"

void ResultReceiver::OnResult(std::string answer)
{
    callback(answer);
    if (!autoDestroy)
        return;
    // This object receives much else, and only lends its name.
    if (name().find("SDKLinkUI") != std::string::npos)
        destroyNow();
    else
        object().destroyNow();
}

static ResultReceiver &create(const std::string &tag, ResultReceiver::Action action)
{
    // Two receivers of one tag may be made within a tick of the clock.
    static int64_t last = 0;
    // Rises with each receiver even when the clock stands still: with last at 500 and ticks at 500
    // it becomes 501, so names of one tag stay distinct.
    last = std::max(last + 1, Clock::ticks());

    Object &object = Object::make(tag + "_Result_Callback_" + std::to_string(last));
    object.keepAcrossScenes();
    auto &receiver = object.add<ResultReceiver>();
    receiver.callback = std::move(action);
    return receiver;
}

std::string ResultReceiver::createCallback(const std::string &tag, Action action)
{
    return create(tag, std::move(action)).name();
}

std::string ResultReceiver::createCallbackWithoutNoDestory(const std::string &tag, Action action)
{
    ResultReceiver &receiver = create(tag, std::move(action));
    receiver.autoDestroy = false;
    return receiver.name();
}

std::string ResultReceiver::createStatusCallback(const std::string &tag,
                                                 std::function<void(bool, const std::string &)> action)
{
    // Calling an empty std::function throws, and that would happen only once the answer came.
    if (!action)
        return "";
    return createCallback(tag,
                          [action](const std::string &answer) { action(statusOf(answer) == 1, answer); });
}
