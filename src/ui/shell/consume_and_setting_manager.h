#pragma once
#include "engine/core/component.h"
#include "ui/kit/fwd.h"

// The bar above all full windows: what the player has of the currencies, and the ways to more of them, to the
// mail and to the settings. It is no window, and stands in the scene of the windows.
class ConsumeAndSettingManager final : public Component {
public:
    static inline Ref<ConsumeAndSettingManager> Instance;
    // The adverts' owner opens the video for stamina, and says whether it had one.
    static inline bool (*offerStaminaVideo)() = nullptr;

    Ref<Text> CoinsText, DiamondsText, EnergysText, CountDown;
    Ref<Object> MailRedPoint;
    FIELDS(CoinsText, DiamondsText, EnergysText, CountDown, MailRedPoint)

    void UpdateCoins();
    void UpdateDiamonds();
    void UpdateEnergy();
    void UpdateCountDown();
    void GetMailNum();
    void OpenMailRedPoint(bool yes);

    void BtnOfBuyDiamonds();
    void BtnOfBuyCoins();
    void BtnOfBuyEnergy();
    void BtnOfOpenMail();
    void BtnOfOpenSetting();
    void BtnOfReturn();
    void testAdd(int num); // spare
    void testUse(int num); // spare
    OPERATIONS(BtnOfBuyDiamonds, BtnOfBuyCoins, BtnOfBuyEnergy, BtnOfOpenMail, BtnOfOpenSetting, BtnOfReturn,
               testAdd, testUse)

    void created() override;
    void shown() override;
    void frame() override;

private:
    void refresh();
};
