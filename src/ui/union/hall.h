// The yard behind the union's windows, where the player walks among the members.
#pragma once
#include "engine/core/event.h"
#include "engine/core/object.h"
#include "windows/panel_name.h"

class Camera;
struct UnionModelInfo;

// A member's avatar: runs while it has a way, and stands otherwise.
class Unioner : public Component {
public:
    std::string role_name;
    Vec3 targetPt; // where it stands, or will

    void SetMove(Vec3 point);
    void created() override;
    void frame() override;

private:
    bool isRun = false;
};

// The player's: goes where the pointer is held, and into the two buildings.
class UnionPlayerController final : public Unioner {
public:
    static inline Event<PanelName> arrived; // at the building of this window

    void walkTo(const Object &target, Vec3 point);
    void frame() override;

private:
    PanelName choseType = PanelName::Null;
    Vec3 targetPoint;
};

class UnionRoleManager final : public Component {
public:
    static inline Ref<UnionRoleManager> Instance;
    static constexpr float RandomTarget = 5; // seconds between two strolls

    Ref<Camera> UionCamera;
    Ref<Object> startPoints;
    std::vector<Ref<Object>> Points;
    FIELDS(UionCamera, startPoints, Points)

    Ref<UnionPlayerController> Role;
    std::vector<Ref<Unioner>> unioners;

    void CreatUnionMembers();
    void walkTo(const std::string &building);
    void created() override { Instance = this; }
    void frame() override;

private:
    Routine CreatModel(std::vector<UnionModelInfo> unionRoles);
    Vec3 anyPoint() const;

    RunningRoutine creating;
    float tempT = 0;
};
