#include "data/tables/item_kinds.h"
#include "data/tables/rows/gear.h"
#include "engine/core/object.h"
#include "engine/ui/image.h"
#include "framework/notice/tips_window.h"
#include "windows/views.h"

void TipsWindow::OpenEquWindow(bool IsOpen, const std::shared_ptr<EquipmentData> &NewEqu)
{
    EquWindow->setActive(IsOpen);
    if (!IsOpen || !NewEqu)
        return;
    newEqu = NewEqu;
    const Ref<Object> frame = EquWindow->find("EquQualityIcon");
    frame->get<Image>()->setSprite(SpriteOfQuality(NewEqu->Quality));
    equipIcon->setSprite(EnumOfItems::GetItemsType(NewEqu->ID, ItemType::Icon));
}
