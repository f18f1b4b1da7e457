// What the battle and the rest of the game share: the state of the current fight, the
// device's quality tier, and where templates are loaded from.
#pragma once

#include "engine/core/event.h"
#include "framework/core/enums.h"
#include "framework/core/single_mono.h"

class Player;

// The fight's, PlayerManager's.
struct FightState {
    static inline Ref<Player> curPlayer; // the hero whom the player controls; none outside a fight
};

// Lives on an object of the first scene and stays for the whole run.
class GameManager final : public SingleMono<GameManager> {
public:
    bool isLoading = false; // a loading screen takes the player into or out of a battle
    GameState gamestate = GameState::Logic;
    GameQuilty Quilty = GameQuilty::Low;
    bool isAssetbundlePool = false; // templates come from asset bundles
    bool isTest = false;            // the pool starts with the game, and battle sounds always play
    bool HightQulity = true;        // the high tier: more enemies at once, and every hit shows its effect

    // Raised when the app ends, while everything still lives.
    static inline Event<> quitting;

    // High and middle are taken as they are, any other number is low.
    void QualitySet(int quilty);
    // Takes the tier that the player chose, else the one that fits the device's memory.
    void ChangeGameQuality();

    void created() override;
    void appQuit() override { quitting(); }

    FIELDS(isAssetbundlePool, isTest)

private:
    void initPool();
};
