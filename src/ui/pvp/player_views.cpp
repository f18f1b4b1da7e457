#include "ui/pvp/player_views.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "economy/vip/vip_tower_sys.h"
#include "features/pvp/arena_week.h"
#include "features/pvp/multi_pvp_manager.h"
#include "framework/notice/tips_window.h"
#include "inventory/goods_look.h"
#include "inventory/heroes/rows.h"
#include "sdk/overseas/tvxsdk.h"
#include "shell/hub/displays.h"
#include "ui/kit/kit.h"
#include "windows/ui_manager_base.h"

COMPONENT(PlayerHead)
COMPONENT(PVPPlayerInfo)
COMPONENT(RankInfo)
COMPONENT(PVPFightPlayerClass)
COMPONENT(PVPReadyFightClass)
COMPONENT(MultiPvpHero)
COMPONENT(PrizeRow)
COMPONENT(SettlementClock)

void pvp::OpenWattingWindow(bool isWaiting)
{
    UIManagerBase::Instances->HidePanel(PanelName::Waitting_Window);
    if (isWaiting) // the player's patience begins anew with each request
        UIManagerBase::Instances->OpenPanel(PanelName::Waitting_Window);
}

void pvp::showAdvert(int position)
{
    TVXSDK::ShowAdAndVideo(position, [](auto...) {});
}

void pvp::showFailure(const std::string &words, std::function<void()> then)
{
    TipsWindow::Instance().CreatPopWindow(words, then, then);
}

std::string pvp::levelText(int level)
{
    return text("kit_level", level);
}

static Role_Info heroAt(const UserData &user, size_t place)
{
    const PvpData &team = user.pvpData;
    return {team.roleIds[place], team.roleLvs[place], team.roleStars[place]};
}

// --- Players

// What others call their portrait may be anything.
static Sprite portraitOf(const std::string &icon)
{
    const auto bearsIt = [&](const auto &row) { return row.second->RoleIcon == icon; };
    const bool isKnown = icon == PlayerDataManager::Instance().Player.icon ||
                         std::any_of(DataManager::Roles.begin(), DataManager::Roles.end(), bearsIt);
    return HubDisplays::GetSprite(isKnown && !icon.empty() ? icon : std::string("name_corvex"));
}

void PlayerHead::show(const std::string &icon, int vip)
{
    HeadImage->setSprite(portraitOf(icon));
    headBox->setSprite(HubDisplays::headBoxSprite(VipTowerSys::GetVipInfo(vip).headBox));
    vipLevel->set(toText(vip));
}

void PVPPlayerInfo::show(const UserData &user, int rank, const std::string &detail, const std::string &score)
{
    const int vip = user.baseData.vipLevel;
    head->show(user.baseData.icon, vip);
    vipLineBg->setSprite(HubDisplays::RankLineBg(VipTowerSys::GetVipInfo(vip).headBox));
    RankImage->setSprite(HubDisplays::RankBox(rank >= 1 && rank <= 3 ? rank - 1 : 3));
    Rank->set(rank > 0 ? toText(rank) : "-");
    Name->set(user.name());
    Detail->set(detail);
    Score->set(score);
    RankSign->hide();
    showHeroes({});
}

void PVPPlayerInfo::showGrade(int grade)
{
    RankSign->show();
    RankSign->setSprite(HubDisplays::RankSign(grade));
}

void PVPPlayerInfo::showTeam(const UserData &user)
{
    showHeroes({heroAt(user, 0), heroAt(user, 1), heroAt(user, 2)});
}

void PVPPlayerInfo::showHeroes(const std::vector<Role_Info> &shown)
{
    heroes->setVisible(!shown.empty());
    heroes->fill<ItemCell>(shown, [](ItemCell &cell, const Role_Info &hero) {
        if (const auto row = HeroRows::FindRoleNotClone(hero.roleId))
            cell.show({HubDisplays::GetSprite(row->RoleIcon), row->LRoleName(),
                       GoodsLook::of(row->RoleID).quality, hero.roleQuality, "",
                       pvp::levelText(hero.roleLevel)});
        else
            cell.showEmpty("question");
    });
}

void RankInfo::show(const UserData &user)
{
    RankSign->setSprite(HubDisplays::RankSign(user.level));
    RankDescrib->set(HubDisplays::RankDescrib(user.level));
    Rank->set(user.rank > 0 ? text("pvp_72", user.rank) : text("pvp_71"));
    Score->set(toText(pvp::points(user.score)));
    WinRate->set(toText(user.wins) + text("gao_31") + toText(user.total - user.wins) + text("gao_32"));
    WinningStreak->set(user.still_win);
}

// --- Teams

void PVPFightPlayerClass::show(const Role_Info &hero)
{
    const auto row = HeroRows::FindRoleNotClone(hero.roleId);
    ModelParent->show(row ? HubDisplays::GetRoleModel(row->RoleModel) : nullptr);
    Tag->setVisible(row != nullptr);
    if (row)
        Tag->setSprite(HubDisplays::Tags[row->AttackType]);
    RoleName->set(row ? row->LRoleName() : "");
    Level->set(row ? pvp::levelText(hero.roleLevel) : "");
    Star->show(row ? hero.roleQuality : 0);
    object().find("Plate")->setActive(row != nullptr);
}

void PVPReadyFightClass::show(const UserData &user)
{
    head->show(user.baseData.icon, user.baseData.vipLevel);
    Name->set(user.name());
    userLevel->set(pvp::levelText(user.baseData.Level));
    Power->set(user.pvpData.power);
    FightPlayer->fill<PVPFightPlayerClass>(pvp::teamSize, [&](PVPFightPlayerClass &place, int index) {
        place.show(heroAt(user, size_t(index)));
    });
}

void MultiPvpHero::show(const HeroData &hero, const MultiHeroData &state)
{
    head->show(hero);
    head->setGrey(state.HP <= 0 || state.wearCount <= 0);
    const bool isFresh = state.wearCount >= MultiPVPManager::usesOfHero;
    head->setTag(isFresh ? "" : text("pvp_uses", state.wearCount));
    Hp->showPart(MultiPVPManager::healthPart(state));
}

void PrizeRow::showTier(int tier, const std::vector<GoodsInfo> &goods, int own)
{
    static constexpr const char *signs[] = {"crown", "trophy", "medal", "swords"};
    Sign->show({signs[tier], "", 5 - tier});
    const std::string place = text("pvp_tier_" + toText(tier));
    show(tier == own ? text("pvp_tier_own", place) : place, goods, tier == own ? Current : Ahead);
    Aim->setActive(tier == own - 1);
}

void PrizeRow::show(const std::string &words, const std::vector<GoodsInfo> &goods, State state)
{
    For->set(words);
    Goods->showGoods(goods);
    Won->setActive(state == Reached);
    Lit->setActive(state == Current);
}

void SettlementClock::frame()
{
    get<Text>()->set(ArenaWeek::timeLeftText(lastHour));
}
