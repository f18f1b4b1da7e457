#include "ui/results/success_manager.h"
#include "combat/core/actors/player.h"
#include "combat/core/input/go_on.h"
#include "combat/core/scene/player_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/save/profile.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/maps.h"
#include "economy/videos/video_play_manager.h"
#include "engine/core/draws.h"
#include "engine/core/resources.h"
#include "engine/core/time.h"
#include "engine/draw/scenery.h"
#include "engine/stage/crossing.h"
#include "engine/tween/tween.h"
#include "engine/ui/ambience.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rect_transform.h"
#include "engine/world/animator.h"
#include "engine/world/figure.h"
#include "features/results/level_modes.h"
#include "framework/core/state.h"
#include "framework/notice/tips_window.h"
#include "framework/text/times.h"
#include "framework/widgets/audio_manager.h"
#include "inventory/grants/gains.h"
#include "inventory/grants/grants.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "sdk/overseas/tvxsdk.h"
#include "shell/hub/displays.h"
#include "shell/hub/scene_changes.h"
#include "shell/hub/services.h"
#include "ui/battle/story/dialogue_system.h"
#include "ui/heroes/get_hero_args.h"
#include "ui/heroes/hero_args.h"
#include "ui/kit/kit.h"
#include "ui/results/exp_row.h"
#include "ui/results/success_goods_info.h"
#include "ui/shell/shell_args.h"
#include "windows/ui_manager_base.h"
#include "windows/views.h"

WINDOW(SuccessManager, SuccessPanel)

static constexpr int victoryAdvert = 4;
static constexpr int leadsToMenu = 18; // the tutorial before the lessons of summoning
static constexpr auto doubleRewardsVideo = VideoPosEnumAndroid::结算双倍;

static void showEquipmentTip(bool isShown)
{
    TipsWindow::Instance().OpenEquWindow(isShown);
}

static void playOwedVideo()
{
    HubServices::reviveVideoDue();
}

void SuccessManager::_OnEnable()
{
    if (!isShown())
        return;
    HubState::IsSweep = HubState::IsSuccessPanel = true; // the tip of new equipment leads out of the fight
    if (PlayerManager::Instance && PlayerManager::Instance != shownFight)
        beginShow();
    if (!victory.FightMapData)
        return;
    stopRoutines();
    start(celebrate());
}

// Once for each fight; who comes back from a pop-up sees no more than the show again.
void SuccessManager::beginShow()
{
    shownFight = PlayerManager::Instance;
    Crossing::begin(object(), Arrival::Light);
    victory = std::exchange(LatestFight::victory, {});
    HerosPanelArgs::wasTooWeak = false;
    AudioManager::Instance().StopBGM();
    if (victory.isNewest) // the show waits for its end
        DialogueSystem::PlayDialougue(DialogueSystem::AfterFight, nullptr, victory.FightMapData->MapID);

    offersVideo = levelType == RewardMode::Story && !victory.loot.secondHelping().empty() &&
                  VideoPlayManager::GetPanelRemainVideoTimes(VideoPosEnum::Null, doubleRewardsVideo) > 0 &&
                  Draws::below(0, 100) < 30;
    TVXSDK::ShowAdAndVideo(victoryAdvert, [](auto...) {});
}

void SuccessManager::ResetUI()
{
    HubState::IsSweep = HubState::IsSuccessPanel = false;
    levelType = RewardMode::Story;
}

// --- The show. It runs in game time, and so waits for the story's dialogue.

Routine SuccessManager::celebrate()
{
    Celebration->setActive(false); // the speakers have the screen first
    co_await seconds(0.05f);
    Celebration->setActive(true);
    AudioManager::Instance().PlayButton("win");
    stageName->set(victory.FightMapData->LMapName());
    earned->show(0, 3);
    earned->object().getOrAdd<CanvasGroup>().setAlpha(0); // until the great stars fly there
    earned->setVisible(!LevelMode::current().isChase());  // which has a level in stars
    showTeam();
    start(cheer());
    showScene();

    co_await ShowCheckpointStar();
    const bool hasChest = !LevelMode::current().isChase();
    if (hasChest) {
        co_await showExperience();
        co_await showChest();
    }
    auto &buttons = Rewards->getOrAdd<CanvasGroup>();
    buttons.interactable = false;
    waysOn->setActive(false); // they come when they answer
    ShowPirce();
    if (hasChest) {
        co_await linger(std::min(emptyChest(), 1.2f));
    } else {
        AnimatedEntrance::play(*Rewards, 0.8f);
        area->getBelow<SuccessGoodsInfo>()->SetGetPriceEffect();
    }
    // The next tap is still meant for the show, and would lead away from the rewards.
    co_await seconds(isHurried ? 0.8f : 0.3f);
    buttons.interactable = true;
    waysOn->setActive(true);
    leadOn();
}

// Waits, and is over for the rest of the act with a tap. One at the speakers, for whom the game stands still,
// is not meant for the show.
Routine SuccessManager::linger(float time)
{
    for (; time > 0 && !isHurried; time -= Time::delta) {
        co_await nextFrame();
        isHurried = isHurried || (Time::delta > 0 && pressesToGoOn());
    }
}

// What ends makes room for the next act. The team beside it goes on.
Routine SuccessManager::fadeOut(Object &act)
{
    constexpr float lasts = 0.15f;
    Tween::fadeTo(act.getOrAdd<CanvasGroup>(), 0, lasts).realTime();
    co_await linger(lasts);
}

// They stand as they did on the field: who won the fight is in front, else whoever still stands.
void SuccessManager::showTeam()
{
    std::vector<HeroOutcome> team = victory.heroes;
    std::ranges::stable_partition(team, &HeroOutcome::survived);
    if (const Player *leader = PlayerManager::curPlayer.get())
        std::ranges::stable_partition(
            team, [&](const HeroOutcome &each) { return each.hero->RoleID == leader->roleInfo->RoleID; });
    const auto modelOf = [&](size_t place) {
        return place < team.size() ? HubDisplays::GetRoleModel(team[place].hero->RoleModel) : nullptr;
    };
    winner->show(modelOf(0));
    for (size_t i = 0; i < crew.size(); ++i)
        crew[i]->show(modelOf(i + 1));
    const std::vector<int> &bosses = victory.FightMapData->BossID;
    const bool hasBeast = levelType == RewardMode::WorldBoss && !bosses.empty();
    beaten->object().setActive(hasBeast);
    if (hasBeast) {
        beaten->show(HubDisplays::GetRoleModel(HeroRows::FindRoleNotClone(bosses[0])->RoleModel));
        beaten->play("Dizzy");
    }
}

// They land on the stage one after the other, and then take turns: no two cheer alike.
Routine SuccessManager::cheer()
{
    winner->feel(Mood::Happy);
    std::vector<Ref<Object>> team{winner->model()};
    for (const Ref<ModelStand> &each : crew) {
        each->feel(Mood::Happy);
        team.push_back(each->model());
    }
    std::erase(team, nullptr);
    for (size_t i = 0; i < team.size(); ++i)
        team[i]->getOrAdd<Animator>().play("Show", 0.08f * float(i));
    co_await seconds(0.9f);
    static constexpr const char *ways[] = {"Swing", "Hop", "Happy", "Win"};
    for (size_t beat = 0; !team.empty(); ++beat) {
        const size_t number = beat % team.size();
        if (const Ref<Object> hero = team[number])
            hero->getOrAdd<Animator>().play(ways[(beat / team.size() + number) % std::size(ways)]);
        co_await seconds(0.6f);
    }
}

namespace {
struct Triumph {
    const char *place, *word;
};
}

// The greatest wins have a place and a word of their own.
static Triumph triumphOf(const MapData &stage)
{
    constexpr int storysEnd = 54, towersTop = 207, stagesOfChapter = 9;
    if (stage.MapID == towersTop)
        return {"summit", "result_top"};
    if (stage.MapID == storysEnd)
        return {"dawn", "result_end"};
    if (stage.MapID < storysEnd && stage.MapID % stagesOfChapter == 0)
        return {"beacon", "result_beacon"};
    return {"harbour", "result_victory"};
}

void SuccessManager::showScene()
{
    const auto ambience = object().get<Ambience>();
    const auto [place, word] = triumphOf(*victory.FightMapData);
    parseField(place, ambience->place);
    triumph->set(text(word));

    Object &ribbon = *triumph->object().parent();
    ribbon.setLocalPosition({0, 170, 0}); // falls into its place as the light clears
    Tween::moveToY(ribbon, 0, 0.2f).delay(0.22f).ease(Ease::InQuad).realTime().onEnd([&ribbon] {
        ribbon.setLocalScale({1.08f, 0.75f, 1});
        Tween::scaleTo(ribbon, Vec3::One, 0.3f).ease(Ease::OutBack).realTime();
    });
}

void SuccessManager::showAct(const Object &act)
{
    isHurried = false;
    for (const Ref<Object> &each : {First, Second, Box, Rewards})
        each->setActive(each.get() == &act);
}

Routine SuccessManager::ShowCheckpointStar()
{
    showAct(*First);
    First->getOrAdd<CanvasGroup>().setAlpha(1);
    for (const Ref<Object> &star : SuccessStars)
        star->child(0)->setActive(false);
    co_await linger(0.2f);
    for (int i = 0; i < victory.stars && !isHurried; ++i) {
        co_await linger(0.3f);
        SuccessStars.at(size_t(i))->child(0)->setActive(true);
        AudioManager::Instance().PlayButton("星星跳出");
    }
    float later = 0.05f;
    for (const Ref<Object> &star : SuccessStars)
        Tween::scaleTo(*star, Vec3::One * 1.18f, 0.12f).delay(later += 0.07f).loops(2, LoopType::Yoyo);
    co_await linger(0.55f);
}

// The stars fly to their places beside the stage's name, one after the other.
void SuccessManager::stowStars()
{
    constexpr float flight = 0.25f, apart = 0.05f;
    earned->object().getOrAdd<CanvasGroup>().setAlpha(1);
    for (int i = 0; i < victory.stars; ++i) {
        Object &from = *SuccessStars.at(size_t(i));
        const Object &place = *earned->object().child(size_t(i));
        from.child(0)->setActive(false);
        Object &star = place.copy(Celebration.get());
        star.get<Image>()->setSprite("star");
        star.setPosition(from.position());
        star.setRotation(from.rotation());
        // A small one has an edge, which would grow with it.
        const Vec2 size = from.get<RectTransform>()->size();
        const float shrunk = place.get<RectTransform>()->size().x / size.x;
        star.get<RectTransform>()->setSize(size);
        const float delay = apart * float(i);
        Tween::rotateTo(star, {}, flight).delay(delay).realTime();
        Tween::scaleTo(star, {shrunk, shrunk, 1}, flight).delay(delay).ease(Ease::InOutQuad).realTime();
        Tween::moveToWorld(star, place.position(), flight)
            .delay(delay)
            .ease(Ease::InOutQuad)
            .realTime()
            .onEnd([this, &star, i] {
                star.destroy();
                earned->show(i + 1, 3);
            });
    }
}

std::vector<Object *> SuccessManager::rows() const
{
    std::vector<Object *> all{&player->object()};
    for (int i = 0; i < successHeroUIList->count(); ++i)
        all.push_back(&successHeroUIList->cell<ExpRow>(i).object());
    return all;
}

// They fly to where the chest comes up.
void SuccessManager::dismissRows()
{
    constexpr float flight = 0.18f;
    float later = 0;
    for (Object *row : rows()) {
        Tween::moveToWorld(*row, Box->position(), flight).delay(later).ease(Ease::InQuad).realTime();
        Tween::scaleTo(*row, {}, flight).delay(later).ease(Ease::InQuad).realTime();
        later += 0.02f;
    }
}

Routine SuccessManager::showExperience()
{
    stowStars();
    co_await fadeOut(*First);
    co_await linger(0.15f);
    showAct(*Second);
    player->face->show({HubDisplays::GetSprite(PlayerDataManager::Instance().Player.icon), "", 5});
    player->show(victory.player);
    successHeroUIList->fill<ExpRow>(victory.heroes, [](ExpRow &row, const HeroOutcome &outcome) {
        row.face->show(outcome.hero->RoleID, 0, outcome.hero->Quality);
        row.face->setGrey(!outcome.survived);
        row.DeadMask->setActive(!outcome.survived);
        row.show(outcome.exp);
    });
    float later = 0;
    for (Object *row : rows())
        AnimatedEntrance::play(*row, 0.8f, later += 0.06f);
    co_await linger(0.3f);

    player->fillUp();
    LevelUp();
    co_await linger(2);
    dismissRows();
    co_await linger(0.1f);
}

void SuccessManager::LevelUp()
{
    for (int i = 0; i < successHeroUIList->count(); ++i)
        successHeroUIList->cell<ExpRow>(i).fillUp(0.1f * float(i + 1));
}

void SuccessManager::OpneBox()
{
    isHurried = isHurried || ImageParent->isActive(); // else the press that opened it ends
}

// Three times, ever higher; it rattles in the air, and gives way as it lands.
void SuccessManager::hopChest()
{
    Object &chest = *ImageParent->child(0);
    Tween::run(chest, 1, [&chest](float part) {
        const float hop = part * 3, way = hop - std::floor(hop), up = 4 * way * (1 - way);
        const float landing = part < 1 ? std::max(0.f, 1 - 5 * std::min(way, 1 - way)) : 0;
        chest.setLocalPosition({0, (24 + 14 * hop) * up, 0});
        chest.setLocalRotation(Quat::euler({0, 0, 6 * up * std::sin(way * 6 * Pi)}));
        chest.setLocalScale({1 + 0.07f * landing, 1 - 0.1f * landing, 1});
    }).ease(Ease::Linear);
}

// The coins fly to the counter in an arc, and each makes it jump.
void SuccessManager::payOut()
{
    constexpr float flight = 0.55f, apart = 0.035f;
    const Vec3 from = baoxiang->position();
    for (int i = 0; i < coins->childCount(); ++i) {
        Object &coin = *coins->child(i);
        const float side = 2 * std::fmod(float(i) * 0.618f, 1.f) - 1;
        const auto fly = [this, &coin, from, side](float part) {
            const float size = std::min(1.f, part * 6) * std::min(1.f, (1 - part) * 8);
            coin.setPosition(lerp(from, purse->position(), part * part) +
                             Vec3(140 * side - 130, 110, 0) * (4 * part * (1 - part)));
            coin.setLocalScale({size * std::cos(part * 14 + side), size, 1}); // it turns over
        };
        Tween::run(coin, flight, fly).delay(apart * float(i)).ease(Ease::Linear).realTime().onEnd([this, i] {
            if (i == 0)
                MoneyNum->count(0, victory.gold); // until the last one is there
            Tween::kill(*purse);
            purse->setLocalScale({1.3f, 1.3f, 1});
            Tween::scaleTo(*purse, Vec3::One, 0.15f).realTime();
        });
    }
}

// What it holds springs to its place, and it goes when it has given all.
float SuccessManager::emptyChest()
{
    baoxiang->setLocalScale({1.12f, 0.84f, 1});
    Tween::scaleTo(*baoxiang, Vec3::One, 0.3f).ease(Ease::OutBack);
    MoneyNum->count(0, 0);
    payOut();
    AnimatedEntrance::play(*Summary, 0.9f);
    const float filled = area->getBelow<SuccessGoodsInfo>()->springFrom(baoxiang->position());
    AnimatedEntrance::play(*GetFragmetHero, 0.9f, filled - 0.12f);
    AnimatedEntrance::play(*missingStar, 0.9f, filled - 0.05f);
    Tween::scaleTo(*Box, {}, 0.35f).delay(filled - 0.38f).ease(Ease::InBack).realTime().onEnd([this] {
        Box->setActive(false);
    });
    return filled;
}

// It asks for a tap, and opens by itself unless the player is quicker.
Routine SuccessManager::showChest()
{
    constexpr float arrival = 0.22f;
    Object &glow = *Box->find("Effrct");
    glow.setActive(false);
    ImageParent->setActive(true);
    baoxiang->setActive(false);
    isHurried = false;
    Box->setActive(true); // as the last rows arrive
    co_await linger(arrival + 0.2f);
    Second->setActive(false);

    glow.setActive(true);
    hopChest();
    co_await linger(1);

    AudioManager::Instance().PlayButton("BOXOPEN");
    ImageParent->setActive(false);
    baoxiang->setActive(true);
    isHurried = false;
}

// --- The rewards

static bool isTimeToAskForRating()
{
    const int level = HubState::CurrentLevel;
    return HubServices::IsAndroid() && (level == 9 || level == 19) && !TutorialState::TutorialPlaying &&
           RatingRecord::mayAskAgain();
}

void SuccessManager::ShowPirce()
{
    First->setActive(false);
    Rewards->setActive(true);
    refresh();
    if (const Ref<Object> shownBefore = area->child(0))
        shownBefore->destroyNow();
    Resources::make(LevelMode::current().dropTemplate, area.get())
        ->get<SuccessGoodsInfo>()
        ->show(victory.loot, victory.betterPiece);
}

// What else there is to do, once all is seen.
void SuccessManager::leadOn()
{
    showEquipmentTip(victory.betterPiece != 0 && victory.tutorial != leadsToMenu);
    if (victory.tutorial)
        HubServices::ToPlayTutorial(victory.tutorial);
    if (isTimeToAskForRating())
        UIManagerBase::Instances->greetWith(PanelName::FiveStar_Window);
}

void SuccessManager::refresh()
{
    ShowCheckpointInfo();
    ShowVideoButton();
    ShowGetHeroFragemt();
}

void SuccessManager::ShowCheckpointInfo()
{
    Summary->setActive(!LevelMode::current().isChase());
    timePrice->set(timeText(victory.seconds));
    missingStar->setActive(victory.stars < 3 && !offersVideo); // which needs the room
}

void SuccessManager::ShowVideoButton()
{
    videoButton->setActive(offersVideo);
    BtnContinue_UI->setActive(!offersVideo);
    GoldButton::on(*BtnExit_UI).isIdle = !offersVideo; // then it is the way on
}

void SuccessManager::ShowGetHeroFragemt()
{
    const FightLoot &loot = victory.loot;
    // A hero with all stars has no goal, but the player may want to know how many fragments are left today.
    const FragmentGoal goal = loot.CallRole ? FragmentGoal::of(*loot.CallRole) : FragmentGoal{};
    const bool hasDrops = loot.CallRole && levelType == RewardMode::Story && loot.fragments.Num > 0;
    GetFragmetHero->setActive(goal.need > 0 || hasDrops);
    const bool isAsWorn =
        loot.CallRole && HeroRoster::Instance().FindRoleInRolelist(*loot.CallRole) == loot.CallRole;
    BtnCallHero->setActive(goal.isReached() && isAsWorn);
    if (goal.need == 0 && !hasDrops)
        return;
    fragmentHero->show(loot.CallRole->RoleID, 0, loot.CallRole->Quality);
    fragmentName->set(HubDisplays::GetItmeName(loot.CallRole->DebrisID));
    fragmentBar->setVisible(goal.need > 0);
    fragmentBar->show(goal.owned, goal.need);
    callCaption->set(text(loot.CallRole->isOwn ? "kqe_372" : "kqe_373"));
    // A new hero comes first.
    setMeans(*BtnCallHero, loot.CallRole->isOwn ? GoldButton::Enough : GoldButton::Best);
    LeaveFragmentCount->setVisible(hasDrops);
    LeaveFragmentCount->set(text("pyt_62") + ": " + toText(loot.fragmentDropsLeft));
}

void SuccessManager::OnPointDownShowItem(int ItemPosion)
{
    area->getBelow<SuccessGoodsInfo>()->list->cell<ItemCell>(ItemPosion).hold();
}

void SuccessManager::OnPointUpCloseItem()
{
    ItemCell::letGo();
}

void SuccessManager::BtnOfPlayVideo()
{
    if (!offersVideo)
        return;
    const std::vector<GoodsInfo> goods = victory.loot.secondHelping();
    const auto grant = [goods, window = Ref<SuccessManager>(this)] {
        if (window && !std::exchange(window->offersVideo, false))
            return;
        Grants::AddAllData(goods);
        if (!goods.empty())
            GainedGoods::SetGetWindowUI(goods);
    };
    VideoPlayManager::PlayVideo(VideoPosEnum::Null, answer(grant, [this] { refresh(); }), doubleRewardsVideo);
}

// --- The ways out

void SuccessManager::CallHero()
{
    const std::shared_ptr<HeroData> hero = victory.loot.CallRole;
    if (!hero || GameManager::Instance().isLoading)
        return;
    showEquipmentTip(false);
    GetHeroArgs::role = HerosAdvanceArgs::role = HerosPanelArgs::role = hero;
    if (callByFragments(*hero)) {
        // Whoever goes on without the call has the lesson from the menu.
        GetHeroArgs::IsPlayTeach = victory.FightMapData->MapID == 1 && victory.loot.IsFirstDropRole;
        return SceneChanges::ExitLevel(false, playOwedVideo, PanelName::GetHero);
    }
    const auto advance = [] {
        playOwedVideo();
        UIManagerBase::Instances->OpenPanel(PanelName::HerosAdvance_Window);
    };
    SceneChanges::ExitLevel(false, advance, PanelName::HerosPanel);
}

void SuccessManager::BtnExit()
{
    stopRoutines(); // else the show still begins its lesson, above the menu
    showEquipmentTip(false);
    SceneChanges::ExitLevel(true, playOwedVideo);
}

void SuccessManager::BtnContinue()
{
    showEquipmentTip(false);
    GiftCloseContinue();
}

// A feature has opened, and the main menu has not told of it yet.
static bool hasNewsOnMenu()
{
    static constexpr int openingStages[] = {6, 8, 10, 15, 19, 24};
    const int reached = PlayerDataManager::Instance().Player.Scene;
    return std::ranges::count(openingStages, reached) && MPlayerPrefs::GetInt("YetShow") != reached - 1;
}

void SuccessManager::GiftCloseContinue()
{
    if (levelType == RewardMode::Spark)
        SceneChanges::ExitLevel(false, nullptr, PanelName::SparkLevelPanel);
    else if (hasNewsOnMenu())
        SceneChanges::ExitLevel(true);
    else
        SceneChanges::ExitLevel(false, playOwedVideo);
}
