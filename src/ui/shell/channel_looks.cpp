#include "ui/shell/channel_looks.h"
#include "engine/core/object.h"
#include "engine/ui/text.h"
#include "sdk/common/server_params.h"

COMPONENT(CheckChannelObject)
COMPONENT(CheckChannelImage)
COMPONENT(CheckChannelRawImage)
COMPONENT(CheckChannelText)

void CheckChannelObject::created()
{
    if (channelId != ChannelIdEnum::默认)
        object().setActive(channelId == ChannelIdEnum::电信 ? LChannelID::IsCT() : LChannelID::IsCU());
}

static bool hasCarrierLook(const auto &looks)
{
    return looks.size() > 1 && (LChannelID::IsCU() || LChannelID::IsCT());
}

void CheckChannelImage::created()
{
    if (Image *image = get<Image>(); image && hasCarrierLook(imageContent))
        image->setSprite(imageContent[1]);
}

void CheckChannelRawImage::created()
{
    if (RawImage *image = get<RawImage>(); image && hasCarrierLook(textureContent))
        image->setTexture(textureContent[1]);
}

void CheckChannelText::created()
{
    if (Text *label = get<Text>(); label && hasCarrierLook(textContent))
        label->set(textContent[1]);
}
