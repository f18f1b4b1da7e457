#include "ui/main_menu/altar_heroes.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/draws.h"
#include "engine/tween/tween.h"
#include "engine/world/animator.h"
#include "engine/world/camera.h"
#include "engine/world/effects.h"
#include "engine/world/figure.h"
#include "framework/core/m_debug.h"
#include "framework/effects/living_scenery.h"
#include "framework/widgets/scene_3d.h"
#include "inventory/heroes/line_up.h"
#include "inventory/heroes/rows.h"
#include "shell/hub/displays.h"
#include "windows/views.h"

// One of the common heroes; the rare ones are not given away, a skin stands for them.
static int drawAltarModel()
{
    std::vector<int> heroes;
    for (int id = 5001; id <= 5046; ++id)
        if (DataManager::Roles.contains(id))
            heroes.push_back(id);
    const int hero = heroes.at(size_t(Draws::below(0, int(heroes.size()))));
    if (hero <= 5024)
        return hero;
    const int skin = Draws::upTo(5101, 5119);
    return skin <= 5115 ? skin : Draws::upTo(5120, 5126);
}

static bool standsBesideAltar(const std::string &model)
{
    return std::ranges::any_of(LineUp::ToPlayRole,
                               [&](const auto &hero) { return hero && hero->RoleModel == model; });
}

// 1: a small figure of light that floats in the column, 0: himself.
static void turnToLight(Object &hero, float part)
{
    for (Figure *figure : hero.getAllBelow<Figure>()) {
        figure->material.color = towards(Color{}, Color::hex(0xD8F4FF), part);
        figure->material.glow = part;
    }
    const float size = 1 - 0.6f * part * part;
    hero.setLocalScale({size, size, size});
}

// He comes down, goes into his knees, and waves.
static void land(Object &hero, Object &splash)
{
    constexpr float touches = 0.26f, rises = 0.66f;
    turnToLight(hero, 1);
    Tween::run(hero, touches, [&hero](float part) { turnToLight(hero, 1 - part); })
        .ease(Ease::InQuad)
        .onEnd([&splash] {
            splash.setActive(false);
            splash.setActive(true);
        });
    const auto animator = hero.get<Animator>();
    if (!animator || !animator->has("Show") || !animator->has("Happy"))
        return;
    animator->play("Show");
    Tween::run(*animator, rises, [](float) {}).onEnd([animator = Ref(*animator)] {
        animator->play("Happy");
    });
}

// A column of light swallows the one who stands there, and leaves the next one behind. When something else
// takes the place meanwhile, as the chest may, that one stays away.
static void takeTurns(Scene3DManager &scene, const std::string &next)
{
    constexpr float swells = 0.28f, thins = 0.42f;
    Object &stand = *scene.ModelParent, &light = *scene.CircleStage->find("Light");
    const Object *model = HubDisplays::GetMKRoleModel(next);
    const Ref<Object> old = stand.child(0);
    if (!model || (old && old->name() == model->name()))
        return;
    scene.CameraBig->quicken(1.8f);
    auto &column = *light.get<LightColumn>();
    // It falls as a thin ray, and widens until it has swallowed him.
    const auto shine = [&column, &light, old](float part) {
        column.strength = std::min(part * 4, 1.f);
        const float width = 0.4f + 0.6f * part;
        light.setLocalScale({width, 1, width});
        if (old)
            turnToLight(*old, clamp(part * 2.5f - 1.5f, 0, 1));
    };
    const auto change = [=, &stand, &light, &column, wasEmpty = !old] {
        if (wasEmpty ? stand.childCount() == 0 : bool(old)) {
            if (old)
                old->setActive(false);
            SetModelNotImmediate(stand, HubDisplays::GetMKRoleModel(next));
            land(*stand.child(0), *light.find("Splash"));
        }
        Tween::run(column, thins, [&column](float part) { column.strength = 1 - part; })
            .ease(Ease::InOutSine)
            .onEnd([&light] { light.setActive(false); });
    };
    Tween::kill(column);
    light.setActive(true);
    Tween::run(column, swells, shine).ease(Ease::InQuad).onEnd(change);
}

void showAnotherHero(const Ref<Scene3DManager> &town)
{
    int id = drawAltarModel();
    for (int tries = 0;
         tries < 8 && DataManager::Roles.contains(id) && standsBesideAltar(HeroRows::FindRole(id)->RoleModel);
         ++tries)
        id = drawAltarModel();
    const bool hasPlace = town && town->ModelParent;
    if (!hasPlace || !DataManager::Roles.contains(id))
        return MDebug::LogError(formatted("ModelParent:{0}random:{1}", {hasPlace ? "False" : "True", id}));
    takeTurns(*town, HeroRows::FindRole(id)->RoleModel);
}
