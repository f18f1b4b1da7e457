// Fits windows to screens that are longer than the usual one, and to languages that need more room.
#pragma once
#include "framework/core/enums.h"
#include "framework/widgets/wired_event.h"

// Moves and scales its object on long screens.
class ResolutionControl final : public Component {
public:
    static constexpr Vec3 defaultPos{-1, -1, -1};   // leaves the position as it is
    Vec3 newPos = defaultPos, newScale = Vec3::One; // from 1.99 times as wide as high
    bool changePos = false;
    Vec3 NextnewPos = defaultPos, NextnewScale = Vec3::One; // from 2.3 times

    void shown() override;
    FIELDS(newPos, newScale, changePos, NextnewPos, NextnewScale)
};

// Stretches a panel of 1280 x 720 to the proportions of the screen, once.
class SetPanelScale final : public Component {
public:
    static constexpr float standardWidth = 1280, standardHeight = 720;
    bool canUpdateScale = false;
    float scale_X = 1, scale_Y = 1;
    Vec3 newScale;

    void created() override;
    FIELDS(canUpdateScale, scale_X, scale_Y)
};

// Has a special arrangement for some languages.
class SpecialUIAdapte final : public Component {
public:
    bool isChangeUIByLanguage = false;
    std::vector<LanguageType> lTypes;
    WiredEvent setSpecialUI, setNormalUI;

    void OnRefreshUI();
    void shown() override { OnRefreshUI(); }
    FIELDS(isChangeUIByLanguage, lTypes, setSpecialUI, setNormalUI)
    OPERATIONS(OnRefreshUI)
};
