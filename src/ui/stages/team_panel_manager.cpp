/*
 * Connects the hero picker with the line-up, leads from a hero to the page that fits it, and runs
 * the lesson on dragging. A change goes round in a circle: the picker reports a team, the line-up
 * takes it, and refresh() hands line-up and roster back to the picker and renews power and red
 * dots. The guide borrows the window's picker and Ready button, follows the same line-up each
 * frame and ends through the picker's drops. Taps on heroes are ignored during a drag or a lesson.
 */
#include "ui/stages/team_panel_manager.h"
#include "data/save/tutorial_record.h"
#include "data/tables/rows/heroes.h"
#include "economy/videos/special_ad_data_manager.h"
#include "economy/videos/video_offers.h"
#include "engine/core/time.h"
#include "engine/ui/event_system.h"
#include "features/daily/medal/medal_data_manager.h"
#include "framework/core/m_debug.h"
#include "framework/widgets/audio_manager.h"
#include "framework/widgets/scene_3d.h"
#include "inventory/heroes/power_news.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/window_pages.h"
#include "sdk/overseas/tvxsdk.h"
#include "shell/hub/ui_game_manager.h"
#include "shell/main_menu/start_pop_ups.h"
#include "ui/heroes/hero_args.h"
#include "ui/kit/kit.h"
#include "ui/stages/hero_picker.h"
#include "windows/ui_manager_base.h"

COMPONENT(TeamGuide)
WINDOW(TeamPanelManager, TeamPanel)

static constexpr float foldTime = 0.6f;

void TeamPanelManager::_OnEnable()
{
    // The line-up must take the team first: refresh() shows the picker what the line-up holds, and
    // would otherwise bring the former team back.
    whileShown(picker->changed, [this](const Team &team) {
        setLineUp(team);
        refresh();
    });
    whileShown(picker->tapped, [this](const Hero &hero) { BtnOfRolesInfoCard(hero); });
    whileShown(PowerNews::powerShown, [this] { refresh(); });
    whileShown(ItemsManager::onAddItems, [this] { refresh(); });
    // This is a single static callback, not an event that whileShown could take back. So
    // _OnDisable clears it, and the Ref is tested in case the window is gone.
    MedalDataManager::ItemRewardAction = [self = Ref(*this)] { // the pass may grant heroes and skins
        if (self)
            self->refresh();
    };

    MDebug::Log("角色列表的个数", HeroRoster::Instance().roleList.size());
    ADShow->setActive(SpecialAdDataManager::ADLevel() == 2);
    if (Scene3DManager::Instance)
        Scene3DManager::Instance->OpenTeam3D();
    refresh();
    picker->BtnOfSortLable(0);
    if (!TutorialRecord::IsCompleteTutorial("TeamTeach")) {
        HubServices::tutorialWanted("TeamTeach");
        TutorialRecord::SetTutorial("TeamTeach", 1);
    }
    TVXSDK::ShowAdAndVideo(13, [](auto...) {});
}

void TeamPanelManager::_OnDisable()
{
    if (Scene3DManager::Instance)
        Scene3DManager::Instance->CloseAll();
    MedalDataManager::ItemRewardAction = nullptr;
    // BtnOfRolesInfoCard refuses taps while either of these is active, so neither may be left on
    // for the next opening.
    GuideTeach1->setActive(false);
    GuideTeach2->setActive(false);
    sendIntoFights();
    AudioManager::Instance().StopSpeak();
}

void TeamPanelManager::frame()
{
    if (EventSystem::wentDown(Key::W) && !UIManagerBase::Instances->JudgeHavePopUpWindow() &&
        !TutorialState::TutorialPlaying)
        BtnModelEnterHerosPanel(0);
}

void TeamPanelManager::refresh()
{
    picker->show(LineUp::ToPlayRole, HeroRoster::Instance().roleList);
    UpdateTotalPower();
    SetRedPoint();
}

void TeamPanelManager::UpdateTotalPower()
{
    totalPower->set(LineUp::GetTotalPower());
}

void TeamPanelManager::SetRedPoint()
{
    // Places and line-up belong together by index, so the picker must not have more places than
    // the line-up has entries.
    for (size_t place = 0; place < picker->places.size(); ++place)
        picker->places[place]->heroDot->setActive(CanShowExpDot(LineUp::ToPlayRole[place]));
}

// --- The ways on

void TeamPanelManager::BtnModelEnterHerosPanel(int slot)
{
    // An empty place does nothing. A slot outside the line-up makes at() throw, so the buttons
    // must pass valid ones.
    if (const Hero hero = LineUp::ToPlayRole.at(size_t(slot)))
        BtnOfRolesInfoCard(hero);
}

void TeamPanelManager::BtnOfRolesInfoCard(const Hero &hero)
{
    if (picker->isDragging() || GuideTeach1->isActive() || GuideTeach2->isActive())
        return;
    if (!hero->isOwn)
        return showWayTo(hero);
    // The page takes its hero from this static, which therefore has to be set before it is shown.
    HerosPanelArgs::role = hero;
    ShowPanel(PanelName::HerosPanel);
}

void TeamPanelManager::showWayTo(const Hero &hero)
{
    using enum PanelName;
    constexpr int forlan = 5040;
    static constexpr int forlanForms[] = {5038, 5039, 5041, 5042, 5043};
    static constexpr struct Offer {
        int hero;
        void (*show)();
    } offers[] = {{5025, StartPopUp<ActivityKavro_Window>::openAlone},
                  {5036, StartPopUp<ActivityTamsivar_Window>::openAlone},
                  {forlan, StartPopUp<ActivityForlan_Window>::openAlone},
                  {5050, StartPopUp<ActivityPellan_Window>::openAlone}};

    const HeroRoster &roster = HeroRoster::Instance();
    const int id = baseIdOf(*hero);
    const bool isForm = std::ranges::count(forlanForms, id) > 0;
    // The first case that fits wins. For 5038, a form, the fusion opens if 5040 is owned; if not,
    // the summons when the fragments suffice, and otherwise the offer of 5040. 5025 skips the
    // fusion and has an offer of its own. A hero with neither enough fragments nor an offer gets
    // the fragments window.
    if (isForm && roster.IsOwnRole(forlan)) {
        ForlanFuseArgs::OnShow(id);
        ShowPanel(ForlanFusePanel);
    } else if (roster.CanBeCompound(*hero)) { // before any offer: nobody pays for whom the fragments call
        CallHeroArgs::role = hero;
        ShowPanel(CallHero_Window);
    } else if (const auto offer = std::ranges::find(offers, isForm ? forlan : id, &Offer::hero);
               offer != std::end(offers)) {
        offer->show();
    } else {
        MDebug::Log("进入获取角色碎片界面");
        HerosDebrisArgs::role = hero;
        ShowPanel(HerosDebris_Window);
    }
}

void TeamPanelManager::BtnOfHerosMap()
{
    if (picker->isDragging())
        return;
    HerosMapPage::IsNeedUpdate = true;
    ShowPanel(PanelName::HerosMapPanel);
}

void TeamPanelManager::BtnofAd()
{
    // The video may be taken when this window is already gone, so the button is held by a Ref and
    // tested.
    UniversalVideo::onTaken = [button = ADShow] {
        if (button)
            button->setActive(false);
    };
    ShowPanel(PanelName::Universal_Window);
}

// --- Folding the roster away

void TeamPanelManager::BtnOfHideRolesInfo()
{
    const float way = Down ? OffsetOfDown : -OffsetOfDown;
    // Each move is relative to the present position. A second press halfway would start from there
    // and leave roster and models displaced for good.
    if (folding.isRunning())
        return;
    // With an OffsetOfDown of 300, folding moves the roster by 300 and the models by 276; the next
    // press takes both back by the same amounts.
    folding = Tween::moveToY(*RoleShow, RoleShow->localPosition().y + way, foldTime);
    Object &shelf = *picker->RolesInfo->object().parent();
    shelf.setActive(true);
    // Down is read when the tween ends, after it has been flipped below: false after folding,
    // which switches the shelf off. It is switched on above for both directions, so that the
    // movement can be seen.
    folding.onEnd([this, &shelf] { shelf.setActive(Down); });
    Tween::rotateTo(*Triangle, {0, 0, Down ? 90.f : -90.f}, foldTime);
    Tween::moveToY(*Models, Models->localPosition().y + way * 0.92f, foldTime);
    TransCamera(Down);
    Down = !Down;
    picker->filters->setVisible(Down); // there is nothing to filter
}

void TeamPanelManager::TransCamera(bool near)
{
    const float scale = near ? 1.5f : 1;
    Tween::scaleTo(*Models, {scale, scale, scale}, foldTime);
}

void TeamPanelManager::GetTextHeroList()
{
    if (!HubState::AllowTestButton)
        return;
    HeroRoster &roster = HeroRoster::Instance();
    const std::vector<int> &ids = UIGameManager::Instance().CanUseHeroList;
    MDebug::Log("打开要求的角色", ids.size());
    for (const int id : ids)
        if (const Hero hero = roster.FindRoleInRolelist(id))
            roster.RoleActivation(*hero, true);
    refresh();
}

// --- The guide

void TeamGuide::created()
{
    const auto window = object().getAbove<TeamPanelManager>();
    picker = window->picker;
    Ready = window->Ready;
    // The guide hears drops even while it is hidden, which is why DragFinsh asks isShown().
    picker->dropped.listen(*this, [this](int from, int to) { DragFinsh(from, to); });
}

void TeamGuide::shown()
{
    Ready->setActive(false);
    start(demonstrate());
}

void TeamGuide::hidden()
{
    // On the way down with the whole window the button may be gone before the guide, hence the
    // test.
    if (Ready)
        Ready->setActive(true);
}

Routine TeamGuide::demonstrate()
{
    constexpr float period = 1.6f;
    const auto isSpare = [](const RoleInfoUI *card) { return card->mayJoin(); };
    co_await nextFrame();
    picker->BtnOfSortLable(0);
    // Everything is looked up anew each frame, since the player may filter, drag or fill places
    // meanwhile. EndPos follows the first empty place, and keeps its last value when there is
    // none.
    for (float time = 0;; time += Time::delta) {
        if (const auto free = std::ranges::find(LineUp::ToPlayRole, nullptr);
            free != LineUp::ToPlayRole.end())
            EndPos = int(free - LineUp::ToPlayRole.begin());
        const auto cards = picker->RolesInfo->object().getAllBelow<RoleInfoUI>();
        const auto spare = std::ranges::find_if(cards, isSpare);
        // Under another filter a missing spare card proves nothing, so the lesson gives up only
        // when all heroes are listed.
        if (spare == cards.end() && picker->filters->chosen() == 0)
            co_return complete(); // there is nobody to drag, so the lesson could never end

        const bool isTold = !TutorialState::TutorialPlaying; // what there is to know
        Mask->parent()->setActive(isTold);
        Finger->setActive(isTold);
        Mask->setActive(!picker->isDragging());
        Mask2->setActive(picker->isDragging());
        if (spare != cards.end()) {
            // Selects a card only if nothing visible is selected, so that the player's own choice
            // is left alone.
            if (const Object *chosen = EventSystem::selected(); !chosen || !chosen->isShown())
                EventSystem::select((*spare)->Join.get()); // Enter has led the player this far
            const Vec3 from = (*spare)->object().position(),
                       to = picker->places.at(size_t(EndPos))->object().position();
            // The finger rests on the card for 0.3 seconds, travels for 1 and rests on the place
            // for 0.3. At a time of 2.4 the remainder is 0.8, less 0.3 gives 0.5: halfway.
            Finger->setPosition(from + (to - from) * clamp(std::fmod(time, period) - 0.3f, 0, 1));
        }
        co_await nextFrame();
    }
}

// Where all places are taken, a new friend may have any of them.
void TeamGuide::DragFinsh(int from, int to)
{
    const bool isFull = from == HeroPicker::Roster && std::ranges::count(LineUp::ToPlayRole, nullptr) == 0;
    // With EndPos 1, a drop from the roster on place 1 ends the lesson, and one from place 1 back
    // onto itself does not. When all places are taken, a drop from the roster on place 2 will do
    // as well, but not one on Away.
    if (isShown() && from != to && (to == EndPos || (isFull && to != HeroPicker::Away)))
        complete();
}

void TeamGuide::complete()
{
    // Switching the guide off runs hidden(), which brings the Ready button back.
    object().setActive(false);
    EventSystem::select(nullptr); // the next enter goes on, and doesn't take the friend out again
    if (!teachExit.empty())
        HubServices::tutorialWanted(teachExit);
    // A lesson with a follow-up is recorded as Teach12, and the stage map looks for its value 2 to
    // start at the first chapter.
    TutorialRecord::SetTutorial(teachExit.empty() ? "Teach11" : "Teach12", 2);
}
