// Battles make and drop hundreds of short-lived objects. The pool keeps the copies of each
// template and hands out one that is free; who is done with a copy deactivates it.
#pragma once

#include "engine/core/event.h"
#include "engine/core/object.h"

#include <list>
#include <map>
#include <set>
#include <string>
#include <unordered_map>
#include <vector>

class RoleInfo;

enum class PoolType { Normal = 0, BuffIcon = 1, Buff = 2, Enemy = 3 };

class ResourcePool final : public Component {
public:
    // A template and its copies.
    struct TargetClass {
        Ref<Object> Obj;                    // the template, none until it is loaded
        Ref<Object> ObjParentTF;            // holds the copies and bears the template's full name
        std::vector<Ref<Object>> SpawnObjs; // one that was destroyed leaves its position
        size_t CurI = 0;                    // where the next search for a free copy begins
        float recordEnableTime = 0;         // seconds without a copy in use

        Object &GetSpawn(Vec3 pos, Quat rot, Object *parentTF, bool isRTF);
        // Destroys the copies.
        void clear();

    private:
        Object &GetHideTF();
        void SetAddObj();                   // one more copy, the last
        void FixMissObj(size_t SpawnObjsI); // a new copy at this position
    };

    static ResourcePool &Instance();

    // A copy that gets another parent keeps its local size, as what is drawn on a canvas must; else its size
    // in the world.
    bool IsRectTransform = false;
    FIELDS(IsRectTransform)

    // Reads the names of all templates on first use and makes an entry for each.
    void init();
    // Raised by each init(): the templates of the fight can be loaded ahead.
    static inline Event<> initialised;

    // An active copy at that place; none, with a line in the log, when there is no such template.
    Ref<Object> Spawn(const std::string &name, Vec3 pos, Quat rot, PoolType type = PoolType::Normal);
    // By the template itself. One that is not pooled is copied.
    Ref<Object> Spawn(const Ref<Object> &obj, Vec3 pos, Quat rot, PoolType type = PoolType::Normal);
    // Below another parent. The pool must have loaded the template.
    Ref<Object> Spawn(const Ref<Object> &obj, Vec3 pos, Quat rot, Object *parentTF);

    // Drops all copies and templates when a battle is left.
    void restPool();

    // Loading ahead, one template a frame, so that no first hit stalls the fight. Written by
    // the battle scene, which knows its actors.
    void RoleInit();
    Routine loadEnemy();
    Routine roleLoad();
    Routine SpawRoleEffet(Ref<RoleInfo> info);
    Routine StartPreSpawn(float delayTime); // spare: sets IsPreSpawn after that time
    bool IsPreSpawn = false;

    // The entry of a full name, none when the name is not pooled.
    TargetClass *find(const std::string &name);
    // Loads the entry's template when it has none yet.
    void load(TargetClass &target, PoolType type = PoolType::Normal);

    // One for each full name, in the order of the list; then icons, also while loadEnemy() goes through them.
    std::list<TargetClass> _Targets;
    std::map<std::string, Ref<Object>> Roles; // actor templates by role model

    void created() override;
    void frame() override;

private:
    void readNames();
    TargetClass &add(const std::string &name);
    Ref<Object> templateOf(const std::string &name, PoolType type) const;

    float Checktime = 10; // idle seconds after which an entry's copies go
    std::unordered_map<std::string, TargetClass *> nameArray;
    std::unordered_map<const Object *, TargetClass *> TargetDic; // by loaded template
    std::set<std::string> variants;                              // "..._low" and "..._lowst"
};
