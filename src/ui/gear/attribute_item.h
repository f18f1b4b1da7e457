#pragma once
#include "engine/core/component.h"
#include "ui/kit/fwd.h"

// An attribute that can be drawn anew, of a piece or of a card.
class EquipmentAttributeItem final : public Component {
public:
    Ref<FactLine> fact;
    Ref<Object> selectBox, swapSign;
    Ref<Object> whiteLight; // covers it while it changes
    FIELDS(fact, selectBox, swapSign, whiteLight)

    void mark(bool isSelected, bool hasSign);
};
