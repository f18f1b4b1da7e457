// Where the templates of one kind lie.
#pragma once

#include "engine/core/ref.h"

#include <string>
#include <string_view>

class Object;

// A folder of the resources, and the asset bundle that takes its place when the game runs
// from bundles.
struct TemplateSource {
    std::string_view folder;
    std::string_view bundle = {}; // none: always from the resources

    // None, with a line in the log, when there is no such template.
    Ref<Object> load(const std::string &name) const;

    static const TemplateSource Full, Low, Lowst, Buff, BuffIcon, Enemy, Role;
};

inline constexpr TemplateSource TemplateSource::Full{"Prefab/", "effect_prefab"};
inline constexpr TemplateSource TemplateSource::Low{"lowPrefab/", "low_prefab"};
inline constexpr TemplateSource TemplateSource::Lowst{"lowst/", "lowst_prefab"};
inline constexpr TemplateSource TemplateSource::Buff{"Buff/"};
inline constexpr TemplateSource TemplateSource::BuffIcon{"BuffIcon/"};
inline constexpr TemplateSource TemplateSource::Enemy{"Enemy/", "enemy_prefab"};
inline constexpr TemplateSource TemplateSource::Role{"Roles/", "role_prefab"};
