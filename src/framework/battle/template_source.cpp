/*
 * Fetches a template by name from an asset bundle or a resource folder; kinds without a bundle,
 * such as Buff, always use the folder.
 */
#include "framework/battle/template_source.h"

#include "engine/core/object.h"
#include "engine/core/resources.h"
#include "framework/battle/asset_bundles.h"
#include "framework/battle/game_manager.h"

Ref<Object> TemplateSource::load(const std::string &name) const
{
    if (!bundle.empty() && GameManager::Instance().isAssetbundlePool)
        return AssetBundles::asset(std::string(bundle), name);
    return Resources::pattern(std::string(folder) + name).get();
}
