#pragma once
#include "engine/core/component.h"
#include "ui/kit/fwd.h"

// An attribute of a piece or of a card, where these are drawn anew.
class EquipmentAttributeItem final : public Component {
public:
    enum Mark { None, Kept, Redrawn };

    Ref<StatLine> fact;
    Ref<Object> selectBox, kept, swapSign;
    Ref<Object> whiteLight; // covers it while it changes
    FIELDS(fact, selectBox, kept, swapSign, whiteLight)

    void mark(Mark mark, bool isSelected = false);
};
