// What a scene can do when somebody steps on a place.
#pragma once
#include "engine/world/collider.h"

// Arms the current area when a hero comes, once.
class AreaTrg final : public Component, public TriggerListener {
public:
    int area = 0;

    void triggerEntered(Collider &other) override;
    FIELDS(area)
};

// Shows the first child of whoever stands inside and has the tag.
class CheckCollider final : public Component, public TriggerListener {
public:
    std::string Tag = "Player";

    void triggerEntered(Collider &other) override { mark(other.object(), true); }
    void triggerLeft(Collider &other) override { mark(other.object(), false); }
    FIELDS(Tag)

private:
    void mark(const Object &visitor, bool shown) const;
};

class SceneColliderCheck final : public Component {};
class SceneXml final : public Component {};
