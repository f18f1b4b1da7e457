#pragma once
#include "engine/core/component.h"
#include "ui/kit/fwd.h"

// The part <goodsHead>: what a small window deals with, and how much of it the player has.
class GoodsHead final : public Component {
public:
    Ref<ItemCell> picture;
    Ref<ModelStand> figure; // whom fragments or cloth are for
    Ref<Object> buyer;      // the player's own hero, beside all else
    Ref<Text> title, about, held;
    Ref<Object> inside;
    Ref<CellList> contents; // some of what a bag may hold
    bool isAlone = false;   // without whom it is for
    FIELDS(isAlone, picture, figure, buyer, title, about, held, inside, contents)

    void show(int id, int64_t count = 0);
};
