// Many small parts drawn as one.
#pragma once
#include "engine/world/renderer.h"

// Looks like all its parts together, which are hidden themselves.
class CombinedRenderer final : public Renderer {
public:
    std::vector<Ref<Renderer>> parts;
    void show(Sight &sight, const Place &toEye) const override;
    FIELDS(parts)
};

// The parts of a figure, once.
class CombineMesh final : public Component {
public:
    Ref<Object> go;      // the bone that carries the others
    bool isSame = false; // all parts look like the first
    bool haveCombine = false;

    void shown() override;
    FIELDS(go, isSame)
};

// The parts of a scene.
class SceneCombine final : public Component {
public:
    Ref<Object> go;
    bool isSame = false, haveCombine = false;

    void shown() override;
    FIELDS(go, isSame)
};

// A mark on scenery that never moves. The picture draws it as it draws all else.
class StaticCombine final : public Component {};
