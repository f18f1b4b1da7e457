/*
 * Fills the notice of TipsWindow with a piece of equipment: its quality picks one sprite, its ID
 * the icon. Opening the notice is left to others.
 */
#include "windows/new_equipment.h"
#include "data/tables/item_kinds.h"
#include "data/tables/rows/gear.h"
#include "engine/core/object.h"
#include "engine/ui/image.h"
#include "framework/notice/tips_window.h"
#include "windows/views.h"

void drawNewEquipment(const EquipmentData &piece)
{
    const TipsWindow &tips = TipsWindow::Instance();
    tips.EquWindow->find("EquQualityIcon")->get<Image>()->setSprite(SpriteOfQuality(piece.Quality));
    tips.equipIcon->setSprite(EnumOfItems::GetItemsType(piece.ID, ItemType::Icon));
}
