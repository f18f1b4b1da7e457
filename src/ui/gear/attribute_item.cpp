#include "ui/gear/attribute_item.h"
#include "ui/kit/kit.h"

COMPONENT(EquipmentAttributeItem)

void EquipmentAttributeItem::mark(bool isSelected, bool hasSign)
{
    selectBox->setActive(isSelected);
    swapSign->setActive(hasSign);
    whiteLight->setActive(false);
}
