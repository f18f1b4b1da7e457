/*
 * Copies the lightmap values of the renderers below Parent into two parallel lists, and writes
 * them back by position. The renderers therefore have to keep their order between recording and
 * reading.
 */
#include "app/dev/record_scene_info.h"
#include "engine/world/renderer.h"

COMPONENT(RecordSceneInfo)

void RecordSceneInfo::RecordInfo()
{
    for (const Renderer *renderer : Parent->getAllBelow<Renderer>(true)) {
        lightmapIndex.push_back(renderer->lightmapIndex);
        lightmapScaleOffset.push_back(renderer->lightmapScaleOffset);
    }
}

void RecordSceneInfo::ReadInfo()
{
    const auto renderers = Parent->getAllBelow<Renderer>(true);
    // Stops at the shortest of the three, so renderers without a recorded entry keep their values.
    for (size_t i = 0; i < std::min({renderers.size(), lightmapIndex.size(), lightmapScaleOffset.size()});
         ++i) {
        renderers[i]->lightmapIndex = lightmapIndex[i];
        renderers[i]->lightmapScaleOffset = lightmapScaleOffset[i];
    }
}
