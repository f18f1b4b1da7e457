#include "ui/offers/offer_card.h"
#include "data/clock/occasion.h"
#include "data/clock/time_data_manager.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/items.h"
#include "data/tables/rows/skills.h"
#include "data/tables/table_text.h"
#include "economy/offers/offers.h"
#include "economy/purchases/pay_manager.h"
#include "engine/text/amounts.h"
#include "engine/ui/gold_button.h"
#include "engine/ui/layout.h"
#include "engine/world/pose.h"
#include "framework/text/compent_language_set.h"
#include "inventory/grants/grants.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/heroes/skill_data_manager.h"
#include "shell/hub/displays.h"
#include "ui/heroes/get_hero_args.h"
#include "ui/kit/kit.h"
#include "windows/ui_manager_base.h"

COMPONENT(OfferCard)

// Midnight may have taken the last card of a pop-up.
static void closeWhenEmpty(Panel &window)
{
    if (window.isShown() && isPopUp(window.CurrentPanelName) && !window.object().getBelow<OfferCard>())
        window.HidePanelSelf();
}

// What is sold on some days only has no card on the others.
void OfferCard::created()
{
    const Occasion *occasion = payItem ? Offers::of(payItem).occasion() : nullptr;
    if (!occasion)
        return;
    const auto comeOrGo = [this, occasion] { setVisible(occasion->runs()); };
    TimeDataManager::newDay.listen(*this, [this, comeOrGo] {
        comeOrGo();
        if (const auto window = object().getAbove<Panel>())
            closeWhenEmpty(*window);
    });
    comeOrGo();
}

void OfferCard::shown()
{
    if (payItem)
        show(Offers::of(payItem));
}

void OfferCard::Buy()
{
    sellOffer(Offers::of(payItem), [card = Ref(*this)](const OfferReceipt &) {
        if (!card || !card->isShown())
            return;
        card->shown();
        for (const Call &call : std::vector(card->onSold))
            call(card->object());
    });
}

void OfferCard::show(const Offer &offer)
{
    showHeroes(offer.heroes());
    showGoods(offer.goodsNow());
    if (Note && offer.hasOwnedHero())
        note("offers_has_hero");
    Price->set(offer.price());
}

void OfferCard::showGoods(const std::vector<GoodsInfo> &goods)
{
    if (!Wares)
        return;
    Wares->fill<ItemCell>(goods, [this](ItemCell &cell, const GoodsInfo &each) {
        cell.show(each.Type, Offers::isHero(each.Type) ? 0 : each.Num, each.Quality);
        const auto fragment = namesHeroes ? DataManager::Items.find(each.Type) : nullptr;
        if (!fragment)
            return;
        cell.caption->set(HeroRows::FindRoleNotClone(fragment->ForRoleID)->LRoleName());
        cell.count->set(text("offers_fragments", each.Num));
    });
}

void OfferCard::showHeroes(const std::vector<int> &ids)
{
    if (Picture)
        Picture->setVisible(ids.empty());
    if (!Figures)
        return;
    Figures->fill<ModelStand>(ids, [](ModelStand &stand, int id) {
        stand.show(HubDisplays::GetRoleModel(HeroRows::FindRoleNotClone(id)->RoleModel));
        stand.feel(Mood::Happy);
    });
}

void OfferCard::showHero(int id, const Offer &offer)
{
    show(offer);
    showHeroes({id});
    std::vector<GoodsInfo> goods = offer.goodsNow();
    if (!std::ranges::count(goods, id, &GoodsInfo::Type) &&
        !std::ranges::count(offer.heroes(), id)) // he comes with a VIP level
        goods.insert(goods.begin(), Grants::insteadOfOwned({id, 1}));
    showGoods(goods);
    if (!Skills)
        return;
    const auto hero = HeroRows::FindRoleNotClone(id);
    const size_t room = 4 - std::min<size_t>(goods.size(), 4);
    Skills->fill<ItemCell>(std::min(hero->Skill.size(), room), [&](ItemCell &cell, int i) {
        const auto skill = SkillDataManager::GetSkillBaseInfo(hero->Skill[size_t(i)]);
        skill ? cell.show({Sprite(skill->Icon), tableText(skill->Name), 1}) : cell.showEmpty();
    });
}

void OfferCard::note(const std::string &key)
{
    Note->show(key);
}

void OfferCard::recommend()
{
    Light->setActive(true);
    Best->setActive(true);
    Till->page(ForSale)->get<GoldButton>()->means = GoldButton::Best;
}

void OfferCard::setState(State state)
{
    Till->show(state);
    if (state == Sold)
        for (const Ref<Object> &mark : {Light, Best})
            if (mark)
                mark->setActive(false);
}

COMPONENT(Invitation)

void Invitation::created()
{
    if (payItem)
        Price->set(Offers::of(payItem).price());
    if (box)
        Price->set(text("offers_from", PayManager::priceOf(box)));
}

bool Invitation::isOpen() const
{
    const std::vector<int> heroes = payItem ? Offers::of(payItem).heroes() : std::vector<int>();
    return heroes.size() != 1 || !HeroRoster::Instance().IsOwnRole(heroes.front());
}

void showCurrencyPacks(CellList &packs, int currency, std::span<const int> counts)
{
    const std::string heap = currency == Currencies::Diamond ? "offers_diamonds" : "offers_gold";
    packs.fill<OfferCard>(counts, [&](OfferCard &card, int count) {
        const auto size = std::ranges::count_if(counts, [=](int other) { return other < count; });
        card.show(Offers::of(currency, count));
        card.Picture->setSprite(heap + toText(int(size)));
        const float scale = 0.8f + 0.35f * float(size) / float(counts.size()); // more looks like more
        card.Picture->object().setLocalScale({scale, scale, 1});
        card.Title->set(toText(count));
        if (const auto once = card.object().find("More/Before/Once")) // of two for one
            once->get<Text>()->set(amountText(count / 2) + " ×2");
        if (size + 1 == std::ssize(counts)) { // the largest heap costs the least for each piece
            card.recommend();
            card.object().getOrAdd<LayoutElement>().flexible.x = 1.5f;
            card.Picture->object().setLocalScale({1.25f, 1.25f, 1});
        }
    });
}

void presentHeroes(const std::vector<int> &ids, PanelName next)
{
    if (ids.empty())
        return;
    GetHeroArgs::role = HeroRoster::Instance().FindRoleInRolelist(ids.back());
    GetHeroArgs::OnShow(next, ids.size() > 1);
    UIManagerBase::Instances->OpenPanel(PanelName::GetHero);
}
