#include "data/clock/periods.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/maps.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/tween/tween.h"
#include "engine/ui/canvas.h"
#include "features/modes/tower/tower.h"
#include "framework/text/compent_language_set.h"
#include "inventory/heroes/roster.h"
#include "inventory/window_pages.h"
#include "sdk/overseas/tvxsdk.h"
#include "shell/hub/foe_face.h"
#include "ui/kit/kit.h"
#include "ui/modes/mode_fight.h"
#include "ui/stages/hero_picker.h"
#include "windows/base_panel.h"
#include "windows/lasting.h"
#include "windows/page_jumps.h"

using Tower = FCTDataManager;

// The heroes who bring a zecter from this floor today: grey when the player lacks them.
static void showSpecialHeroes(CellList &cells, const FCTData &floor)
{
    cells.fill<ItemCell>(floor.SpecialRoles, [](ItemCell &cell, int id) {
        const auto hero = HeroRoster::Instance().FindRoleInRolelist(id);
        if (!hero)
            return cell.showEmpty();
        cell.show({hero->RoleIcon, hero->LRoleName(), 5});
        cell.setGrey(!hero->isOwn);
        cell.setChosen(Tower::RoleChosen.has(*hero));
    });
}

// Without the tower's own name, which the window's head tells.
static std::string roomOf(const FCTData &floor)
{
    const std::string name = floor.map->LMapName();
    for (const std::string_view colon : {": ", "："})
        if (const size_t place = name.find(colon); place != std::string::npos)
            return name.substr(place + colon.size());
    return name;
}

// A floor of the tower: the window of its keeper, which is lit once it is open, and a sign beside it.
class FloorCard final : public Component {
public:
    Ref<Object> FrontdPic, reverse;
    Ref<ItemCell> keeper;
    Ref<Text> number, MoneyCount;
    FIELDS(FrontdPic, reverse, keeper, number, MoneyCount)

    void show(int index, bool isChosen)
    {
        const FCTData floor = Tower::CreateFCTData(index);
        keeper->show({foeFace(*floor.Boss), floor.Boss->LRoleName(), floor.isOpen ? 5 : 1});
        FrontdPic->get<Image>()->setSprite(isChosen ? "accent" : floor.isOpen ? "plate" : "quiet");
        keeper->setLocked(!floor.isOpen);
        keeper->setTicked(floor.winsLeft() == 0);
        keeper->setChosen(isChosen);
        get<Canvas>()->setSortingOrder(isChosen ? 20 : 10); // it grows over its neighbours
        number->set(text("modes_floor", index + 1));
        MoneyCount->set(floor.AwardHonorCoin);
    }

    // The chosen card turns once around and grows; one that was chosen before shrinks again.
    void turn()
    {
        Tween::kill(*FrontdPic);
        Tween::scaleTo(*FrontdPic, grown, MoveSpeed);
        Tween::run(*FrontdPic, 2 * MoveSpeed, [this](float part) {
            FrontdPic->setLocalRotation(Quat::euler({0, 360 * part, 0}));
            reverse->setActive(part > 0.25f && part < 0.75f);
        });
    }
    void standOut() { FrontdPic->setLocalScale(grown); }
    void rest()
    {
        Tween::kill(*FrontdPic);
        FrontdPic->setLocalRotation({});
        reverse->setActive(false);
        Tween::scaleTo(*FrontdPic, {1, 1, 1}, MoveSpeed);
    }

private:
    static constexpr float MoveSpeed = 1; // seconds for half a turn, and to grow
    static constexpr Vec3 grown{1.1f, 1.1f, 1};
};
COMPONENT(FloorCard)

// The map of the tower. A tap turns a floor's card and shows its keeper, a second one enters it.
class WPyrelleTowerManager final : public BasePanel<WPyrelleTowerManager> {
public:
    Ref<CellList> CustomsPanel, special;
    Ref<ModelStand> keeperModel;
    Ref<Text> floorName, winsLeft;
    FIELDS(CustomsPanel, special, keeperModel, floorName, winsLeft)

    void _OnEnable() override
    {
        whileShown(TimeDataManager::newDay, [this] { refresh(); });
        whileShown(VipTowerSys::OnVipUpgradeEvent, [this] { refresh(); });
        Init();
        HubServices::IsOpenActivityWindow(4);
        TVXSDK::ShowAdAndVideo(12, [](auto...) {});
    }

    void OnPointDown(int row)
    {
        const int floor = rowOf(row);
        if (!Tower::CreateFCTData(floor).isOpen)
            return toast("kqe_357");
        if (CurIndex == floor || TutorialState::TutorialPlaying) {
            CurIndex = floor;
            return ChooseTower();
        }
        choose(floor);
    }

    void ChooseTower()
    {
        Tower::CurrentTower = shownFloor();
        ShowPanel(PanelName::WChangePanel);
    }

    void OpenAllTower()
    {
        if (!HubState::AllowTestButton)
            return;
        Tower::openAll();
        Init();
    }
    OPERATIONS(OnPointDown, ChooseTower, OpenAllTower)

private:
    void Init()
    {
        refresh();
        if (const int offered = Tower::GetMaxCheckpoint(); offered >= 0 && offered != CurIndex)
            choose(offered);
        else if (CurIndex >= 0)
            card(CurIndex).standOut();
    }

    void choose(int floor)
    {
        const int before = std::exchange(CurIndex, floor);
        refresh();
        if (before >= 0)
            card(before).rest();
        card(floor).turn();
    }

    static int rowOf(int floor) { return Tower::TotalLevels - 1 - floor; } // the first floor is the lowest
    FloorCard &card(int floor) const { return CustomsPanel->cell<FloorCard>(rowOf(floor)); }

    int shownFloor() const { return std::max(0, CurIndex); }

    void refresh()
    {
        const FCTData floor = Tower::CreateFCTData(shownFloor());
        CustomsPanel->fill<FloorCard>(Tower::TotalLevels, [&](FloorCard &card, int row) {
            card.show(rowOf(row), rowOf(row) == CurIndex);
        });
        keeperModel->show(HubDisplays::GetRoleModel(floor.Boss->RoleModel));
        floorName->set(roomOf(floor));
        showSpecialHeroes(*special, floor);
        winsLeft->set(text("modes_tower_left", Tower::GetUnPassedLevel()));
    }

    int &CurIndex = lasting<int>("WPyrelleTower.CurIndex", -1);
};
WINDOW(WPyrelleTowerManager, WPyrelleTowerPanel)

// Picks the team for the current floor, from those who have not won yet today.
class WChangeManger final : public BasePanel<WChangeManger> {
public:
    Ref<HeroPicker> picker;
    Ref<ModelStand> BossModel;
    Ref<Image> bossNature;
    Ref<Text> floorName, bossName, bossLevel, Info;
    Ref<CompentLanguageSet> btnText;
    Ref<CellList> awards, SpecialAward;
    Ref<Countdown> ShowCutDownTime;
    FIELDS(picker, BossModel, bossNature, floorName, bossName, bossLevel, Info, btnText, awards, SpecialAward,
           ShowCutDownTime)

    void _OnEnable() override;
    void RefreshInterface();
    void StartGame();
    void GoToGloryMall()
    {
        ShopPage::GetInShopIndex = ShopPage::Honour;
        ShowPanel(PanelName::WShopPanel);
    }
    OPERATIONS(RefreshInterface, StartGame, GoToGloryMall)

private:
    void SetBossModel(const FCTData &floor);
    void showHeros();
    void UpdateBtnText(bool isOver);

    static int vipOfMoreTries() // 0: there is none
    {
        const int vip = VipTowerSys::VipLevel();
        return vip < 3 ? 3 : vip < 6 ? 6 : 0;
    }
};
WINDOW(WChangeManger, WChangePanel)

void WChangeManger::_OnEnable()
{
    picker->judge = [](const HeroData &hero) {
        return HeroPicker::Verdict{Tower::isInSpecialList(hero, Tower::CurrentTower) ? text("modes_special")
                                                                                     : ""};
    };
    whileShown(VipTowerSys::OnVipUpgradeEvent, [this] { RefreshInterface(); });
    whileShown(picker->changed, [this](const ModeTeam::Team &team) {
        Tower::RoleChosen.set(team);
        RefreshInterface();
    });
    RefreshInterface();
}

void WChangeManger::RefreshInterface()
{
    const FCTData floor = Tower::CreateFCTData(Tower::CurrentTower);
    floorName->set(text("modes_floor", Tower::CurrentTower + 1) + " · " + roomOf(floor));
    SetBossModel(floor);
    std::vector<GoodsInfo> prizes = floor.goods();
    prizes.emplace(prizes.begin(), Currencies::Gold, floor.AwardGold);
    awards->showGoods(prizes);
    showHeros();
    showSpecialHeroes(*SpecialAward, floor);
    ShowCutDownTime->runUntil(periods::nextDay());
    UpdateBtnText(floor.winsLeft() < 1);
}

void WChangeManger::SetBossModel(const FCTData &floor)
{
    BossModel->show(HubDisplays::GetRoleModel(floor.Boss->RoleModel));
    bossNature->setSprite(HubDisplays::Tags[floor.Boss->AttackType]);
    bossName->set(floor.Boss->LRoleName());
    bossLevel->set(text("kit_level", floor.Boss->Level));
}

void WChangeManger::showHeros()
{
    const auto RoleCanBeChosen = Tower::getRoleCanBeUsed();
    Tower::RoleChosen.keepOnly(RoleCanBeChosen);
    picker->show(Tower::RoleChosen.heroes(), RoleCanBeChosen);
    Info->set(text("pyt_53") + toText(RoleCanBeChosen.size()) + " / " +
              toText(HeroRoster::Instance().roleList.size()));
}

void WChangeManger::UpdateBtnText(bool isOver)
{
    const int vip = vipOfMoreTries();
    btnText->show(!isOver ? "pyt_50" : vip == 3 ? "pyt_52" : vip == 6 ? "pyt_51" : "pyt_50");
    if (isOver && vip == 0)
        setReady(*picker->sure, false);
}

void WChangeManger::StartGame()
{
    if (!TimeDataManager::isServerTime)
        return toast("pyt_94");
    const FCTData floor = Tower::CreateFCTData(Tower::CurrentTower);
    if (floor.winsLeft() == 0) {
        if (!vipOfMoreTries())
            return toast("pyt_27");
        VipPrivilegePage::OnShow(vipOfMoreTries());
        return ShowPanel(PanelName::VipPrivilegeShow_Window);
    }
    if (Tower::RoleChosen.size() == 0)
        return toast("pyt_23");
    Tower::setOut();
    SendPageJumpManager::SendPageJump("火花塔挑战场景");
    enterModeFight(RewardMode::Tower, floor.map->MapID, Tower::RoleChosen.heroes());
}
