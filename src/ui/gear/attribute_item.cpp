#include "ui/gear/attribute_item.h"
#include "ui/kit/kit.h"

COMPONENT(EquipmentAttributeItem)

void EquipmentAttributeItem::mark(Mark mark, bool isSelected)
{
    selectBox->setActive(isSelected);
    kept->setActive(mark == Kept);
    swapSign->setActive(mark == Redrawn);
    whiteLight->setActive(false);
    get<Image>()->setAlpha(mark == Kept ? 0 : 1); // nothing to press
}
