#pragma once
#include "engine/core/component.h"

// What the game tells the publisher's services about the run. Only the end of the game has an effect here.
class VOZAInstance {
public:
    virtual ~VOZAInstance() = default;
    virtual void Login() {}
    virtual void SwitchAccount() {}
    virtual void ExitGame();
    virtual void OnGamePause() {}
};

// The SDK's settings of this build, on its scene object.
class VOZAManager final : public Component {
public:
    std::string scriptDefineSymbol; // the channel's own name
    bool lowDevice = false;
    FIELDS(scriptDefineSymbol, lowDevice)

    std::shared_ptr<VOZAInstance> sdkInstance = std::make_shared<VOZAInstance>();

    static Ref<VOZAManager> Instance();
    void Initialize();
    void created() override;
};
