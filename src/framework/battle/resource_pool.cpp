#include "framework/battle/resource_pool.h"

#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "engine/core/scene.h"
#include "engine/core/time.h"
#include "engine/text/delimited.h"
#include "framework/battle/game_manager.h"
#include "framework/battle/template_source.h"

#include <algorithm>

COMPONENT(ResourcePool)

namespace {
constexpr size_t KeepNum = 2; // an entry with fewer copies is never cleaned

Object &placed(Object &copy, Vec3 pos, Quat rot)
{
    copy.setPosition(pos);
    copy.setRotation(rot);
    copy.setActive(true);
    return copy;
}

// Where it stands is known before its hooks run: an enemy returns to the place where it appeared.
Object &freeCopy(const Object &pattern, Vec3 pos, Quat rot)
{
    Object &copy = placed(pattern.copyPattern(), pos, rot);
    copy.setParent(nullptr);
    return copy;
}

bool isInUse(const Ref<Object> &copy)
{
    return copy && copy->isShown();
}
} // namespace

// --- One template's copies

Object &ResourcePool::TargetClass::GetSpawn(Vec3 pos, Quat rot, Object *parentTF, bool isRTF)
{
    Object &copy = GetHideTF();
    copy.setActive(false); // it may only have been hidden with its parent
    Object *const parent = parentTF ? parentTF : ObjParentTF.get();
    if (copy.parent() != parent)
        copy.setParent(parent, !isRTF);
    recordEnableTime = 0;
    return placed(copy, pos, rot);
}

// Searches on from where the last search ended, once around. Copies that somebody destroyed
// are made anew in their position.
Object &ResourcePool::TargetClass::GetHideTF()
{
    for (size_t step = 0; step < SpawnObjs.size(); ++step) {
        const size_t position = (CurI + step) % SpawnObjs.size();
        const Ref<Object> &copy = SpawnObjs[position];
        if (isInUse(copy))
            continue;
        if (!copy)
            FixMissObj(position);
        CurI = position + 1;
        return *copy;
    }
    CurI = 0;
    SetAddObj();
    return *SpawnObjs.back();
}

void ResourcePool::TargetClass::SetAddObj()
{
    SpawnObjs.emplace_back();
    FixMissObj(SpawnObjs.size() - 1);
}

void ResourcePool::TargetClass::FixMissObj(size_t SpawnObjsI)
{
    Object &copy = Obj->copyPattern(); // its hooks run when it is handed out, not before
    copy.setName(Obj->name() + std::to_string(SpawnObjsI));
    copy.setActive(false);
    copy.setParent(ObjParentTF.get());
    SpawnObjs[SpawnObjsI] = &copy;
}

void ResourcePool::TargetClass::clear()
{
    for (const Ref<Object> &copy : SpawnObjs)
        if (copy)
            copy->destroyNow();
    SpawnObjs.clear();
    CurI = 0;
    recordEnableTime = 0;
}

// --- The pool

ResourcePool &ResourcePool::Instance()
{
    static Ref<ResourcePool> instance;
    if (!instance)
        instance = Scene::find<ResourcePool>();
    if (!instance)
        instance = Object::make("ResourcePool").add<ResourcePool>();
    return *instance;
}

void ResourcePool::created()
{
    object().keepAcrossScenes();
    Checktime = GameManager::Instance().Quilty == GameQuilty::High ? 20 : 10;
}

void ResourcePool::init()
{
    if (_Targets.empty())
        readNames();
    initialised();
}

// An entry that ends with a slash stands for all templates of that folder.
static std::vector<std::string> listedNames()
{
    std::string list = Resources::text("Prefab/PrefabName").value_or("");
    std::erase(list, '\n');
    std::vector<std::string> names;
    for (const std::string &entry : split(list, ",")) {
        if (!entry.ends_with('/'))
            names.push_back(entry);
        else
            for (const std::string &name : Resources::in(entry))
                if (Resources::has(entry + name + ".xml"))
                    names.push_back(name);
    }
    return names;
}

// Full names and those of their lighter variants, "..._low" and "..._lowst", in one list.
void ResourcePool::readNames()
{
    for (const std::string &name : listedNames()) {
        if (name.find("_low") != std::string::npos)
            variants.insert(name);
        else if (!name.empty() && !find(name))
            add(name);
    }
}

ResourcePool::TargetClass &ResourcePool::add(const std::string &name)
{
    TargetClass &target = _Targets.emplace_back();
    target.ObjParentTF = Object::make(name, &object());
    return *(nameArray[name] = &target);
}

ResourcePool::TargetClass *ResourcePool::find(const std::string &name)
{
    const auto found = nameArray.find(name);
    return found == nameArray.end() ? nullptr : found->second;
}

Ref<Object> ResourcePool::templateOf(const std::string &name, PoolType type) const
{
    switch (type) {
    case PoolType::BuffIcon:
        return TemplateSource::BuffIcon.load("bufficon");
    case PoolType::Buff:
        return TemplateSource::Buff.load(name);
    case PoolType::Enemy:
        return TemplateSource::Enemy.load(name);
    case PoolType::Normal:
        break;
    }
    const GameQuilty quality = GameManager::Instance().Quilty;
    if (quality == GameQuilty::Low && variants.contains(name + "_lowst"))
        return TemplateSource::Lowst.load(name + "_lowst");
    if (quality == GameQuilty::Middle && variants.contains(name + "_low"))
        return TemplateSource::Low.load(name + "_low");
    return TemplateSource::Full.load(name);
}

void ResourcePool::load(TargetClass &target, PoolType type)
{
    if (target.Obj)
        return;
    target.Obj = templateOf(target.ObjParentTF->name(), type);
    if (target.Obj)
        TargetDic[target.Obj.get()] = &target;
}

Ref<Object> ResourcePool::Spawn(const std::string &name, Vec3 pos, Quat rot, PoolType type)
{
    TargetClass *target = find(name);
    if (!target && type == PoolType::BuffIcon) // all share one template, which no list has to name
        target = &add(name);
    if (target) {
        load(*target, type);
        if (target->Obj)
            return target->GetSpawn(pos, rot, nullptr, IsRectTransform);
    } else if (const Ref<Object> obj = templateOf(name, type)) {
        if (type == PoolType::Buff)
            Log::info(name);
        return freeCopy(*obj, pos, rot);
    }
    return nullptr;
}

Ref<Object> ResourcePool::Spawn(const Ref<Object> &obj, Vec3 pos, Quat rot, PoolType type)
{
    const auto loaded = TargetDic.find(obj.get());
    TargetClass *target = loaded != TargetDic.end() ? loaded->second : find(obj->name());
    if (!target)
        return freeCopy(*obj, pos, rot);
    load(*target, type);
    if (!target->Obj)
        target->Obj = obj; // what the caller holds serves as well
    return target->GetSpawn(pos, rot, nullptr, IsRectTransform);
}

Ref<Object> ResourcePool::Spawn(const Ref<Object> &obj, Vec3 pos, Quat rot, Object *parentTF)
{
    return TargetDic.at(obj.get())->GetSpawn(pos, rot, parentTF, IsRectTransform);
}

void ResourcePool::restPool()
{
    for (TargetClass &target : _Targets) {
        target.clear();
        target.Obj = nullptr;
    }
    Roles.clear();
    TargetDic.clear();
}

// Copies that nobody has used for a while go. A template with a single copy keeps it.
void ResourcePool::frame()
{
    if (GameManager::Instance().gamestate != GameState::GameRun)
        return;
    for (TargetClass &target : _Targets) {
        if (target.SpawnObjs.size() < KeepNum)
            continue;
        if (std::any_of(target.SpawnObjs.begin(), target.SpawnObjs.end(), isInUse))
            target.recordEnableTime = 0;
        else if ((target.recordEnableTime += Time::delta) > Checktime)
            target.clear();
    }
}
