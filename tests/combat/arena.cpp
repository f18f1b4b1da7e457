#include "combat/arena.h"

#include "combat/core/scene/area_manager.h"
#include "combat/core/scene/placing.h"
#include "combat/ports/hub_port.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/draws.h"
#include "engine/core/resources.h"
#include "engine/core/template_reader.h"
#include "engine/ui/canvas.h"
#include "engine/world/camera.h"
#include "framework/battle/resource_pool.h"
#include "framework/core/state.h"
#include "inventory/heroes/role_data_manager.h"
#include "support/plain_assets.h"

static std::string logAhead;

void Arena::readAhead()
{
    std::vector<std::string> templates = {"Roles/Plain", "scenes/Plain",      "scenes/battle/Crate",
                                          "ZuoBiao",     "SceneCameraEffect", "DianJiMoShi_Loop",
                                          "Hun_HongSe"};
    for (const std::string &enemy : Resources::in("Enemy")) // the pool loads them all
        if (Resources::has("Enemy/" + enemy + ".xml"))
            templates.push_back("Enemy/" + enemy);
    readAhead(templates);
}

void Arena::readAhead(const std::vector<std::string> &templates)
{
    logAhead += readPlainAssets(templates);
}

void Arena::readHeroesAhead()
{
    std::vector<std::string> models;
    for (const auto &[id, row] : DataManager::Roles)
        models.push_back("Roles/" + row->RoleModel);
    readAhead(models);
}

Arena::Arena()
{
    DataManager::Instance();
    passUntil([] { return DataManager::LoadOver; });
    Resources::folder = plainAssets();
    Draws::seed(1);

    Object &canvas = Object::make("Canvas");
    canvas.keepAcrossScenes();
    canvas.add<Canvas>();
    HubPort::UICamera = Object::make("UICamera", &canvas).add<Camera>();
    HubPort::UICamera->setEnabled(false);
    HubPort::won.listen([this] { ++wins; });
    HubPort::lost.listen([this] { ++losses; });
    HubPort::wentOn.listen([this](const std::string &scene) { nextScene = scene; });

    HubState::CurrentLevel = stage;
    PlayerManager::ClearData();
    ResourcePool::Instance().init();
    for (const auto &row : DataManager::Roles)
        ResourcePool::Instance().Roles[row.second->RoleModel] = Resources::pattern("Roles/Plain");
    lineUp({pim});
}

// A hook that ends with an error, or a template with gaps, only shows in the log.
void Arena::TearDown()
{
    for (const char *fault : {"has gaps", "that is none was used", "no template"})
        EXPECT_EQ(log.text.find(fault), std::string::npos) << log.text;
    EXPECT_EQ(logAhead, "");
}

void Arena::lineUp(const std::vector<int> &heroes)
{
    RoleDataManager &roles = RoleDataManager::Instance();
    roles.fightRoleList.clear();
    for (const int id : heroes) {
        if (!roles.IsOwnRole(id))
            roles.RoleActivation(id, 10, 1);
        roles.fightRoleList.push_back(roles.FindRoleInRolelist(id));
        roles.fightRoleList.back()->CurrentHP = 0;
    }
}

void Arena::setWaves(const std::string &scene, int area, const std::vector<std::vector<EnemyWave>> &waves)
{
    const std::string key = std::to_string(HubState::CurrentLevel) + ':' + scene + ':' + std::to_string(area);
    std::vector<AllWaves> &all = ConfigData::Instance().SceneInfoData[key] = {};
    for (const std::vector<EnemyWave> &wave : waves)
        all.push_back({wave});
}

void Arena::play(const std::string &scene, const std::function<void()> &prepare)
{
    GameManager &game = GameManager::Instance();
    game.gamestate = GameState::Loading;
    game.isLoading = true;
    const auto loading = Scene::load(scene);
    passUntil([&] { return loading->done; });
    if (prepare)
        prepare();
    game.isLoading = false;
    EXPECT_TRUE(passUntil([&] {
        return game.gamestate != GameState::Loading && game.gamestate != GameState::Show;
    })) << log.text;
}

void Arena::enter()
{
    play("Plain", [] { level().curArea = nullptr; });
    level().EnemyAct = false;
    hero().object().setRotation({});
    hero().roleInfo->missRadio = hero().roleInfo->Miss = 0;
}

Enemy &Arena::enemyAt(Vec3 place, EnumRoleType type)
{
    const bool isBoss = type == EnumRoleType::Boss;
    RoleInfo &info = placeActor(*Resources::pattern(isBoss ? "Roles/Plain" : "Enemy/Plain"), place, {});
    info.roleType = type;
    info.RoleID = isBoss ? pim : moth;
    info.level = info.slv = 1;
    info.Init();
    Enemy &enemy = *info.get<Enemy>();
    pass(0.1f);
    passUntil([&] { return enemy.state != EnemyStateType::Show; });
    info.HP = info.curHp = 1e6f;
    info.missRadio = info.Miss = 0;
    return enemy;
}

Skill Arena::plainSkill()
{
    Skill skill;
    skill.skillRadius = 10, skill.damageR = 10, skill.damageAngle = 60, skill.animaEnd = 0.9f;
    return skill;
}

Object &Arena::make(const std::string &xml, Object *parent)
{
    return readTemplate("test", xml)->copy(parent);
}

void Arena::slay(RoleBase &actor)
{
    actor.invincible = 0;
    actor.addHp(-1e9f);
}

bool Arena::passUntil(const std::function<bool()> &holds, float seconds)
{
    for (; seconds > 0 && !holds(); seconds -= 0.02f)
        Loop::frame(0.02f);
    return holds();
}
