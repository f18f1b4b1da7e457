/*
 * Makes the object on which SingleMono::Instance() then finds or adds the manager, and keeps it
 * across scenes.
 */
#include "framework/core/single_mono.h"
#include "engine/core/resources.h"

COMPONENT(DontDestroy)

Object &makeManager(std::string_view type)
{
    const std::string name(type), path = "managers/" + name;
    Object &made = Resources::has(path) ? *Resources::make(path) : Object::make(name);
    made.setName("(singleton) " + name);
    made.keepAcrossScenes();
    return made;
}
