/*
 * Fills the windows that give goods for a video each time they open, and answers their buttons.
 * What a window shows comes from VideoOffer under a position, and most play buttons hand that same
 * position to watch(), which sells the offer and hides the window once it was granted. Several
 * windows read their subject from state outside them, such as luckyPosition, AdType, SupportType
 * or onTaken, so it has to be set before they open. The stall and the revival do without watch():
 * the stall sells by itself and stays open, the revival acts at once.
 */
#include "ui/videos/reward_windows.h"
#include "data/clock/time_data_manager.h"
#include "data/stages/fight_setup.h"
#include "data/tables/rows/heroes.h"
#include "economy/stamina/energys_manager.h"
#include "economy/videos/special_ad_data_manager.h"
#include "economy/videos/video_offers.h"
#include "economy/videos/video_play_manager.h"
#include "engine/core/time.h"
#include "engine/ui/gold_button.h"
#include "framework/core/m_debug.h"
#include "inventory/goods_look.h"
#include "inventory/heroes/growth.h"
#include "inventory/heroes/line_up.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/window_pages.h"
#include "shell/hub/displays.h"
#include "shell/main_menu/start_pop_ups.h"
#include "ui/kit/kit.h"
#include "ui/results/normal_fail_panel.h"

WINDOW(AdsMainManager, AdsMain_Window)
WINDOW(AdsLuckyManager, AdsLucky_Window)
WINDOW(AdsEnergyManager, AdsEnergy_Window)
WINDOW(WatchAdForRewardManager, WatchADForReward_Window)
WINDOW(AdsEgySupManager, AdsEgySup_Window)
WINDOW(Universal_Window, Universal_Window)
WINDOW(SSHeroBoostADGiftManager, SSHeroBoostADGift_Window)
WINDOW(ADGoodWindow, ADGood_Window)
WINDOW(AdsReliveManager, AdsRelive_Window)

static void showVideoGoods(CellList &cells, VideoPosEnum position)
{
    const std::vector<GoodsInfo> goods = VideoOffer::at(position).goods();
    cells.showGoods(goods);
    // A single gift has nothing to be compared with, so its cell stays as showGoods drew it.
    if (goods.size() < 2)
        return;
    const auto rarest = rarestOf(goods, &GoodsInfo::Type);
    // Cells and goods share their index. The others get scale 1 explicitly, so that a cell
    // enlarged in an earlier showing does not stay large.
    for (int i = 0; i < cells.count(); ++i) {
        const ItemCell &piece = *cells.cell<Object>(i).find("Piece")->get<ItemCell>();
        piece.icon->object().setLocalScale(i == rarest ? Vec3{1.2f, 1.2f, 1} : Vec3{1, 1, 1});
        if (goods[size_t(i)].Num == 1) // the others beside it tell theirs
            piece.count->set("1");
    }
}

// One thing, and how many of it in large.
static void showVideoGift(CellList &cells, Text &gain, VideoPosEnum position)
{
    showVideoGoods(cells, position);
    // Only the first of the goods is told, so the offer must not be empty. A first gift of 30
    // reads "+30".
    gain.set("+" + toText(VideoOffer::at(position).goods().front().Num));
}

// Where nobody counts the views, there is nothing to tell.
static void showViewsLeft(Text &line, VideoPosEnum position)
{
    const int left = VideoPlayManager::GetPanelRemainVideoTimes(position);
    line.set(text("kqe_236") + ": " + toText(left) + text("kqe_237"));
    // A negative number stands for views that are not counted. Zero still shows, so the player
    // sees that none are left.
    line.object().setActive(left >= 0);
}

// --- The opening video

void AdsMainManager::_OnEnable()
{
    showVideoGoods(*rewardUIList, VideoPosEnum::开场视频);
}

void AdsMainManager::BtnPlay()
{
    // The next offers of the menu go along as gainsClosed, so they are left to the sale and not
    // opened here.
    watch(VideoPosEnum::开场视频, nullptr, StartPopUps::OpenFirstActivity);
}

// Leaving without a video calls the same follow-up directly, or the menu's offers would end here.
void AdsMainManager::BtnOfExit()
{
    HidePanelSelf();
    StartPopUps::OpenFirstActivity();
}

// --- A lucky find

void AdsLuckyManager::_OnEnable()
{
    OpenAdsLuckyWindow(SpecialAdDataManager::luckyPosition);
}

void AdsLuckyManager::OpenAdsLuckyWindow(VideoPosEnum position)
{
    using enum VideoPosEnum;
    // Kept for BtnPlay, so that the video watched is the one whose goods are shown.
    videoPos = position;
    title->set(text(position == 幸运航空港视频     ? "ch_005"
                    : position == 幸运无限挑战视频 ? "ch_007"
                                                   : "ch_006"));
    showVideoGoods(*rewardUIList, position);
}

// --- Stamina, a stone, fragments

void AdsEnergyManager::_OnEnable()
{
    showVideoGift(*goods, *gain, VideoPosEnum::体力补充);
    const int now = EnergysManager::GetEnergys();
    // The gift is added with no limit: 50 now and a gift of 30 give 50 and 80.
    stamina->set(now, now + VideoOffer::at(VideoPosEnum::体力补充).goods().front().Num);
    showViewsLeft(*PlayCountUI, VideoPosEnum::体力补充);
}

namespace {
// Keeps the position and its texts together, so that what is shown and what is watched come from
// one choice.
struct FreeReward {
    VideoPosEnum position;
    const char *title, *descript;

    static FreeReward of(FreeADType type)
    {
        // Whatever is not stamina counts as the light stone.
        return type == FreeADType::体力 ? FreeReward{VideoPosEnum::免费体力, "ch_003", "ch_004"}
                                        : FreeReward{VideoPosEnum::免费光之石, "ch_001", "ch_002"};
    }
};
}

void WatchAdForRewardManager::_OnEnable()
{
    const FreeReward reward = FreeReward::of(AdType);
    title->set(text(reward.title));
    about->set(text(reward.descript));
    FreeStamina->setActive(AdType == FreeADType::体力);
    showVideoGoods(*goods, reward.position);
    const auto gift = VideoOffer::at(reward.position).goods().front();
    gain->set(GoodsLook::of(gift.Type).name + " ×" + toText(gift.Num));
}

void WatchAdForRewardManager::BtnOfWatchAd()
{
    // AdType is read again here and not remembered from the opening, so it must not change while
    // the window is shown.
    watch(FreeReward::of(AdType).position);
}

void Universal_Window::_OnEnable()
{
    // Takes the callback out of the shared place and leaves null there, so a later opening that
    // sets none does not run this one again.
    SetData(std::exchange(UniversalVideo::onTaken, nullptr));
    showVideoGift(*goods, *gain, VideoPosEnum::团队万能碎片);
}

// --- Support

static bool isSupportForSale()
{
    return SupportVideo::SupportType != VideoPosEnum::荣誉币支援;
}

void AdsEgySupManager::_OnEnable()
{
    (SupportType == VideoPosEnum::钻石支援   ? IsShowDia
     : SupportType == VideoPosEnum::金币支援 ? IsShowCoin
                                             : IsShowHor) = true;
    showVideoGift(*goods, *gain, SupportType);
    currency->setSprite(GoodsLook::of(VideoOffer::at(SupportType).goods().front().Type).icon);
    showViewsLeft(*PlayCountUI, SupportType);
    // Has to follow showViewsLeft, which would switch the line on again.
    if (isSupportForSale())
        PlayCountUI->object().setActive(false);
    // The words match what BtnOfClose does: go to the store, or just close.
    closeButtonText->set(text(isSupportForSale() ? "qy_teach_156" : "kqe_60"));
}

void AdsEgySupManager::BtnOfClose()
{
    HidePanelSelf();
    if (!isSupportForSale())
        return;
    // Set before the page opens, and in both cases: for diamonds it becomes false, which clears an
    // earlier choice of gold.
    ChargePage::opensOnGold = SupportType == VideoPosEnum::金币支援;
    ShowPanel(PanelName::ChargePanel_Window);
}

// --- A great hero's fragments

void SSHeroBoostADGiftManager::_OnEnable()
{
    MDebug::Log("CloseAdsCountOneDays:" + toText(SpecialAdDataManager::record().CloseAdsCountOneDays));
    // The reward must name a hero in the table, for the row is used at once for model, name and
    // way.
    const auto hero = HeroRows::FindRoleNotClone(SpecialAdDataManager::GetAdsReward(1));
    model->show(HubDisplays::GetRoleModel(hero->RoleModel));
    heroName->set(hero->LRoleName());
    showVideoGoods(*goods, VideoPosEnum::SS级英雄助力广告礼包);
    showWay(baseIdOf(*hero));
    start(countDown());
}

void SSHeroBoostADGiftManager::showWay(int heroId)
{
    const auto hero = HeroRoster::Instance().FindRoleInRolelist(heroId);
    // isOwn adds one to the quality: a hero owned at quality 3 aims at the data of 4, one still
    // unowned at that of 3. A hero missing from the roster has no goal.
    const auto goal = hero ? HeroGrowth::getRoleQualityData(hero->Quality + hero->isOwn) : nullptr;
    const int owned = hero ? HeroGrowth::getNumofDebris(*hero) : 0;
    // The bar shows only while the fragments owned fall short without the gift. With 25 owned, 10
    // given and 30 needed it is visible and gets 35 of 30.
    way->setVisible(goal && owned < goal->Need);
    if (goal)
        way->show(owned + VideoOffer::at(VideoPosEnum::SS级英雄助力广告礼包).goods().front().Num, goal->Need);
}

// Holds back the way out for MaxTime seconds: 3 shows 3, 2, 1 and then the cross, while 0 brings
// the cross at once. Unscaled seconds keep it running while game time stands still.
Routine SSHeroBoostADGiftManager::countDown()
{
    Cross->setActive(false);
    ExitTxt->show();
    for (int left = MaxTime; left > 0; --left) {
        ExitTxt->set(left);
        co_await unscaledSeconds(1);
    }
    ExitTxt->set("X");
    ExitTxt->hide(); // the usual sign stands in its place
    Cross->setActive(true);
}

void SSHeroBoostADGiftManager::BtnOfReturn()
{
    // Counts only this way out; the hiding after a granted video does not pass here.
    ++SpecialAdDataManager::record().CloseAdsCountOneDays;
    SpecialAdDataManager::SaveData();
    HidePanelSelf();
}

// --- The stall

struct StallOffer final : Component {
    Ref<ItemCell> goods;
    Ref<Text> left;
    Ref<GoldButton> Watch;
    Ref<Object> Best, Light; // what the rarest wears
    FIELDS(goods, left, Watch, Best, Light)
};
COMPONENT(StallOffer)

// Two more with each ad level.
static std::span<const VideoPosEnum> stallOffers()
{
    using enum VideoPosEnum;
    // The order matters: a level opens offers from the front, and the index of BtnofVideo counts
    // along this list.
    static constexpr VideoPosEnum all[] = {免费金币, 免费星辉核心, 免费装备礼包,
                                           免费源晶, 免费万能碎片, 免费炽焰精魄};
    const int level = SpecialAdDataManager::ADLevel();
    // Levels 0, 1 and 2 give 2, 4 and 6 offers, any other level none.
    return {all, level >= 0 && level <= 2 ? size_t(2 + 2 * level) : 0};
}

void ADGoodWindow::_OnEnable()
{
    whileShown(TimeDataManager::newDay, [this] { refresh(); });
    refresh();
}

void ADGoodWindow::refresh()
{
    const std::span<const VideoPosEnum> offers = stallOffers();
    // Of equal qualities the first wins. An offer without fixed goods ranks as 0, although its
    // cell is drawn with quality 4.
    const auto best = std::ranges::max_element(offers, {}, [](VideoPosEnum position) {
        const auto &goods = VideoOffer::at(position).fixed;
        return goods.empty() ? 0 : GoodsLook::of(goods.front().Type).quality;
    });
    adgoods->fill<StallOffer>(offers, [=](StallOffer &offer, VideoPosEnum position, int place) {
        const bool isBest = place == best - offers.begin();
        offer.Watch->means = isBest ? GoldButton::Best : GoldButton::Enough;
        setReady(offer.Watch->object(), VideoOffer::at(position).hasVideo());
        for (const Ref<Object> &mark : {offer.Best, offer.Light})
            mark->setActive(isBest);
        const auto &goods = VideoOffer::at(position).fixed;
        const int left = VideoOffer::at(position).viewsLeft();
        constexpr int many = 99; // nobody counts them
        offer.left->set(left < 0 || left > many ? "" : text("video_left", left));
        if (goods.empty()) { // a rune, which is drawn when the video is over
            offer.goods->show({.icon = "crystal-ball", .name = text("video_rune"), .quality = 4});
            return;
        }
        offer.goods->show(goods.front().Type);
        // Set after show(), so that the caption tells the number as well as the name.
        offer.goods->caption->set(GoodsLook::named(goods.front().Type, goods.front().Num));
    });
}

void ADGoodWindow::BtnofVideo(int i)
{
    // The list is built anew, so the index is checked against the offers of the present ad level.
    // The refresh is passed as the second callback, and the stall stays open.
    if (i >= 0 && i < std::ssize(stallOffers()))
        VideoOffer::at(stallOffers()[size_t(i)]).sell(nullptr, answer([this] { refresh(); }));
}

// --- Revive

void AdsReliveManager::_OnEnable()
{
    std::vector<std::shared_ptr<HeroData>> team(std::begin(LineUp::ToPlayRole), std::end(LineUp::ToPlayRole));
    // Empty places in the line-up are dropped, since each remaining hero is read for its model.
    std::erase(team, nullptr);
    fallen->fill<ModelStand>(team, [](ModelStand &stand, const auto &hero) {
        stand.show(HubDisplays::GetRoleModel(hero->RoleModel));
        stand.play("Dizzy");
    });
    showViewsLeft(*PlayCountUI, VideoPosEnum::死亡复活);
}

// Starts no video itself: it sets IsPlayRelive and revives at once. The window of defeat must
// exist by then, as its instance is used directly.
void AdsReliveManager::BtnPlayVideoRelive()
{
    IsPlayRelive = true;
    NormalFailPanel::Instance()->Relive();
    HidePanelSelf();
    toast("kqe_304");
}
