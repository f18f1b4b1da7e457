// What differs on the channels of the two carriers. Each acts once, when it is created.
#pragma once
#include "engine/core/component.h"
#include "engine/ui/image.h"

enum class ChannelIdEnum { 默认, 联通, 电信 };

// Its object is there only on that channel.
class CheckChannelObject final : public Component {
public:
    ChannelIdEnum channelId = ChannelIdEnum::默认;
    void created() override;
    FIELDS(channelId)
};

// Of each list, the second is the carriers'.
class CheckChannelImage final : public Component {
public:
    std::vector<Sprite> imageContent;
    void created() override;
    FIELDS(imageContent)
};

class CheckChannelRawImage final : public Component {
public:
    std::vector<std::shared_ptr<const Picture>> textureContent;
    void created() override;
    FIELDS(textureContent)
};

class CheckChannelText final : public Component {
public:
    std::vector<std::string> textContent;
    void created() override;
    FIELDS(textContent)
};
