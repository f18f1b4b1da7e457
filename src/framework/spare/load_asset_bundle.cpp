/*
 * Logs what one bundle holds when the first frame comes, then keeps one named asset of it.
 */
#include "framework/spare/load_asset_bundle.h"

#include "engine/core/log.h"
#include "engine/core/resources.h"

COMPONENT(LoadAssetBundle)
COMPONENT(PrefabCompent)

void LoadAssetBundle::firstFrame()
{
    Log::info("url:" + url);
    const std::string bundle = "bundles/" + url;
    const auto names = Resources::in(bundle);
    // An empty listing counts as a missing bundle and leaves prefab unset.
    if (names.empty()) {
        Log::info(url);
        return Log::info("there is no such bundle");
    }
    for (const std::string &name : names)
        Log::info(name);
    Log::info("scene bundle");
    prefab = Resources::keep(bundle + '/' + assetname);
}
