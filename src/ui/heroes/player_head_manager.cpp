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
    FIELDS(activityHead, PlayerHeadUIList, preview, PlayerHeadHighLight)

    void _OnEnable() override;

    void ClickChoiceHead(int index);
    void BntChoice();
    void BenCancel() { HidePanelSelf(); }
    OPERATIONS(ClickChoiceHead, BntChoice, BenCancel)

private:
    std::vector<std::string> headIconList;
    std::vector<Sprite> toCome; // those of heroes who have not joined yet
    int CurHeadIconIndex = -1;
};
WINDOW(PlayerHeadManager, PlayerHeadPanel_Window)

void PlayerHeadManager::_OnEnable()
{
    headIconList = HeroRoster::Instance().getHeadIconList();
    for (size_t i = 0; i < activityHead.size(); ++i)
        if (Grants::HaveActivityHeadImage(int(i)))
            headIconList.push_back(activityHead[i]);
    toCome.clear();
    for (const auto &hero : HeroRoster::Instance().getShowRoleList())
        if (!hero->isOwn)
            toCome.push_back(hero->RoleIcon);
    for (std::string &name : headIconList)
        for (size_t mark; (mark = name.find("_1")) != std::string::npos;)
            name.erase(mark, 2);
    PlayerHeadHighLight->setSprite(HubDisplays::headBoxSprite(VipTowerSys::GetCurrentVipInfo().headBox));
    ClickChoiceHead(MyExtendScript::IndexOf(headIconList, PlayerDataManager::Instance().Player.icon));
    PlayerHeadUIList->reveal(0);
}

void PlayerHeadManager::ClickChoiceHead(int index)
{
    const int owned = int(headIconList.size());
    if (index >= owned)
        return toast("avatar_about");
    CurHeadIconIndex = index;
    preview->setSprite(index < 0 ? PlayerDataManager::Instance().Player.icon
                                 : headIconList.at(size_t(index)));
    PlayerHeadUIList->fill<ItemCell>(headIconList.size() + toCome.size(), [&](ItemCell &cell, int place) {
        const bool isOwned = place < owned;
        cell.show(
            {isOwned ? HubDisplays::GetSprite(headIconList[size_t(place)]) : toCome[size_t(place - owned)],
             "", isOwned ? 3 : 1});
        cell.setChosen(place == index);
        cell.setGrey(!isOwned);
        cell.icon->setAlpha(isOwned ? 1 : 0.4f);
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
