#include "framework/battle/asset_bundles.h"

#include "engine/core/log.h"
#include "engine/core/resources.h"

#include <nlohmann/json.hpp>
#include <set>

namespace {
std::set<std::string> loaded;

std::string pathOf(const std::string &bundle, const std::string &name)
{
    return "bundles/" + bundle + "/" + name;
}

void loadWithNeeded(const std::string &bundle, ResourcesInfo &info)
{
    if (!loaded.insert(bundle).second)
        return;
    for (const std::string &needed : info.Dependencies[bundle])
        loadWithNeeded(needed, info);
    for (const std::string &prefab : info.bundlesAssets[bundle].prefabs)
        Resources::keep(pathOf(bundle, prefab));
}
} // namespace

ResourcesInfo ResourcesInfo::parse(const std::string &text)
{
    const auto json = nlohmann::ordered_json::parse(text);
    ResourcesInfo info;
    json.at("Version").get_to(info.Version);
    for (const auto &[name, bundle] : json.at("bundles").items()) {
        info.bundles.push_back(name);
        bundle.at("needs").get_to(info.Dependencies[name]);
        bundle.at("prefabs").get_to(info.bundlesAssets[name].prefabs);
    }
    return info;
}

void AssetBundles::load()
{
    const auto catalogue = Resources::text("ResourceInfo");
    if (!catalogue)
        return;
    ResourcesInfo info = ResourcesInfo::parse(*catalogue);
    for (const std::string &bundle : info.bundles)
        loadWithNeeded(bundle, info);
}

bool AssetBundles::isLoaded(const std::string &bundle)
{
    return loaded.contains(bundle);
}

const Object *AssetBundles::asset(const std::string &bundle, const std::string &name)
{
    if (loaded.contains(bundle))
        return Resources::keep(pathOf(bundle, name));
    Log::warning("bundle " + bundle + " is not loaded: no " + name);
    return nullptr;
}
