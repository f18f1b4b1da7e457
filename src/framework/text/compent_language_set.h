// Fills a label from its key, and anew when the player switches the language. Or shows what a purchase costs.
#pragma once
#include "engine/core/component.h"
#include "framework/core/enums.h"

class Text;

struct FontSize {
    LanguageType type = LanguageType::中文;
    int size = 0;
    FIELDS(type, size)
};

class CompentLanguageSet final : public Component {
public:
    enum class TextType { text = 0, textMesh = 1 }; // a label on the canvas, or one in the 3D scene

    bool isOnlySetFont = false;
    bool isTranslatePriceShow = false; // the price of `chargeID` instead of a text
    int chargeID = -1;
    int SamsungChargeID = 0; // takes its place in the Samsung store, when `useSamsunCharge` says so
    bool useSamsunCharge = false;
    TextType curType = TextType::text;
    std::string key;
    bool isNeedAdjustSize = false;
    std::vector<FontSize> fontSizes;

    void TranslateUI();
    void show(std::string newKey); // a text that is set by hand gets lost at the next showing
    int GetFontSize() const;

    void shown() override;
    void hidden() override;

    FIELDS(isOnlySetFont, isTranslatePriceShow, chargeID, SamsungChargeID, useSamsunCharge, curType, key,
           isNeedAdjustSize, fontSizes)

private:
    void showPrice();
    Text &label() const;
};
