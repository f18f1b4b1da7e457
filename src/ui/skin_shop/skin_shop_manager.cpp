/*
 * Runs the window of the skin shop, which opens on its first tab and changes page with selectBox,
 * and fills the preview of a skin that its pages share.
 */
#include "ui/skin_shop/skin_shop_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "inventory/support_offer.h"
#include "shell/hub/displays.h"
#include "ui/kit/kit.h"

WINDOW(SkinShopManager, SkinShopPanel)
COMPONENT(SkinPreview)

void SkinShopManager::_Awake()
{
    MPlayerPrefs::SetInt("snst", 1); // the main menu no longer calls it new
}

void SkinShopManager::_OnDisable()
{
    SupportOffer::endVisit();
}

void SkinShopManager::BtnOfSelectGift(int giftId)
{
    selectBox->choose(giftId);
}

void SkinPreview::show(int skin)
{
    // An unknown id clears the stand and both names, so the skin shown before does not linger.
    const auto row = DataManager::Roles.find(skin);
    stand->show(row ? HubDisplays::GetRoleModel(row->RoleModel) : nullptr);
    heroName->set(row ? row->LRoleName() : "");
    skinName->set(row ? row->LBackIcon() : "");
}
