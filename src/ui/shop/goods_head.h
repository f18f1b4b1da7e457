#pragma once
#include "engine/core/component.h"
#include "ui/kit/fwd.h"

// The goods that a small window deals with: large, with their name and what they are good for.
class GoodsHead final : public Component {
public:
    Ref<ItemCell> picture;
    Ref<Text> title, about, held;
    FIELDS(picture, title, about, held)

    void show(int id, int64_t count = 0);
};
