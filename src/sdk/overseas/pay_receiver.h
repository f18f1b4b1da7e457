#pragma once
#include "engine/core/component.h"
#include <functional>
#include <string>

struct StoreAnswer {
    bool isGood;
    std::string text; // of a failure: why, or nothing when the player has said no
};

// Hears what became of one request to the store, once: a repeated answer finds nobody.
class KLDPayCallback final : public Component {
public:
    using Answer = std::function<void(const StoreAnswer &)>;
    static KLDPayCallback &createPayCallback(const std::string &tag, const Answer &answer);

    void OnSuccess(std::string answer);
    void OnFail(std::string reason); // JSON with "goodsId" and "msg"
    OPERATIONS(OnSuccess, OnFail)

private:
    void settle(const StoreAnswer &result);
    Answer answer;
};
