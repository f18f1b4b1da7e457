#pragma once
#include "engine/core/component.h"
#include "features/stages/team_rules.h"
#include "ui/kit/fwd.h"

// A hero of the roster. A mode shows its face alone; the line-up has all heroes of the game, and what each
// lacks.
class RoleInfoUI final : public Component {
public:
    Ref<ItemCell> HeadImage;
    Ref<Image> Tag, Race;
    Ref<ProgressBar> NumSlider; // fragments, towards the hero or its next star
    Ref<Object> Join, Leave, Call;
    FIELDS(HeadImage, Tag, Race, NumSlider, Join, Leave, Call)

    enum State { Missing, Free, Refused, InTeam, Leads };
    void show(const HeroData &hero, State state);
    bool mayJoin() const { return state == Free; }

private:
    void showDetails(const HeroData &hero);
    State state = Missing;
};

// One place of a team. Its template has a cell, or a stand with a plate; what it lacks is left out.
class HeroPlace final : public Component {
public:
    Ref<ItemCell> cell;
    Ref<ModelStand> stand;
    Ref<Text> Name, Level;
    Ref<Image> Tag;
    Ref<Stars> Star;
    Ref<Object> ModelInfo, Plus, Lead, Arrow, heroDot;
    FIELDS(cell, stand, Name, Level, Tag, Star, ModelInfo, Plus, Lead, Arrow, heroDot)

    void show(const TeamRules::Hero &hero, bool leads);
};

// Lets the player put a team together: by dragging heroes from the roster onto its places, between these and
// off them, or with buttons alone. The window says what there is, and hears what the player wants:
//
//     whileShown(picker->changed, [this](const Team &team) { save(team), refresh(); });
//     picker->show(team, roster);
//
// The parts <heroPicker> (stands and roster) and <teamCells> (a row of cells) are its two looks; a mode's
// <readyWindow> has the first.
class HeroPicker final : public Component {
public:
    using Hero = TeamRules::Hero;
    using Team = TeamRules::Team;
    static constexpr int Roster = -1, Away = 100; // where a hero comes from or goes to, beside the places

    std::vector<Ref<HeroPlace>> places;
    Ref<ItemCell> ModelRolesObject; // follows the finger
    Ref<CellList> RolesInfo;        // none: the members only change places
    Ref<Tabs> filters;              // all, then by attack type
    Ref<Object> Delet;              // who is dropped on it leaves the team
    Ref<Object> sure;               // the button that sends the team out: not ready while that is empty
    bool needsLeader = true;        // otherwise the first place may be emptied like any other
    std::string fullTip = "team_replace";
    FIELDS(places, ModelRolesObject, RolesInfo, filters, Delet, sure, needsLeader, fullTip)

    // What a mode's rules say of a hero of the roster: words on its card, and the key of why it may not go.
    struct Verdict {
        std::string tag{};
        const char *refusal = nullptr;
    };
    std::function<Verdict(const HeroData &)> judge;

    void show(Team team, std::vector<Hero> roster = {});
    bool isDragging() const { return isDrag; }

    Event<const Team &> changed;
    Event<const Hero &> tapped; // without a listener, a tap on a card is one on its button
    Event<> lifted;
    Event<int /*from*/, int /*to*/> dropped; // also when that changed nothing

    void BtnOfSortLable(int id);
    void PressCard(int index);
    void TapCard(int index);
    void ToggleCard(int index); // joins or leaves; in a full team the player then chooses whom it replaces
    void PressPlace(int place);
    void TapPlace(int place);
    void MakeLeader(int place);
    OPERATIONS(BtnOfSortLable, PressCard, TapCard, ToggleCard, PressPlace, TapPlace, MakeLeader)

    void hidden() override;

private:
    void refresh();
    bool mayLeave(int place) const { return place >= int(needsLeader); }
    bool refuses(const Hero &hero) const;
    Team after(const Hero &hero, int to) const;
    void press(const Hero &hero, int from);
    Routine follow(Hero hero, int from);
    void BeginDragModel(const Hero &hero);
    void EndDragModel(const Hero &hero, int from);
    void hold(const Hero &hero, bool isDragged); // none lets go
    int targetAt(Vec2 onCanvas, int otherwise) const;
    void drop(Hero hero, int from, int to);

    Team team;
    std::vector<Hero> roster, listed;
    Hero CurrRoleData; // dragged, or waiting for a tap on a place
    bool isDrag = false;
    Hero newcomer; // the latest one whom a tap has brought in
    double broughtInAt = 0;
    RunningRoutine following;
};
