#pragma once
#include "engine/core/component.h"
#include <functional>
#include <string>

// Hears what became of one request to the store, once: a repeated answer finds nobody.
class KLDPayCallback final : public Component {
public:
    using Answer = std::function<void(const std::string *)>; // none when it failed
    static KLDPayCallback &create(const std::string &tag, const Answer &answer);

    void OnSuccess(std::string answer);
    void OnFail(std::string reason); // JSON with "goodsId" and "msg"
    OPERATIONS(OnSuccess, OnFail)

private:
    void settle(const std::string *answer);
    Answer answer;
};
