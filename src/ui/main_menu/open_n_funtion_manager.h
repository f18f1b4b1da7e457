#pragma once
#include "engine/ui/sprite.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

// Tells that the story has opened another feature. The main menu opens it, and when it closes, its picture
// flies to the building.
class OpenNFuntionManager final : public BasePanel<OpenNFuntionManager> {
public:
    Ref<Image> FuntionImage;
    std::vector<Sprite> FuntionsSprite;
    Ref<Pages> site; // the building of the new feature
    Ref<Text> feature, about;
    FIELDS(FuntionImage, FuntionsSprite, site, feature, about)

    static bool isDue();

    void _OnEnable() override;
    void _OnDisable() override;
};
