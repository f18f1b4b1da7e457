#include "data/clock/periods.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/rows/challenges.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/maps.h"
#include "engine/ui/gold_button.h"
#include "features/modes/world_boss/world_boss.h"
#include "inventory/heroes/rows.h"
#include "inventory/heroes/skill_data_manager.h"
#include "inventory/inventory_events.h"
#include "sdk/overseas/tvxsdk.h"
#include "shell/hub/foe_face.h"
#include "shell/main_menu/menu_gates.h"
#include "ui/kit/kit.h"
#include "ui/modes/mode_fight.h"
#include "ui/stages/entry_views.h"
#include "ui/stages/hero_picker.h"
#include "windows/base_panel.h"
#include "windows/page_jumps.h"
#include "windows/ui_manager_base.h"

// A picture with a name and a few words: a boss's skill, or a hero with the skill that it lends.
class SkillLine final : public Component {
public:
    Ref<ItemCell> face;
    Ref<Text> title, effect;
    FIELDS(face, title, effect)

    void tell(const SkillData *skill)
    {
        title->set(skill ? skill->LName() : "");
        effect->set(skill ? skill->LDescribe() : "");
    }
};
COMPONENT(SkillLine)

// An invitation to the world boss.
class WorldBossChallenge_Window final : public BasePanel<WorldBossChallenge_Window> {
public:
    Ref<ModelStand> beast;
    FIELDS(beast)

    void _OnEnable() override
    {
        beast->show(HubDisplays::GetRoleModel(WorldBoss::bossOf(periods::weekdayFromMonday()).Model));
    }

    void BtnOfViewRole()
    {
        HidePanelSelf();
        ShowPanel(PanelName::HerosMapPanel);
    }
    void BtnOfToFight()
    {
        HidePanelSelf();
        MenuGates::jump(PanelName::BossSelectPanel);
    }
    void ButtonOfExit() { HidePanelSelf(); }
    OPERATIONS(BtnOfViewRole, BtnOfToFight, ButtonOfExit)
};
WINDOW(WorldBossChallenge_Window, WorldBossChallenge_Window)

// The bosses of the week, and on its second page today's at the chosen difficulty.
class WorldBossRedyPanel final : public BasePanel<WorldBossRedyPanel>, public WorldBoss {
public:
    Ref<ModelStand> modelParent;
    Ref<Pages> pages;
    Ref<CellList> hoard, selectImage, currentBuff, firstPassIcon, secondPassIcon;
    Ref<Text> bossName, describeText, difficultText, previousDifficulty, nextDifficulty, remainNumTxt;
    Ref<Stars> difficultImage;
    Ref<Object> toLeftButton, toRightButton, Start;
    Ref<TaskClaim> award;
    Ref<Countdown> remainTime;
    FIELDS(modelParent, pages, hoard, selectImage, currentBuff, firstPassIcon, secondPassIcon, bossName,
           describeText, difficultText, previousDifficulty, nextDifficulty, remainNumTxt, difficultImage,
           toLeftButton, toRightButton, Start, award, remainTime)

    void _OnEnable() override
    {
        whileShown(TimeDataManager::newDay, [this] { refresh(); }); // the boss stays until the next visit
        showDay(periods::weekdayFromMonday());
        TVXSDK::ShowAdAndVideo(10, [](auto...) {});
    }

    void BtnOfSelectBoss(int i);
    void BtnOfToReady() { pages->show(1); }
    void BntOfSelectDifficult(int to);
    void BtnOfGetFirstAward();
    void BtnOfToFight();
    OPERATIONS(BtnOfSelectBoss, BtnOfToReady, BntOfSelectDifficult, BtnOfGetFirstAward, BtnOfToFight)

private:
    void showDay(int weekday);
    void refresh();
    void showSkills(const HeroData &boss);
    void showDrops(const MapData &level);
};
WINDOW(WorldBossRedyPanel, WorldBossReadyPanel)

void WorldBossRedyPanel::showDay(int weekday)
{
    chooseDay(weekday);
    pages->show(0);
    refresh();
}

void WorldBossRedyPanel::refresh()
{
    static constexpr const char *difficultyNames[difficulties] = {"pyt_35", "pyt_36", "pyt_37"};
    const BossInfo &row = bossInfo();
    const HeroData &currentHero = *HeroRows::FindRoleNotClone(row.RoleId);
    modelParent->show(HubDisplays::GetRoleModel(row.Model));
    bossName->set(currentHero.LRoleName());
    describeText->set(currentHero.LDescribe());
    remainNumTxt->set(text("pyt_30") + toText(remainNum()) + "/" + toText(triesADay));
    remainTime->runUntil(periods::nextDay());
    setReady(*Start, remainNum() > 0);
    setMeans(*Start, GoldButton::Best); // the prize beside it isn't what one comes for
    selectImage->fill<ItemCell>(weekdays, [](ItemCell &cell, int day) {
        const HeroData &boss = *HeroRows::FindRoleNotClone(bossOf(day).RoleId);
        cell.show({foeFace(boss), boss.LRoleName(), day == todayIndex ? 6 : 1});
        cell.setTag(text("modes_weekday" + toText(day)));
        cell.setChosen(day == todayIndex);
        cell.setGrey(day < todayIndex); // those to come keep their colours
    });

    difficultText->set(text(difficultyNames[currentPos]));
    difficultImage->show(currentPos + 1, difficulties);
    toLeftButton->setActive(currentPos > 0);
    toRightButton->setActive(currentPos < difficulties - 1);
    previousDifficulty->set(text(difficultyNames[std::max(currentPos - 1, 0)]));
    nextDifficulty->set(text(difficultyNames[std::min(currentPos + 1, difficulties - 1)]));
    showSkills(currentHero);
    firstPassIcon->showGoods(row.Drops, row.DropNum);
    award->show(gotFirstAward() ? ClaimState::Claimed : ClaimState::Ready);
    setReady(*award->Collect, doFirstPass());
    setMeans(*award->Collect, doFirstPass() ? GoldButton::Enough : GoldButton::Short);
    showDrops(*MapDataManager::getMapData(row.MapId));
}

void WorldBossRedyPanel::showSkills(const HeroData &boss)
{
    std::vector<int> passives = boss.Passive;
    std::erase_if(passives, [](int id) { return !SkillDataManager::GetSkillBaseInfo(id); });
    currentBuff->fill<SkillLine>(passives, [](SkillLine &line, int id) {
        const auto skill = SkillDataManager::GetSkillBaseInfo(id);
        line.face->show({skill->Icon, skill->LName()});
        line.tell(skill.get());
    });
}

// A chance of 150 in 100 reads "1~2".
void WorldBossRedyPanel::showDrops(const MapData &level)
{
    std::vector<int> ids = level.DropThingsID, chances = level.DropThingsProbability;
    if (level.DropDebrisID != 0) {
        ids.push_back(level.DropDebrisID);
        chances.push_back(level.DropDebrisProbability);
    }
    secondPassIcon->fill<ItemCell>(ids, [&](ItemCell &cell, int id, int i) {
        const int chance = chances.at(size_t(i)), sure = chance / 100;
        cell.show(id);
        const std::string count = toText(sure) + (chance % 100 ? "~" + toText(sure + 1) : "");
        cell.count->set(count);
        cell.caption->set(cell.caption->text() + ": " + count);
    });
    constexpr size_t best = 5; // of those that come last
    ids.erase(ids.begin(), ids.end() - std::ptrdiff_t(std::min(best, ids.size())));
    hoard->fill<ItemCell>(ids, [](ItemCell &cell, int id) { cell.show(id); });
}

void WorldBossRedyPanel::BtnOfSelectBoss(int i)
{
    if (i == todayIndex)
        BtnOfToReady();
    else if (HubState::AllowTestButton)
        showDay(i);
    else
        selectImage->cell<ItemCell>(i).TellName();
}

void WorldBossRedyPanel::BntOfSelectDifficult(int to)
{
    currentPos = std::clamp(currentPos + to, 0, difficulties - 1);
    refresh();
}

void WorldBossRedyPanel::BtnOfGetFirstAward()
{
    if (const char *why = takeFirstAward())
        return toast(why);
    refresh();
    GainedGoods::SetGetWindowUI(bossInfo().Drops, bossInfo().DropNum);
}

void WorldBossRedyPanel::BtnOfToFight()
{
    if (remainNum() < 1)
        return toast("pyt_29");
    WorldBossTeam::OnShow(currentPos, bossInfo().MapId);
    ShowPanel(PanelName::WorldSelectHeroPanel);
}

// Picks three fighters, and those who lend them their skills: their list lies over the beast while it is
// open.
class WorldSelectHeroPanel final : public BasePanel<WorldSelectHeroPanel>, public WorldBossTeam {
public:
    Ref<HeroPicker> picker;
    Ref<ModelStand> beast;
    Ref<Object> helpHeroBlock;
    Ref<CellList> beSelectIcon, notSelectList;
    Ref<Text> levelTips;
    Ref<FactLine> teamPower, advised;
    FIELDS(picker, beast, helpHeroBlock, beSelectIcon, notSelectList, levelTips, teamPower, advised)

    void _OnEnable() override;
    void BtnOfSelectHelpHero(int i) { toggle(canUseHeroList().at(size_t(i))); }
    void BtnOfCancelHelpHero(int pos);
    void BtnOfOpenHelpBlock(); // or closes it
    void BtnOfToFight();
    OPERATIONS(BtnOfSelectHelpHero, BtnOfCancelHelpHero, BtnOfOpenHelpBlock, BtnOfToFight)

private:
    void refresh();
    void toggle(Hero hero);
};
WINDOW(WorldSelectHeroPanel, WorldSelectHeroPanel)

void WorldSelectHeroPanel::_OnEnable()
{
    clearPicks();
    helpHeroBlock->setActive(false);
    picker->judge = [](const HeroData &hero) {
        const char *tag = helps(hero) ? "modes_helps" : hasWonToday(hero) ? "modes_rests" : nullptr;
        return HeroPicker::Verdict{tag ? text(tag) : "", whyNotFight(hero)};
    };
    whileShown(picker->changed, [this](const ModeTeam::Team &team) {
        useRoleId.set(team);
        refresh();
    });
    whileShown(TimeDataManager::newDay, [this] { refresh(); });
    whileShown(InventoryEvents::heroGrew, [this](auto...) { refresh(); }); // a mail may bring heroes
    refresh();
}

void WorldSelectHeroPanel::refresh()
{
    static constexpr const char *needs[] = {"pyt_106", "ys_1", "ys_2"};
    const std::vector<Hero> heroes = canUseHeroList();
    levelTips->set(text(needs[difficultValue]));
    beast->show(HubDisplays::GetRoleModel(WorldBoss::bossInfo().Model));
    beast->setVisible(!helpHeroBlock->isActive());
    picker->show(useRoleId.heroes(), heroes);
    setReady(*picker->sure, !whyNotStart());
    const auto map = MapDataManager::getMapData(mapId); // none before the beast's window was seen
    showPowers(useRoleId.heroes(), map ? map->power : 0, *teamPower, *advised);
    beSelectIcon->fill<ItemCell>(mostHelpers, [](ItemCell &cell, int place) {
        const bool isTaken = size_t(place) < helpHero.size();
        isTaken ? cell.show({helpHero[size_t(place)]->RoleIcon, "", 3}) : cell.showEmpty();
        cell.object().find("Plus")->setActive(!isTaken);
    });
    notSelectList->fill<SkillLine>(heroes, [](SkillLine &line, const Hero &hero) {
        line.face->show({hero->RoleIcon, hero->LRoleName(), hero->Quality});
        line.face->setTicked(helps(*hero));
        line.face->setGrey(useRoleId.has(*hero));
        line.tell(SkillDataManager::GetSkillBaseInfo(lentSkillOf(*hero)).get());
    });
}

void WorldSelectHeroPanel::toggle(Hero hero)
{
    if (const char *why = toggleHelper(hero))
        return toast(why);
    refresh();
}

void WorldSelectHeroPanel::BtnOfCancelHelpHero(int pos)
{
    if (helpHeroBlock->isActive() && size_t(pos) < helpHero.size())
        toggle(helpHero[size_t(pos)]);
    else
        BtnOfOpenHelpBlock();
}

void WorldSelectHeroPanel::BtnOfOpenHelpBlock()
{
    helpHeroBlock->setActive(!helpHeroBlock->isActive());
    refresh();
}

void WorldSelectHeroPanel::BtnOfToFight()
{
    if (const char *why = whyNotStart())
        return toast(why);
    helpSkills = GetHelpSkillData();
    enterModeFight(RewardMode::WorldBoss, mapId, useRoleId.heroes(), GameType::渊魔兽挑战);
    SendPageJumpManager::SendButtonLog("渊魔兽英雄选择", "出战按钮");
}
