#pragma once
#include "engine/core/component.h"
#include "sdk/common/base_result.h"
#include <functional>
#include <string>

// Hears the answer to one call into the Android side. The call passes the name of the receiver's object and,
// where the method asks for it, METHOD; the answer comes on a later frame, and the object goes after it.
class ResultReceiver final : public Component {
public:
    static constexpr const char *METHOD = "OnResult";
    using Action = std::function<void(const std::string &answer)>;

    Action callback;
    bool autoDestroy = true;

    void OnResult(std::string answer);
    OPERATIONS(OnResult)

    // All give the name of the new receiver's object: "<tag>_Result_Callback_<ticks>".
    static std::string createCallback(const std::string &tag, Action action);
    // Stays for many answers.
    static std::string createCallbackWithoutNoDestory(const std::string &tag, Action action);
    // Whether the answer is an object with "status" 1. No action, no receiver, and an empty name.
    static std::string
    createStatusCallback(const std::string &tag,
                         std::function<void(bool success, const std::string &answer)> action);
    template<IResult Result>
    static std::string CreateCallback(const std::string &tag, std::function<void(Result &)> action)
    {
        return createCallback(
            tag, [action](const std::string &answer) { ServerResultCall::Call<Result>(answer, action); });
    }
};
using VOZA_StringCallback = ResultReceiver; // to the rest of the game
