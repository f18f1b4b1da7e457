#pragma once
#include "engine/ui/widget.h"
#include "framework/rich_text/object_pool.h"
#include "framework/spare/emoji/sprite_asset.h"

namespace EmojiUI {
// Sprites of one atlas, four corners each.
struct UnitMeshInfo {
    Ref<SpriteAsset> atlas;
    std::vector<Vec2> _Vertices, _UV;

    const Picture *getTexture() const { return atlas ? atlas->texSource.picture() : nullptr; }
    void AddVert(Vec2 place, Vec2 uv);
    void clear();
    bool operator==(const UnitMeshInfo &) const = default;
};
using UnitMeshInfoPool = ObjectPool<UnitMeshInfo>;

// Shows the mesh that a renderer hands it.
class SpriteGraphic final : public Graphic {
public:
    void Draw(UnitMeshInfoPool::Loan next); // none: it shows nothing

    bool isEmpty() const override { return !mesh; }
    void paint(Painter &painter) const override;

private:
    UnitMeshInfoPool::Loan mesh;
};
} // namespace EmojiUI
