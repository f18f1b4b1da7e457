#include "ui/stages/w_sweep_manager.h"
#include "data/clock/time_data_manager.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/maps.h"
#include "economy/videos/video_play_manager.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/core/draws.h"
#include "engine/text/delimited.h"
#include "engine/tween/tween.h"
#include "engine/ui/ambience.h"
#include "engine/ui/key_steering.h"
#include "features/stages/story.h"
#include "framework/battle/game_manager.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "framework/widgets/buttons.h"
#include "inventory/heroes/line_up.h"
#include "inventory/heroes/rows.h"
#include "inventory/stages/stage_drops.h"
#include "sdk/overseas/tvxsdk.h"
#include "shell/hub/displays.h"
#include "shell/hub/scene_changes.h"
#include "shell/hub/services.h"
#include "ui/kit/kit.h"
#include "ui/stages/entry_views.h"
#include "ui/stages/hero_picker.h"
#include "ui/stages/sweep_windows.h"

WINDOW(WSweepManager, WSweepPanel)

void WSweepManager::_OnEnable()
{
    whileShown(TimeDataManager::newDay, [this] { refresh(); });
    whileShown(VipTowerSys::OnVipUpgradeEvent, [this] { refresh(); });
    whileShown(Sweeps::swept, [this](int) {
        if (VipTowerSys::VipLevel() >= 3)
            isSweepFree = false;
        refresh();
    });
    whileShown(SweepHeroUIList->changed, [this](const TeamRules::Team &team) {
        TeamRules::setLineUp(team);
        refresh();
    });
    whileShown(SweepHeroUIList->tapped, [this](const TeamRules::Hero &) { ClcikRepalceHero(); });

    HubState::IsSweep = false;
    isSweepFree = canSweep() && Sweeps::drawFreeSweep();
    refresh();
    if (isStory())
        HubServices::CheckAchievement();
    // "Fight" lies where "Onward" and "Continue" did: who taps on sees the stage first.
    if (!TutorialState::TutorialPlaying) // which leads the finger here itself
        MButton::restDear(0.3);
    TVXSDK::ShowAdAndVideo(3, [](auto...) {});
}

void WSweepManager::_OnDisable()
{
    Tween::kill(*MoveEnergy);
    MoveEnergy->setActive(false);
    TeamRules::sendIntoFights();
    StageSelectState::needPlayBack = true;
}

// --- What is shown

// The chapter's own, or that of the legend.
static const char *placeOf(EntryMode mode, int stage)
{
    static constexpr const char *chapters[] = {"harbour", "wilds", "town", "wilds", "heroes", "abyss"};
    switch (mode) {
    case EntryMode::Narvok:
        return "abyss";
    case EntryMode::Quenadra:
        return "festival";
    case EntryMode::PellanBoss:
        return "library";
    case EntryMode::Vellora:
        return "wilds";
    default:
        return chapters[size_t(Story::chapterOf(stage)) % std::size(chapters)];
    }
}

void WSweepManager::refresh()
{
    const auto record = map();
    parseField(placeOf(tollType, stage().map), get<Ambience>()->place);
    showStage(*record);
    showFinds(*record);
    UpdateSweepHeroUIList(*record);
    ShowFreeSweepButton();
    RefreshVIPAddtionUI();
    price->show(Currencies::Energy, rowOf(tollType).EnterNeedEnerys);
    price->setReady(!whyNotEnter());
}

void WSweepManager::showStage(const MapData &record)
{
    const EntryRow &row = rowOf(tollType);
    const EntryRow::Level chosen = stage();
    const std::string number = Story::isElite() ? text("entry_elite", record.MapChapter) : record.MapChapter;
    Name->set(isStory() ? number + "  " + record.LMapName() : record.LMapName());
    SceneInfo->set(record.LMapDescribe());
    isStory() ? Star->show(Story::stars(chosen.map), Story::mostStars) : Star->show(chosen.stars);
    Left->setActive(isStory() && Story::isOpen(chosen.map - 1));
    Right->setActive(isStory() && Story::isOpen(chosen.map + 1));

    const auto foe = HeroRows::FindRoleNotClone(chosen.boss);
    boss->show(foe ? HubDisplays::GetRoleModel(foe->RoleModel) : nullptr);
    if (row.bossName.empty())
        BossName->set(foe ? text("pyt_56") + ": " + foe->LRoleName() : "");
    else
        BossName->set(tableText(row.bossName) + " · " + tableText(row.bossTitle));
    Level->set(text("pyt_3") + ": " + (chosen.level ? toText(chosen.level) : record.MapLevel));
}

void WSweepManager::showFinds(const MapData &record)
{
    BossIcon->show(record.DropDebrisID);
    if (const std::string &name = rowOf(tollType).prizeName; !name.empty())
        BossIcon->caption->set(tableText(name));
    const bool countsFragments = isStory() && !Story::isElite();
    BossFragmentCount->set((countsFragments ? text("pyt_57") + ": " : text("pyt_30")) + toText(triesLeft()));
    BossFragmentSlider->setVisible(isStory());
    BossFragmentSlider->showPart(float(triesLeft()) / float(std::max(1, record.MaxDropTimes)));
    auto others = StageDrops::possibleDrops(record);
    std::erase_if(others, [&](const auto &goods) { return int(goods.Type) == record.DropDebrisID; });
    PirzeUIList->showGoods(others);
}

void WSweepManager::UpdateSweepHeroUIList(const MapData &record)
{
    SweepHeroUIList->show(LineUp::ToPlayRole);
    const bool isStrong = showPowers(LineUp::ToPlayRole, record.power, *ownPower, *stagePower);
    tooWeak->setActive(!isStrong && !canSweep());
    startButton().getOrAdd<TakeButton>().setEnabled(tooWeak->isActive()); // enter stops there first
    showLeaderSkill(*leaderSkill, LineUp::ToPlayRole);
}

void WSweepManager::RefreshVIPAddtionUI()
{
    perks->set(GetVIPAddtion(VipTowerSys::VipLevel()));
}

bool WSweepManager::canSweep() const
{
    return isStory() && Story::stars(stage().map) == Story::mostStars;
}

void WSweepManager::ShowFreeSweepButton()
{
    const bool isOpen = VipTowerSys::GetVipBouns().sweeping;
    const bool isFree = isSweepFree && Sweeps::isVideoLeft();
    freeSweepButton->setActive(canSweep() && isFree);
    BtnSaoDang->object().setActive(canSweep() && !isFree);
    BtnSaoDang->setMaterial(isOpen && (!Story::isElite() || triesLeft() > 0) ? "" : "grey");
    sweepOpens->object().parent()->setActive(!isOpen);
    sweepOpens->set(text("entry_sweep_from", VipTowerSys::LevelWith(Privilege::扫荡)));
    SweepValumCount->setVisible(canSweep());
    SweepValumCount->showOwned(Sweeps::ticket);
}

// --- Into the fight

Object &WSweepManager::startButton() const
{
    return price->object().getAbove<Button>()->object();
}

void WSweepManager::ClickStarFight()
{
    if (settingOut || GameManager::Instance().isLoading)
        return;
    if (const char *why = whyNotEnter())
        return toast(why);
    settingOut = start(setOut());
}

// The stamina is taken when its icon has landed, in the frame that enters the fight: whatever interrupts the
// flight costs nothing.
Routine WSweepManager::setOut()
{
    co_await flyStamina(*MoveEnergy, price->object());
    if (!payForFight())
        co_return;
    if (isStory())
        SceneChanges::EnterLevel(map()->Scene1);
    else
        SceneChanges::EnterSpecialLevel(stage().map, {});
    co_await seconds(EnergyMoveSpeed); // the button stays deaf until the loading page has taken over
}

// --- Sweeps

void WSweepManager::ClickSweep()
{
    if (Story::isElite() && triesLeft() < 1)
        return toast("pyt_29");
    if (!VipTowerSys::GetVipBouns().sweeping)
        return ShowPanel(PanelName::VipThree_Window);
    WarningSweepmanager::ask(map());
}

void WSweepManager::BtnOfFreeSweep()
{
    const auto sweep = [record = map(), mode = HubState::tollgateMode] {
        SweepResultsManager::sweepForVideo(record, mode);
    };
    VideoPlayManager::PlayVideo(VideoPosEnum::Null, sweep, VideoPosEnumAndroid::扫荡);
}

// --- The other ways

void WSweepManager::ClcikRepalceHero()
{
    ShowPanel(PanelName::TeamPanel);
}

void WSweepManager::OnPointDownShowSkill()
{
    leaderSkill->hold();
}

void WSweepManager::OnPointDownShowDrop(int position)
{
    PirzeUIList->cell<ItemCell>(position).hold();
}

void WSweepManager::OnPointUp(bool)
{
    ItemCell::letGo();
}

void WSweepManager::ShowPerks()
{
    std::vector<std::string> hints{leaderSkillOf(LineUp::ToPlayRole), GetVIPAddtion(VipTowerSys::VipLevel())};
    if (isStory())
        hints.push_back(text("entry_sweep_hint"));
    std::erase(hints, "");
    showRules(join(hints, "\n\n"));
}

void WSweepManager::ChangeCheckpoint(int count)
{
    const int wanted = stage().map + count;
    if (settingOut || !isStory() || !Story::isOpen(wanted))
        return;
    HubState::CurrentLevel = wanted;
    _OnEnable();
}

void WSweepManager::ClickShowMonster()
{
    MDebug::Log("展示怪物");
    for (const std::string &id : MapDataManager::getEnemys(*map()))
        if (const auto monster = HeroRows::FindRoleNotClone(toInt(id).value_or(0)))
            MDebug::Log(monster->LRoleName());
}

void WSweepManager::CreatSweepValum()
{
    if (HubState::AllowTestButton)
        ItemsManager::Instances().AddItems(Sweeps::ticket, Draws::below(50, 100));
}
