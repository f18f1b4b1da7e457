#pragma once
#include "engine/core/ref.h"

class Scene3DManager;

// Another common hero comes to stand on the town's altar, or a skin.
void showAnotherHero(const Ref<Scene3DManager> &town);
