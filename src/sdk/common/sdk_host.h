#pragma once
#include "sdk/common/latched_event.h"
#include <functional>
#include <memory>
#include <string>

class VOZAInf;

// What the lower folders of the SDK may ask of its facade, which stands above them.
class SdkHost {
public:
    // The scene object that carries the facade, its payments and its channel settings. Answers from the
    // device's side are addressed to it by this name.
    static constexpr const char *ObjectName = "SDKManager";

    static SdkHost *current(); // none before the facade was created
    static VOZAInf *game();    // none until the game has registered its side
    static bool isOnline();
    static void showTip(const std::string &tip); // to the player, when the game is there

    // The game's text of a key, in the player's language.
    static inline std::string (*translate)(const std::string &key) = [](const std::string &key) {
        return key;
    };

    static LatchedEvent<> OnInit;

    std::shared_ptr<VOZAInf> mInf;

    virtual bool Is100100() const = 0; // the app id of the domestic platform
    virtual bool IsHaveInternet() const = 0;
    virtual std::string UID() = 0; // of the player's account
    virtual std::string getChannelID() = 0;
    virtual void ValidateVIPStatus(std::function<void(bool, const std::string &)> answer) = 0;

protected:
    SdkHost() = default;
    ~SdkHost();
    void becomeCurrent();

private:
    static inline SdkHost *registered = nullptr;
};
