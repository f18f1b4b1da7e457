/*
 * Keeps a label in step with the player's language. Showing it translates at once, which catches
 * up on switches missed while hidden, and then listens for the next one until it is hidden.
 * TranslateUI does the work for both and for a new key.
 */
#include "framework/text/compent_language_set.h"
#include "engine/ui/text.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "framework/text/language_manager.h"
#include "sdk/overseas/tvxsdk.h"

COMPONENT(CompentLanguageSet)

void CompentLanguageSet::shown()
{
    TranslateUI();
    LanguageSwitch::OnChangeLanguage.listen(*this, [this] { TranslateUI(); });
}

void CompentLanguageSet::hidden()
{
    LanguageSwitch::OnChangeLanguage.forget(*this);
}

// Through a reference, so that an object without a text costs a line in the log, not the game.
Text &CompentLanguageSet::label() const
{
    return *Ref<Text>(get<Text>());
}

void CompentLanguageSet::TranslateUI()
{
    // Comes before the early returns, so labels that only set the font and prices get their size
    // too.
    if (isNeedAdjustSize)
        label().setFontSize(float(GetFontSize()));
    if (isOnlySetFont)
        return;
    if (isTranslatePriceShow)
        return showPrice();

    std::string text = LanguageManager::GetText(key);
    if (curType == TextType::text)
        text = withLineBreaks(std::move(text));
    label().set(std::move(text));
}

void CompentLanguageSet::show(std::string newKey)
{
    key = std::move(newKey);
    TranslateUI();
}

void CompentLanguageSet::showPrice()
{
    if (chargeID == -1)
        return MDebug::LogError("请填入chargeID!");
    // Overwrites the field itself, so later calls start from the Samsung charge.
    if (useSamsunCharge && HubState::IsSamsungPlatform())
        chargeID = SamsungChargeID;
    // Without details the label keeps what it showed.
    if (const auto details = TVXSDK::getChargeDetailImmediate(chargeID))
        label().set(details->getDisplayPrice());
}

int CompentLanguageSet::GetFontSize() const
{
    // The first entry for the language wins; without one the label keeps its size, cut to a whole
    // number.
    for (const FontSize &each : fontSizes)
        if (each.type == HubState::languageType)
            return each.size;
    return int(label().fontSize());
}
