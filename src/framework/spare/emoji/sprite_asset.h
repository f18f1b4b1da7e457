#pragma once
#include "engine/core/component.h"
#include "engine/ui/sprite.h"

namespace EmojiUI {
struct SpriteInfo {
    std::array<Vec2, 4> uv; // top left, top right, bottom right, bottom left
    FIELDS(uv)
};

// One emoji; with several frames it moves.
struct SpriteInfoGroup {
    std::string tag;
    float size = 24; // it is drawn no larger
    std::vector<SpriteInfo> spritegroups;
    FIELDS(tag, size, spritegroups)
};

// An atlas of emoji, at the root of a template of its own.
class SpriteAsset final : public Component {
public:
    std::string AssetName;
    int ID = 0;
    Sprite texSource;
    std::vector<SpriteInfoGroup> listSpriteGroup;
    FIELDS(AssetName, ID, texSource, listSpriteGroup)
};
} // namespace EmojiUI
