#include "data/save/profile.h"
#include "economy/vip/vip_tower_sys.h"
#include "framework/text/my_extend_script.h"
#include "inventory/heroes/role_data_manager.h"
#include "shell/hub/ui_game_manager.h"
#include "ui/heroes/hero_args.h"
#include "ui/heroes/hero_views.h"
#include "ui/kit/kit.h"
#include "windows/base_panel.h"

// The player chooses a portrait, of those that heroes, skins and events gave. After them stand, dark, those
// of heroes who have yet to join. Opened by the main menu.
class PlayerHeadManager final : public BasePanel<PlayerHeadManager>, public PlayerHeadArgs {
public:
    std::vector<std::string> activityHead; // by the numbers of their grants
    Ref<CellList> PlayerHeadUIList;
    Ref<Image> preview, PlayerHeadHighLight;
    FIELDS(activityHead, PlayerHeadUIList, preview, PlayerHeadHighLight)

    void _OnEnable() override;

    void ClickChoiceHead(int index);
    void BntChoice();
    void BenCancel() { HidePanelSelf(); }
    OPERATIONS(ClickChoiceHead, BntChoice, BenCancel)

private:
    std::vector<std::string> headIconList;
    int CurHeadIconIndex = -1;
};
WINDOW(PlayerHeadManager, PlayerHeadPanel_Window)

void PlayerHeadManager::_OnEnable()
{
    headIconList = RoleDataManager::Instance().getHeadIconList();
    for (size_t i = 0; i < activityHead.size(); ++i)
        if (Grants::HaveActivityHeadImage(int(i)))
            headIconList.push_back(activityHead[i]);
    for (std::string &name : headIconList)
        for (size_t mark; (mark = name.find("_1")) != std::string::npos;)
            name.erase(mark, 2);
    PlayerHeadHighLight->setSprite(UIGameManager::headBoxSprite(VipTowerSys::GetCurrentVipInfo().headBox));
    ClickChoiceHead(MyExtendScript::IndexOf(headIconList, PlayerDataManager::Instance().Player.icon));
    PlayerHeadUIList->reveal(0);
}

void PlayerHeadManager::ClickChoiceHead(int index)
{
    const int offered = int(headIconList.size());
    if (index >= offered)
        return toast("avatar_about");
    CurHeadIconIndex = index;
    preview->setSprite(index < 0 ? PlayerDataManager::Instance().Player.icon
                                 : headIconList.at(size_t(index)));
    std::vector<std::string> all = headIconList;
    for (const auto &hero : RoleDataManager::Instance().getShowRoleList())
        if (!hero->isOwn)
            all.push_back(hero->RoleIcon);
    PlayerHeadUIList->fill<ItemCell>(all, [&](ItemCell &cell, const std::string &name, int place) {
        cell.show({UIGameManager::GetSprite(name), "", place < offered ? 3 : 1});
        cell.setChosen(place == index);
        cell.icon->setColor(place < offered ? Color{} : HeroLook::absent);
    });
}

void PlayerHeadManager::BntChoice()
{
    if (CurHeadIconIndex < 0)
        return toast("avatar_none");
    PlayerDataManager::Instance().SaveHeadImage(headIconList[size_t(CurHeadIconIndex)]);
    chosen();
    HidePanelSelf();
}
