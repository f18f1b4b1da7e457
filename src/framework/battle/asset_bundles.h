// Templates that are shipped in bundles instead of single resources. The catalogue says which
// bundles there are, and which others each of them needs.
#pragma once

#include <map>
#include <string>
#include <vector>

class Object;

struct BundleAssets {
    std::vector<std::string> prefabs;
};

struct ResourcesInfo {
    int Version = 0;
    std::vector<std::string> bundles; // in the order in which they are loaded
    std::map<std::string, std::vector<std::string>> Dependencies;
    std::map<std::string, BundleAssets> bundlesAssets;

    // From the text of the catalogue file; throws when it is damaged.
    static ResourcesInfo parse(const std::string &text);
};

class AssetBundles {
public:
    // Reads the catalogue "ResourceInfo" and loads all its bundles, each after those it needs.
    static void load();
    static bool isLoaded(const std::string &bundle);
    // A template of a loaded bundle, or none with a line in the log.
    static const Object *asset(const std::string &bundle, const std::string &name);
};
