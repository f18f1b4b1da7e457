#pragma once
#include "shell/main_menu/menu_videos.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

// What the chest on the altar holds, for a video. Opened by a tap on the altar.
class LightVariation final : public BasePanel<LightVariation>, public AltarChest {
public:
    Ref<CellList> item;
    FIELDS(item)

    void _OnEnable() override;
    void BtnPlayVideo();
    OPERATIONS(BtnPlayVideo)

private:
    static void OnVideoSuccess(const Award &offered);

    Award award;
};
