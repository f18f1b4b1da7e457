/*
 * Paints a pooled mesh of sprite corners with the texture of its atlas, and reports a change only
 * when a new mesh differs from the one shown or either is absent.
 */
#include "framework/spare/emoji/sprite_graphic.h"
#include "engine/draw/painter.h"

namespace EmojiUI {
void UnitMeshInfo::AddVert(Vec2 place, Vec2 uv)
{
    _Vertices.push_back(place);
    _UV.push_back(uv);
}

void UnitMeshInfo::clear()
{
    atlas = nullptr;
    _Vertices.clear();
    _UV.clear();
}

void SpriteGraphic::Draw(UnitMeshInfoPool::Loan next)
{
    if (!mesh || !next || *mesh != *next)
        changed();
    mesh = std::move(next);
}

void SpriteGraphic::paint(Painter &painter) const
{
    if (!mesh || !mesh->getTexture())
        return;
    const auto triangles = ListPool<PaintVertex>::Get();
    // Corners 0 1 2 and 2 3 0 are the two halves of a sprite; an incomplete last four is left out.
    for (size_t first = 0; first + 3 < mesh->_Vertices.size(); first += 4)
        for (const size_t corner : {0, 1, 2, 2, 3, 0})
            triangles->push_back({mesh->_Vertices[first + corner], mesh->_UV[first + corner], color()});
    painter.triangles(*triangles, mesh->getTexture());
}
} // namespace EmojiUI
