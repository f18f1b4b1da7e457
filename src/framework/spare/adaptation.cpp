/*
 * Three independent components that adjust their own object: two compare the screen's proportions
 * with fixed ones, and the third raises one of two events depending on the language.
 */
#include "framework/spare/adaptation.h"
#include "engine/device/device.h"
#include "framework/core/state.h"
#include <algorithm>

COMPONENT(ResolutionControl)
COMPONENT(SetPanelScale)
COMPONENT(SpecialUIAdapte)

void ResolutionControl::shown()
{
    const float aspect = float(Device::screenWidth()) / float(Device::screenHeight());
    if (aspect < 1.99f)
        return;
    const bool isVeryLong = aspect >= 2.3f;
    const Vec3 position = isVeryLong ? NextnewPos : newPos;
    // A position left at defaultPos means "don't move". The comparison allows for rounding.
    if (changePos && (position - defaultPos).squared() >= 1e-10f)
        object().setLocalPosition(position);
    object().setLocalScale(isVeryLong ? NextnewScale : newScale);
}

void SetPanelScale::created()
{
    if (!canUpdateScale)
        return;
    const float width = float(Device::screenWidth()), height = float(Device::screenHeight());
    // Only one axis is changed. A screen of 1600 x 720 gives scale_Y = 720 * 1280 / (1600 * 720) =
    // 0.8.
    if (width > height)
        scale_Y = height * standardWidth / (width * standardHeight);
    else
        scale_X = width * standardHeight / (height * standardWidth);
    newScale = object().localScale() * Vec3(scale_X, scale_Y, 1);
    object().setLocalScale(newScale);
}

void SpecialUIAdapte::OnRefreshUI()
{
    if (!isChangeUIByLanguage)
        return;
    const bool isSpecial = std::count(lTypes.begin(), lTypes.end(), HubState::languageType) > 0;
    (isSpecial ? setSpecialUI : setNormalUI)(*this);
}
