#include "framework/battle/load_asset_bundle.h"

#include "engine/core/log.h"
#include "engine/core/resources.h"

COMPONENT(LoadAssetBundle)
COMPONENT(PrefabCompent)

void LoadAssetBundle::firstFrame()
{
    Log::info("url:" + url);
    const std::string bundle = "bundles/" + url;
    for (const std::string &name : Resources::in(bundle))
        Log::info(name);
    prefab = Resources::keep(bundle + '/' + assetname);
    if (prefab)
        Log::info("scene bundle");
}
