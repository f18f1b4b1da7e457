#pragma once
#include "engine/core/component.h"

class Image;
class Text;

// The first scene: a bar that fills while the tables are read and the next scene is built. On the way it
// switches on the publisher's services.
class StartLoading final : public Component {
public:
    std::string SceneName; // that comes next
    Ref<Image> SliderImage;
    Ref<Text> LoadProgress;
    Ref<Object> SDKObject;         // hidden until then
    bool IsDefaultEngLish = false; // on a first start, whatever the device speaks
    FIELDS(SceneName, SliderImage, LoadProgress, SDKObject, IsDefaultEngLish)

    void shown() override;

private:
    Routine load();
    void showProgress(float part);
    void startSdk();
};
