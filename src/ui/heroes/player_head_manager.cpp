#include "data/save/profile.h"
#include "economy/vip/vip_tower_sys.h"
#include "framework/text/my_extend_script.h"
#include "inventory/grants/grants.h"
#include "inventory/heroes/roster.h"
#include "shell/hub/displays.h"
#include "ui/heroes/hero_args.h"
#include "ui/kit/kit.h"
#include "windows/base_panel.h"

// The player chooses a portrait, of those that heroes, skins and events gave. Opened by the main menu.
class PlayerHeadManager final : public BasePanel<PlayerHeadManager>, public PlayerHeadArgs {
public:
    std::vector<std::string> activityHead; // by the numbers of their grants
    Ref<CellList> PlayerHeadUIList;
    Ref<Image> preview, PlayerHeadHighLight;
    Ref<Object> Choose;
    FIELDS(activityHead, PlayerHeadUIList, preview, PlayerHeadHighLight, Choose)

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
    headIconList = HeroRoster::Instance().getHeadIconList();
    for (size_t i = 0; i < activityHead.size(); ++i)
        if (Grants::HaveActivityHeadImage(int(i)))
            headIconList.push_back(activityHead[i]);
    for (std::string &name : headIconList)
        for (size_t mark; (mark = name.find("_1")) != std::string::npos;)
            name.erase(mark, 2);
    PlayerHeadHighLight->setSprite(HubDisplays::headBoxSprite(VipTowerSys::GetCurrentVipInfo().headBox));
    ClickChoiceHead(MyExtendScript::IndexOf(headIconList, PlayerDataManager::Instance().Player.icon));
    PlayerHeadUIList->reveal(0);
}

void PlayerHeadManager::ClickChoiceHead(int index)
{
    CurHeadIconIndex = index;
    preview->setSprite(index < 0 ? PlayerDataManager::Instance().Player.icon
                                 : headIconList.at(size_t(index)));
    PlayerHeadUIList->fill<ItemCell>(headIconList, [&](ItemCell &cell, const std::string &name, int place) {
        cell.show({HubDisplays::GetSprite(name), "", 3});
        cell.setChosen(place == index);
    });
    setReady(*Choose, index >= 0);
}

void PlayerHeadManager::BntChoice()
{
    if (CurHeadIconIndex < 0)
        return toast("avatar_none");
    PlayerDataManager::Instance().SaveHeadImage(headIconList[size_t(CurHeadIconIndex)]);
    chosen();
    HidePanelSelf();
}
