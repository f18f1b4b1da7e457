// How the arena's windows show players and their teams. What a template lacks of a view is left out.
#pragma once
#include "engine/core/component.h"
#include "inventory/goods_info.h"
#include "ui/kit/fwd.h"

struct HeroData;
struct MultiHeroData;
struct Role_Info;
struct UserData;

namespace pvp {
void OpenWattingWindow(bool isWaiting); // the veil, which gives up by itself
void showAdvert(int position);
void showFailure(const std::string &words, std::function<void()> then = nullptr);
std::string levelText(int level);
} // namespace pvp

// A portrait, with the badge of a VIP.
class PlayerHead final : public Component {
public:
    Ref<Image> HeadImage, headBox;
    Ref<Text> vipLevel;
    FIELDS(HeadImage, headBox, vipLevel)

    void show(const std::string &icon, int vip);
};

// A line of a ranking.
class PVPPlayerInfo final : public Component {
public:
    Ref<PlayerHead> head;
    Ref<Image> RankImage, vipLineBg, RankSign;
    Ref<Text> Rank, Name, Detail, Score;
    Ref<CellList> heroes;
    FIELDS(head, RankImage, vipLineBg, RankSign, Rank, Name, Detail, Score, heroes)

    // At first it has neither grade nor heroes. Rank 0 is none.
    void show(const UserData &user, int rank, const std::string &detail, const std::string &score);
    void showGrade(int grade);
    void showTeam(const UserData &user);
    void showHeroes(const std::vector<Role_Info> &shown);
};

// How a player stands in the duels.
class RankInfo final : public Component {
public:
    Ref<Image> RankSign;
    Ref<Text> RankDescrib;
    Ref<FactLine> Rank, Score, WinRate, WinningStreak;
    FIELDS(RankSign, RankDescrib, Rank, Score, WinRate, WinningStreak)

    void show(const UserData &user);
};

// A hero on a pedestal.
class PVPFightPlayerClass final : public Component {
public:
    Ref<ModelStand> ModelParent;
    Ref<Image> Tag;
    Ref<Text> RoleName, Level;
    Ref<Stars> Star;
    FIELDS(ModelParent, Tag, RoleName, Level, Star)

    void show(const Role_Info &hero); // empty for one that the game does not know
};

// A player with the whole team.
class PVPReadyFightClass final : public Component {
public:
    Ref<PlayerHead> head;
    Ref<Text> Name, userLevel, Power;
    Ref<CellList> FightPlayer;
    FIELDS(head, Name, userLevel, Power, FightPlayer)

    void show(const UserData &user);
};

// A hero of the arena of three, with its health and its uses.
class MultiPvpHero final : public Component {
public:
    Ref<ItemCell> head;
    Ref<ProgressBar> Hp;
    FIELDS(head, Hp)

    void show(const HeroData &hero, const MultiHeroData &state);
};

// What one place of a list wins.
class PrizeRow final : public Component {
public:
    Ref<Text> For;
    Ref<ItemCell> Sign; // hidden, unless its list has one for each place
    Ref<CellList> Goods;
    Ref<Object> Won, Lit, Aim;
    FIELDS(For, Sign, Goods, Won, Lit, Aim)

    enum State { Ahead, Current, Reached };
    // With its medal. The player's own is lit, and the next one to reach is marked; -1: not the player's
    // list.
    void showTier(int tier, const std::vector<GoodsInfo> &goods, int own);
    void show(const std::string &words, const std::vector<GoodsInfo> &goods, State state = Ahead);
};

// The time until the season ends, in the Text beside it.
class SettlementClock final : public Component {
public:
    int lastHour = 23;
    FIELDS(lastHour)

    void shown() override { frame(); }
    void frame() override;
};
