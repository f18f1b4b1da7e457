// What a scene can hold for the sake of a store.
#pragma once
#include "engine/core/component.h"
#include <map>

// One store counts the charges from 1, in the order of this list.
class ChargeIDToIOS final : public Component {
public:
    std::vector<int> chargedID;
    static inline std::map<int, int> toIOSChargeID;

    void shown() override;
    FIELDS(chargedID)
};

// Hears from the device whether a reward is due.
class GetAward final : public Component {
public:
    static inline std::function<void(bool)> OnResult;

    void onDoCheckResult(std::string data);
    OPERATIONS(onDoCheckResult)
};
