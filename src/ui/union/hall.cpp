#include "ui/union/hall.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/draws.h"
#include "engine/core/time.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/world/animator.h"
#include "engine/world/camera.h"
#include "engine/world/collider.h"
#include "engine/world/navigation.h"
#include "engine/world/physics.h"
#include "features/union/membership.h"
#include "framework/core/m_debug.h"
#include "inventory/heroes/roster.h"
#include "ui/union/union_window.h"
#include <algorithm>

COMPONENT(UnionRoleManager)

// --- Avatars

void Unioner::created()
{
    NavigationAgent &agent = object().getOrAdd<NavigationAgent>();
    agent.speed = 40;
    agent.acceleration = 100'000;
    agent.angularSpeed = 500'000;
    agent.radius = 2;
    agent.stoppingDistance = 1;
}

void Unioner::SetMove(Vec3 point)
{
    get<NavigationAgent>()->setDestination(targetPt = point);
}

void Unioner::frame()
{
    if (const bool walks = get<NavigationAgent>()->isWalking(); std::exchange(isRun, walks) != walks)
        get<Animator>()->play(walks ? "Run" : "Idle");
}

void UnionPlayerController::walkTo(const Object &target, Vec3 point)
{
    choseType = target.name() == "Kejita"       ? PanelName::UnionDailyTaskManager_Window
                : target.name() == "shangcheng" ? PanelName::UnionShop_Window
                                                : PanelName::Null;
    targetPoint = choseType == PanelName::Null ? point : target.position();
    targetPoint.y = object().position().y;
    SetMove(targetPoint);
}

void UnionPlayerController::frame()
{
    constexpr int tappable = 1 << 11;
    constexpr float doorstep = 8;
    if (EventSystem::isHeld() && !EventSystem::isPointerOverUi()) {
        const Ray ray =
            UnionRoleManager::Instance->UionCamera->ray(Canvas::toScreen(EventSystem::position()));
        if (const RayHit hit = Physics::cast(ray, 1e6f, tappable))
            walkTo(hit.collider->object(), hit.point);
    }
    if (choseType != PanelName::Null && distance(object().position(), targetPoint) < doorstep) {
        get<NavigationAgent>()->stop();
        arrived(std::exchange(choseType, PanelName::Null));
    }
    Unioner::frame();
}

// --- The hall

// None for a hero whom the game does not know.
template<class Avatar> static Ref<Avatar> makeAvatar(int hero, Vec3 place)
{
    const Object *model = unions::modelOf(hero);
    if (!model)
        return nullptr;
    Object &avatar = model->copy(&UnionRoleManager::Instance->object());
    avatar.setLocal({place, Quat::euler({0, 180, 0}), Vec3::One});
    Avatar &unioner = avatar.add<Avatar>();
    unioner.targetPt = place;
    return &unioner;
}

void UnionRoleManager::CreatUnionMembers()
{
    const auto &lineUp = HeroRoster::Instance().fightRoleList;
    for (const size_t place : {1u, 0u, 2u})
        if (!Role && place < lineUp.size() && lineUp[place])
            Role = makeAvatar<UnionPlayerController>(lineUp[place]->RoleID, startPoints->position());

    const auto GetModel = [hall = Instance](const UnionModelJson &reply) {
        if (!hall || !reply.isGood())
            return;
        MDebug::Log(int(reply.infos.size()));
        hall->creating.stop();
        hall->creating = hall->start(hall->CreatModel(reply.infos));
    };
    UnionManager::GetModelInfo(UnionMembership::MyUnionID, unions::as<UnionModelJson>(GetModel));
}

Routine UnionRoleManager::CreatModel(std::vector<UnionModelInfo> unionRoles)
{
    for (const Ref<Unioner> &old : unioners)
        old->object().destroy();
    unioners.clear();
    object().find("Visitors")->setActive(unionRoles.empty()); // they make room for the members
    for (const UnionModelInfo &member : unionRoles) {
        if (const auto avatar = makeAvatar<Unioner>(member.role_id, anyPoint())) {
            avatar->role_name = member.role_name;
            unioners.push_back(avatar);
        }
        co_await nextFrame();
    }
}

// Near one of the points, and away from the others unless the yard is crowded.
Vec3 UnionRoleManager::anyPoint() const
{
    constexpr float elbowRoom = 9;
    Vec3 point;
    const auto isNear = [&](const Ref<Unioner> &other) {
        return distance(other->targetPt, point) < elbowRoom;
    };
    for (int tries = 0; tries < 8; ++tries) {
        point = Points.at(size_t(Draws::below(0, int(Points.size()))))->position();
        point = point + Vec3{Draws::between(-4, 4), 0, Draws::between(-3, 3)};
        if (std::ranges::none_of(unioners, isNear))
            break;
    }
    return point;
}

void UnionRoleManager::walkTo(const std::string &building)
{
    if (Role)
        Role->walkTo(*object().find(building), {});
}

void UnionRoleManager::frame()
{
    Object &camera = UionCamera->object();
    if (const float behind = Role ? Role->object().position().x - camera.position().x : 0;
        std::abs(behind) > 0.05f)
        camera.setPosition(camera.position() + Vec3::Right * (behind * 0.02f));

    if ((tempT += Time::delta) < RandomTarget)
        return;
    tempT = 0;
    if (!unioners.empty()) {
        const Ref<Unioner> stroller = unioners[size_t(Draws::below(0, int(unioners.size())))];
        stroller->SetMove(anyPoint());
    }
}
