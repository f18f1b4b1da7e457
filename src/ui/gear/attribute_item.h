#pragma once
#include "engine/core/component.h"
#include "ui/kit/fwd.h"
#include <string>

struct EquipmentData;
struct EquipmentResetAttribute;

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

std::string strengthText(const EquipmentResetAttribute &attribute); // "+50", in the colour of its strength
// What a piece of the highest quality has beside its main attributes: a line for each.
void showGainedAttributes(CellList &lines, const EquipmentData &piece);
