/*
 * Lets the player put together a team by dragging cards, tapping them or tapping places. Each of
 * these ends in drop(), which works out the wanted team with after() and hands it to changed()
 * only if it differs. The hero in hand is CurrRoleData, and isDrag tells whether it is being
 * dragged or merely waits for a place. refresh() redraws everything from the team, the roster and
 * these two. The roster list, the filters, the removal area and the sure button are optional.
 */
#include "ui/stages/hero_picker.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/time.h"
#include "engine/ui/event_system.h"
#include "engine/ui/scroll_view.h"
#include "framework/core/m_debug.h"
#include "inventory/heroes/growth.h"
#include "inventory/heroes/rows.h"
#include "inventory/heroes/skins.h"
#include "shell/hub/displays.h"
#include "ui/kit/kit.h"

COMPONENT(RoleInfoUI)
COMPONENT(HeroPlace)
COMPONENT(HeroPicker)

// Each form of the hero with several has a level and stars of its own.
static const HeroData &growthOf(const HeroData &hero)
{
    const auto form = hasForms(hero) && hero.isOwn ? HeroSkins::FindSkinInfo(hero.RoleID) : nullptr;
    return form ? *form : hero;
}

static void showInCell(ItemCell &cell, const HeroData &hero)
{
    cell.show(hero);
    cell.stars->show(growthOf(hero).Quality);
    cell.level->set(hero.isOwn ? toText(growthOf(hero).Level) : "");
}

// --- Cards and places

void RoleInfoUI::show(const HeroData &hero, State now)
{
    state = now;
    showInCell(*HeadImage, hero);
    HeadImage->setGrey(state == Missing || state == Refused);
    // Leans on the order of State: everything from InTeam on is ticked.
    HeadImage->setTicked(state >= InTeam);
    if (NumSlider)
        showDetails(hero);
}

void RoleInfoUI::showDetails(const HeroData &hero)
{
    constexpr int mostStars = 6;
    const int fragments = HeroGrowth::getNumofDebris(hero);
    // An owned hero collects for the next star, one not yet owned for its first call: with Quality
    // 3 the row is 4 or 3.
    const auto goal = HeroGrowth::getRoleQualityData(hero.Quality + hero.isOwn);
    // At least one fragment is asked for, so a row that needs 0 does not offer the call to a
    // player who has none.
    const bool canBeCalled = !hero.isOwn && goal && fragments >= std::max(1, goal->Need);

    HeadImage->setDot(hero.isOwn && hero.IsNewRole);
    Tag->setSprite(HubDisplays::Tags[hero.AttackType]);
    Race->setSprite(HubDisplays::Races[hero.Species]);
    NumSlider->setVisible(goal && !(hero.isOwn && hero.Quality >= mostStars));
    if (goal)
        NumSlider->show(fragments, goal->Need);
    Join->setActive(state == Free);
    Leave->setActive(state == InTeam);
    Call->setActive(canBeCalled);
}

void HeroPlace::show(const TeamRules::Hero &hero, bool leads)
{
    if (cell)
        hero ? showInCell(*cell, *hero) : cell->showEmpty();
    if (cell && hero && leads)
        cell->setTag(text("team_leader"));
    Tag->setVisible(hero != nullptr);
    if (hero)
        Tag->setSprite(HubDisplays::Tags[hero->AttackType]);
    Plus->setActive(!hero);
    // A place without a stand has no model, name, level or stars to fill, so the rest is skipped.
    if (!stand)
        return;

    const Object *model = hero ? HubDisplays::GetRoleModel(hero->RoleModel) : nullptr;
    stand->show(model);
    ModelInfo->setActive(hero != nullptr);
    Lead->setActive(!leads);
    if (hero) {
        Name->set(hero->LRoleName());
        Level->set(text("kit_level", hero->Level));
        Star->show(growthOf(*hero).Quality);
    }
}

// --- What is shown

void HeroPicker::show(Team members, std::vector<Hero> all)
{
    team = std::move(members);
    roster = std::move(all);
    // Pads the team with empty heroes, or cuts it, so that an index into the team is also an index
    // into the places.
    team.resize(places.size());
    refresh();
}

void HeroPicker::refresh()
{
    for (size_t place = 0; place < team.size(); ++place) {
        places[place]->show(team[place], place == 0);
        // Tries the move out without making it: an arrow appears only where the hero in hand would
        // change the team. Dropping it where it already stands would not, so that place has none.
        places[place]->Arrow->setActive(CurrRoleData && after(CurrRoleData, int(place)) != team);
    }
    if (Delet)
        Delet->setActive(isDrag && mayLeave(TeamRules::placeOf(team, CurrRoleData)));
    if (sure)
        setReady(*sure, std::ranges::any_of(team, [](const Hero &hero) { return hero != nullptr; }));
    if (!RolesInfo)
        return;

    const int attackType = filters ? filters->chosen() : 0;
    // Card indices in the press and tap methods refer to this filtered list and not to the roster.
    // Type 0 filters nothing.
    listed = roster;
    std::erase_if(listed, [&](const Hero &hero) { return attackType && hero->AttackType != attackType; });
    RolesInfo->fill<RoleInfoUI>(listed, [&](RoleInfoUI &card, const Hero &hero) {
        const int place = TeamRules::placeOf(team, hero);
        const Verdict verdict = judge ? judge(*hero) : Verdict();
        // The first match wins: a hero not owned is Missing even if the judge refuses it too, and
        // a refused one is not shown as part of the team.
        card.show(*hero, !hero->isOwn      ? RoleInfoUI::Missing
                         : verdict.refusal ? RoleInfoUI::Refused
                         : place < 0       ? RoleInfoUI::Free
                         : mayLeave(place) ? RoleInfoUI::InTeam
                                           : RoleInfoUI::Leads);
        if (judge)
            card.HeadImage->setTag(verdict.tag);
    });
}

void HeroPicker::BtnOfSortLable(int id)
{
    filters->choose(id);
    refresh();
    RolesInfo->reveal(0);
}

void HeroPicker::hidden()
{
    if (filters)
        filters->choose(0);
    CurrRoleData = nullptr;
    isDrag = false;
    ModelRolesObject->hide();
    if (RolesInfo)
        RolesInfo->get<ScrollView>()->horizontal = true;
}

// --- The rules

bool HeroPicker::refuses(const Hero &hero) const
{
    // Only a hero from outside the team is judged; those already in it may change places or leave.
    const char *why = judge && TeamRules::placeOf(team, hero) < 0 ? judge(*hero).refusal : nullptr;
    if (why)
        toast(why);
    return why;
}

HeroPicker::Team HeroPicker::after(const Hero &hero, int to) const
{
    if (needsLeader)
        return to == Away ? TeamRules::without(team, hero) : TeamRules::with(team, hero, to);
    Team wanted = team;
    // The hero's old place is looked up in the unchanged team and gets whoever was displaced. With
    // A, B, none, moving A to place 1 gives B, A, none. A hero from the roster has no old place,
    // so the displaced one drops out; Away leaves the old place empty.
    const Hero displaced = to == Away ? nullptr : std::exchange(wanted.at(size_t(to)), hero);
    if (const int from = TeamRules::placeOf(team, hero); from >= 0)
        wanted[size_t(from)] = displaced;
    return wanted;
}

// --- Dragging

void HeroPicker::PressCard(int index)
{
    if (const Hero &hero = listed.at(size_t(index)); hero->isOwn)
        press(hero, Roster);
}

void HeroPicker::PressPlace(int place)
{
    if (const Hero &hero = team.at(size_t(place)))
        press(hero, place);
}

void HeroPicker::press(const Hero &hero, int from)
{
    if (isDrag)
        return;
    // Ends the watch over an earlier press, so that two routines never carry a hero at once. The
    // new one takes its own copy of the hero, because refresh() refills the list that the
    // reference may come from.
    following.stop();
    following = start(follow(hero, from));
}

// A card comes loose when it is held or pulled out of the roster; a pull along the roster scrolls that
// instead.
Routine HeroPicker::follow(Hero hero, int from)
{
    constexpr float holdTime = 0.2f, pull = 15, slip = 10;
    const Vec2 pressed = EventSystem::position();
    for (float time = 0;; time += Time::delta) {
        co_await nextFrame();
        const Vec2 way = EventSystem::position() - pressed;
        // Tested before the pull: 12 across and 20 up in the same frame still counts as scrolling.
        // A press that ends before the card is loose does nothing here and is left to the taps.
        if (!EventSystem::isHeld() || (from == Roster && std::abs(way.x) >= slip))
            co_return;
        // A card needs more than 0.2 seconds or more than 15 upwards or downwards. From a place
        // only distance counts, in any direction.
        if (from == Roster ? time > holdTime || std::abs(way.y) > pull : way.length() > pull)
            break;
    }

    BeginDragModel(hero);
    while (EventSystem::isHeld()) {
        ModelRolesObject->object().setPosition({EventSystem::position().x, EventSystem::position().y, 0});
        co_await nextFrame();
    }
    EndDragModel(hero, from);
}

void HeroPicker::BeginDragModel(const Hero &hero)
{
    hold(hero, true);
    lifted();
}

void HeroPicker::EndDragModel(const Hero &hero, int from)
{
    drop(hero, from, targetAt(EventSystem::position(), from));
}

void HeroPicker::hold(const Hero &hero, bool isDragged)
{
    CurrRoleData = hero;
    isDrag = isDragged;
    ModelRolesObject->setVisible(isDrag);
    if (isDrag)
        showInCell(*ModelRolesObject, *hero);
    // The roster must not scroll under a card that is being dragged.
    if (RolesInfo)
        RolesInfo->get<ScrollView>()->horizontal = !isDrag;
    refresh();
}

int HeroPicker::targetAt(Vec2 onCanvas, int otherwise) const
{
    // The removal area comes first, so it wins where it overlaps a place. Outside all targets the
    // answer is where the hero came from, which drop() treats as no move.
    if (Delet && Delet->isShown() && Delet->get<RectTransform>()->contains(onCanvas))
        return Away;
    for (size_t place = 0; place < places.size(); ++place)
        if (places[place]->get<RectTransform>()->contains(onCanvas))
            return int(place);
    return otherwise;
}

void HeroPicker::drop(Hero hero, int from, int to)
{
    MDebug::Log("开始位置：", from, "结束位置：", to);
    // Empties the hand before the team changes, so that the redraw shows no arrows or dragged
    // card. The hero is taken by value because TapPlace() passes CurrRoleData itself, which is
    // cleared here.
    hold(nullptr, false);
    // The judge is asked only when there is a real move, so putting a card back brings up no
    // message. dropped() runs whatever the outcome.
    const Team wanted = to == from || refuses(hero) ? team : after(hero, to);
    if (wanted != team)
        changed(wanted);
    dropped(from, to);
}

// --- Taps and keys

void HeroPicker::TapCard(int index)
{
    if (isDrag)
        return;
    const Hero hero = listed.at(size_t(index));
    // A listener for taps replaces the usual joining and leaving altogether.
    tapped.empty() ? ToggleCard(index) : tapped(hero);
}

void HeroPicker::ToggleCard(int index)
{
    const Hero hero = listed.at(size_t(index));
    if (isDrag || !hero->isOwn || refuses(hero))
        return;
    if (const int place = TeamRules::placeOf(team, hero); place >= 0) {
        constexpr double run = 1; // seconds: quick taps on "Add" mean one deed, though "Rest" comes up there
        // A hero brought in at 10.0 ignores a tap at 10.6 and leaves on one at 11.2. Any other
        // member leaves at once.
        if (hero != newcomer || Time::sinceStart - broughtInAt > run)
            drop(hero, place, Away);
        return;
    }
    // Looking for an empty hero finds a free place.
    if (const int free = TeamRules::placeOf(team, nullptr); free >= 0) {
        newcomer = hero;
        broughtInAt = Time::sinceStart;
        return drop(hero, Roster, free);
    }
    // With a full team the hero waits in hand, without a drag, until TapPlace() gives it a place.
    // A second tap on its card puts it back.
    hold(hero == CurrRoleData ? nullptr : hero, false);
    if (CurrRoleData)
        toast(fullTip);
}

void HeroPicker::TapPlace(int place)
{
    if (isDrag)
        return;
    // A waiting hero goes first, even if the place is taken. Otherwise a tap sends the member
    // away, unless the team needs a leader; then the tap is passed on to the listeners. An empty
    // place beside a roster only explains what to do.
    if (CurrRoleData)
        drop(CurrRoleData, Roster, place);
    else if (const Hero hero = team.at(size_t(place)); hero && !needsLeader)
        drop(hero, place, Away);
    else if (hero || !RolesInfo)
        tapped(hero);
    else
        toast("team_how");
}

void HeroPicker::MakeLeader(int place)
{
    // For the one who already leads, source and target are both 0, so the team stays as it is.
    if (const Hero &hero = team.at(size_t(place)); hero && !isDrag)
        drop(hero, place, 0);
}
