#include "economy/purchases/charge_goods.h"
#include "data/save/tutorial_record.h"
#include "economy/purchases/orders.h"
#include "engine/text/delimited.h"
#include "framework/core/m_debug.h"
#include "inventory/grants/grants.h"
#include "inventory/heroes/line_up.h"
#include "inventory/heroes/roster.h"
#include "sdk/domestic/l_qorvane.h"
#include <algorithm>

Event<int> ChargeGoods::bundlePaid, ChargeGoods::smallPackPaid, ChargeGoods::monthCardBought,
    ChargeGoods::valuePackBought, ChargeGoods::medalExpBought;
Event<> ChargeGoods::skarnelPaid, ChargeGoods::skinCardBought, ChargeGoods::loginTierBought;
Event<bool> ChargeGoods::medalAdvanced;

namespace {
using Goods = std::vector<GoodsInfo>;

struct Charge {
    int id;
    Goods goods;
    void (*effect)(Goods &goods) = nullptr; // comes first, and may add to them
    int pack = 0;                           // under which the tally counts it
};

template<int slot> constexpr auto smallPack = [](Goods &) { ChargeGoods::smallPackPaid(slot); };
template<int card> constexpr auto monthCard = [](Goods &) { ChargeGoods::monthCardBought(card); };
template<int pack> constexpr auto valuePack = [](Goods &) { ChargeGoods::valuePackBought(pack); };
template<bool super> constexpr auto medalTrack = [](Goods &) { ChargeGoods::medalAdvanced(super); };
template<int exp> constexpr auto medalExp = [](Goods &) { ChargeGoods::medalExpBought(exp); };
template<int slot> constexpr auto bundle = [](Goods &) { ChargeGoods::bundlePaid(slot); };
}

static Goods insteadOfXendrel()
{
    return HeroRoster::Instance().IsOwnRole(5010) ? Goods{{2010, 30}} : Goods();
}

static void giveXendrel(Goods &goods)
{
    goods = insteadOfXendrel();
    if (goods.empty())
        HeroRoster::Instance().RoleActivation(5010, 15, 2);
}

// Brings three heroes, one of whom becomes the leader. Who has them needn't choose a first hero any more.
static void giveCompany(Goods &)
{
    Grants::AddAllData(90008, 1, OUTPUTTYPE::充值);
    TutorialRecord::SetTutorial("FirstCG", 2);
    const auto leader = HeroRoster::Instance().FindRoleInRolelist(5016);
    for (int place : {1, 2}) // the line-up holds each hero once
        if (LineUp::ToPlayRole[size_t(place)] == leader)
            LineUp::ChangeToPlayList(place, LineUp::ToPlayRole[0]);
    LineUp::ChangeToPlayList(0, leader, true);
}

// What comes otherwise than its offer says, or has none. All others bring the goods of their offer.
static const Charge charges[] = {
    {1, {{18, 40}, {19, 40}, {5, 40}, {2, 40000}}, smallPack<0>, 90013},
    {2, {{2032, 100}, {200, 40}, {6, 20}, {2, 100000}}, smallPack<1>, 90014},
    {4, {{2032, 1000}, {24, 20}, {8, 40}}, smallPack<2>, 90015},
    {5, {}, giveXendrel, 90009},
    {8, {}, giveCompany, 90008},
    {10, {{1, 200}}, monthCard<0>, 90001},
    {12, {{7, 200}, {8, 200}, {18, 200}, {19, 200}}, nullptr, 90012},
    {15, {{1, 300}}, monthCard<1>, 90002},
    {16, {{1, 2176}}, bundle<0>},
    {19, {{1, 4096}}, bundle<1>},
    {22, {}, valuePack<3>, 7004},
    {23, {}, valuePack<2>, 7003},
    {25, {{1, 12416}}, bundle<2>},
    {26, {{1, 18816}}, bundle<3>},
    {27, {{1, 20736}}, bundle<4>},
    {28, {}, valuePack<0>, 7001},
    {29, {}, valuePack<1>, 7002},
    {35, {{1, 300}}, [](Goods &) { ChargeGoods::skinCardBought(); }},
    {36, {}, valuePack<9>},
    {37, {}, [](Goods &) { Grants::AddAllData(90042); }},
    {41, {{2032, 1000}, {24, 20}, {8, 40}}, smallPack<0>},
    {42, {{2032, 2500}, {24, 60}, {28, 60}}, smallPack<1>},
    {43, {{2032, 4000}, {26, 20}, {2, 100000}}, smallPack<2>},
    {44, {{2032, 5000}, {2175, 30}, {8, 80}}, smallPack<3>},
    {46, {{5052, 1}, {1, 1000}}, [](Goods &) { ChargeGoods::skarnelPaid(); }},
    {47, {{2197, 300}, {1, 1000}}},
    {52, {}, medalTrack<false>},
    {53, {}, medalTrack<true>},
    {54, {}, medalTrack<true>},
    {55, {}, medalExp<200>},
    {56, {}, medalExp<600>},
    {57, {}, medalExp<1000>},
    {61, {}, [](Goods &) { ChargeGoods::loginTierBought(); }},
    {62, {{2198, 100}, {2067, 300}, {24, 50}, {1, 500}, {2032, 5000}}},
    {75, {{1, 300}}},
};

static void addToTally(ChargeGoods::Tally &tally, int id, int count)
{
    const auto line = std::ranges::find(tally, id, &ChargeGoods::Tally::value_type::first);
    if (line == tally.end())
        tally.emplace_back(id, count);
    else
        line->second += count;
}

ChargeGoods::Preview ChargeGoods::preview(int chargeId)
{
    const Charge *charge = std::ranges::find(charges, chargeId, &Charge::id);
    if (charge == std::end(charges))
        return {previewUnlisted ? previewUnlisted(chargeId) : Goods()};
    return {charge->effect == giveXendrel ? insteadOfXendrel() : Grants::asTheyCome(charge->goods),
            charge->pack};
}

void ChargeGoods::give(int chargeId, Tally &tally)
{
    const Charge *charge = std::ranges::find(charges, chargeId, &Charge::id);
    if (charge == std::end(charges)) {
        for (const GoodsInfo &each : giveUnlisted ? giveUnlisted(chargeId) : Goods())
            addToTally(tally, each.Type, each.Num);
        return;
    }
    Goods goods = charge->goods;
    if (charge->effect)
        charge->effect(goods);
    if (charge->pack)
        addToTally(tally, charge->pack, 1);
    for (const GoodsInfo &each : goods) {
        const GoodsInfo got = Grants::give(each, OUTPUTTYPE::充值);
        addToTally(tally, got.Type, got.Num);
        MDebug::Log(formatted("增加{0}计费点的物品：{1}*{2}个", {chargeId, got.Type, got.Num}));
    }
}

void ChargeGoods::give(const Order &order, Tally &tally)
{
    if (order.promised.empty())
        return give(order.charge, tally);
    for (const std::string &entry : split(order.promised, ","))
        if (const auto parts = split(entry, "_"); parts.size() >= 3 && parts[0] == "1")
            addToTally(tally, toInt(parts[1]).value_or(0), toInt(parts[2]).value_or(0));
    LQorvane::Instance()->grantDiscount(order.promised);
}
