/*
 * Runs three windows about a single hero: a newcomer's choice of one, experience for one, and a
 * skin to try in a fight. The first two sell their goods through a VideoOffer, whose callback
 * grants them. Since the answer can come after the window has closed, the granting holds on to the
 * hero and not to the window. The third finds a skinned version of the hero and sends it into the
 * fight when the player accepts.
 */
#include "ui/videos/hero_windows.h"
#include "data/tables/rows/heroes.h"
#include "economy/videos/special_ad_data_manager.h"
#include "engine/core/time.h"
#include "framework/battle/game_manager.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "inventory/heroes/growth.h"
#include "inventory/heroes/line_up.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "shell/hub/displays.h"
#include "shell/hub/services.h"
#include "ui/heroes/get_hero_args.h"
#include "ui/heroes/hero_args.h"
#include "ui/kit/kit.h"
#include "windows/ui_manager_base.h"

WINDOW(NewSelectRoleAdGiftManager, NewSelectRoleAdGift_Window)
WINDOW(AdsUseChipManager, AdsUseChip_Window)
WINDOW(AdsSkinManager, AdsSkin_Window)

// --- The newcomer's choice

void NewSelectRoleAdGiftManager::_OnEnable()
{
    RewardHeroList = SpecialAdDataManager::GetRewardGoods(SpecialAdType::新人英雄人选广告礼包);
    MDebug::Log("RewardHeroList:" + toText(std::ssize(RewardHeroList)));
    // Starts with the first hero, as refresh() needs a chosen one; the list must therefore not be
    // empty.
    Select(0);
}

void NewSelectRoleAdGiftManager::Select(int index)
{
    // at() throws for an index outside the list. Each hero on offer must also be found in the
    // roster, since refresh() reads the result unchecked.
    CurSelectRole = HeroRoster::Instance().FindRoleInRolelist(RewardHeroList.at(size_t(index)).Type);
    refresh();
}

void NewSelectRoleAdGiftManager::refresh()
{
    scroller->fill<ItemCell>(RewardHeroList, [&](ItemCell &cell, const GoodsInfo &hero) {
        cell.show(hero.Type);
        // The list names heroes by base id, while the choice is a hero of the roster, so its id is
        // brought to the same form first.
        cell.setChosen(hero.Type == baseIdOf(*CurSelectRole));
    });
    ModelParent->show(HubDisplays::GetRoleModel(CurSelectRole->RoleModel));
    heroName->set(CurSelectRole->LRoleName());
    owned->set(text(CurSelectRole->isOwn ? "video_hero_owned" : "video_hero_joins"));
}

void NewSelectRoleAdGiftManager::BtnOfWatchAD()
{
    // The hero is captured now, so a later choice cannot change what this video grants. The window
    // is not captured but looked up through Self, which may be null by then.
    VideoOffer::at(VideoPosEnum::新人英雄选人礼包广告).sell([hero = CurSelectRole] {
        const bool isNew = NewcomerGift::grant(baseIdOf(*hero));
        if (Self)
            Self->HidePanelSelf();
        if (!isNew || HubState::isInGame) // a late answer must not break into a fight
            return;
        // Has to be set before the panel opens, which takes its hero from there.
        GetHeroArgs::role = hero;
        GetHeroArgs::OnShow(SpecialAdDataManager::fromPanel);
        UIManagerBase::Instances->OpenPanel(PanelName::GetHero);
    });
}

// --- Experience

static float partOfLevel(const HeroData &hero)
{
    // At the highest level there is nothing left to fill, so the bar counts as full. Below it, 30
    // of 120 gives 0.25; the lower bound of 1 prevents a division by zero.
    return hero.Level >= hero.MaxLevel()
               ? 1
               : float(hero.RoleExp) / float(std::max(HeroGrowth::getRoleLevelUpExp(hero), 1));
}

void AdsUseChipManager::_OnEnable()
{
    if (levelRole)
        refresh();
}

void AdsUseChipManager::refresh()
{
    const HeroData &hero = *levelRole;
    const bool isAtTop = hero.Level >= hero.MaxLevel();
    trainee->show(HubDisplays::GetRoleModel(hero.RoleModel));
    roleIcon->setSprite(HubDisplays::RoleIcon[hero.RoleIcon]);
    roleStar->show(hero.Quality);
    roleName->set(hero.LRoleName());
    roleType->setSprite(HubDisplays::Tags[hero.AttackType]);
    showLevel(hero.Level, partOfLevel(hero));
    // Replaces the bare part set by showLevel() with the two numbers, which make sense only while
    // there is a next level.
    if (!isAtTop)
        roleExpSlider->show(hero.RoleExp, HeroGrowth::getRoleLevelUpExp(hero));
    showTop(isAtTop);
    const int next = HeroGrowth::PreGetLevel(hero, ExperienceVideo::experience).first;
    reaches->set(text("video_exp_to", next));
    // Hidden when the video's experience is not enough for another level.
    reaches->setVisible(next > hero.Level);
    after->object().setActive(!isAtTop);
    // Today's part plus what the video adds, measured by the present level's need. It can pass 1
    // when a level is gained: 60 of 100 with 80 more would give 1.4.
    after->showPart(partOfLevel(hero) + float(ExperienceVideo::experience) /
                                            float(std::max(HeroGrowth::getRoleLevelUpExp(hero), 1)));
    BtnPlay->setInteractable(!isAtTop && VideoOffer::at(VideoPosEnum::额外经验).hasVideo());
}

void AdsUseChipManager::showLevel(int level, float part)
{
    roleLevel->set(text("video_level", level, levelRole->MaxLevel()));
    roleExpSlider->showPart(part);
}

void AdsUseChipManager::showTop(bool isAtTop)
{
    roleExpSlider->object().setActive(!isAtTop);
    roleMaxLevel->setActive(isAtTop);
}

void AdsUseChipManager::ShowRoleLevel(int roleExp)
{
    const int level = HeroGrowth::PreGetLevel(*levelRole, roleExp).first;
    roleLevel->set(text("video_level", level, levelRole->MaxLevel()));
    showTop(level >= levelRole->MaxLevel());
}

void AdsUseChipManager::BtnPlayVideo()
{
    if (!levelRole)
        return;
    // Must not touch the window: this half runs even if it has closed, and the hero gets the
    // experience either way.
    const auto grant = [hero = levelRole] {
        ExperienceVideo::grant(*hero);
        HerosPanelArgs::changed();
    };
    // Level, experience and part are taken before the video, because grant changes the hero and
    // the bar has to start from the old values. This half runs only while the window still shows.
    const auto show = [this, level = levelRole->Level, exp = levelRole->RoleExp,
                       part = partOfLevel(*levelRole)] { start(DynamicShowRole(level, exp, part)); };
    VideoOffer::at(VideoPosEnum::额外经验).sell(answer(grant, show));
}

static void logGrowth(const HeroData &hero, int oldLevel)
{
    if (oldLevel >= hero.MaxLevel())
        return MDebug::Log("角色已经升至最高等级(增加经验前)");
    // The hero already has the new experience here, so an equal level means that none was gained.
    if (hero.Level == oldLevel)
        return MDebug::Log("角色增减经验但不升级");
    MDebug::Log("角色增减经验且升级");
    if (hero.Level < hero.MaxLevel())
        MDebug::Log("显示的经验值是：", partOfLevel(hero));
    else
        MDebug::Log("角色已经升至最高等级(增加经验后)");
}

// The bar fills once for each level that was gained.
Routine AdsUseChipManager::DynamicShowRole(int OldRoleLevel, int OldRoleEXP, float fromPart)
{
    MDebug::Log("角色变化的等级是:" + toText(OldRoleLevel), "角色变化的经验是：" + toText(OldRoleEXP));
    logGrowth(*levelRole, OldRoleLevel);

    constexpr float passSeconds = 0.2f;
    // From level 3 at 0.5 to level 5 at 0.2 makes three passes: 0.5 to 1, 0 to 1, then 0 to 0.2.
    // Without a new level there is one pass, from the old part to the new.
    for (int level = OldRoleLevel; level <= levelRole->Level; ++level, fromPart = 0) {
        const float toPart = level < levelRole->Level ? 1 : partOfLevel(*levelRole);
        // Unscaled time keeps the bar moving even when the game's own time is slowed or stopped.
        for (float passed = 0; passed < passSeconds; passed += Time::unscaledDelta) {
            showLevel(level, std::lerp(fromPart, toPart, passed / passSeconds));
            co_await nextFrame();
        }
    }
    // The passes end just short of their goal, so this sets the exact values, and the preview and
    // button with them.
    refresh();
}

// --- A skin on trial

void AdsSkinManager::_OnEnable()
{
    // Without a hero named for the trial, the first of the line-up is taken; that slot can be
    // empty.
    const auto hero = DemoRole ? DemoRole : LineUp::ToPlayRole[0];
    if (!hero)
        return;
    // When no skin is found, SkinRole keeps the value it had.
    if (const auto skinned = GetRelayDemoRole(*hero))
        SkinRole = skinned;
    const HeroData &shown = SkinRole ? *SkinRole : *hero;
    SkillModelParent->show(HubDisplays::GetRoleModel(shown.RoleModel));
    // A skin takes the headline with its own name, and the hero's name moves to the wearer's line.
    heroName->set(SkinRole ? shown.LBackIcon() : shown.LRoleName());
    wearer->set(SkinRole ? shown.LRoleName() : "");
    accept->setInteractable(SkinRole != nullptr);

    // Set and saved as the window shows, whether or not the player goes on to accept.
    IsTryRole_Ads = true;
    SaveReaminNum();
}

void AdsSkinManager::BtnPlay()
{
    if (!SkinRole)
        return;
    if (PlayEndFunction_2) // or nobody would place the heroes anew, and let the fight go on
        GameManager::Instance().gamestate = GameState::Loading;
    HidePanelSelf();
    sendIntoFight(SkinRole);
    HubServices::showSkinDiscount = true;
}
