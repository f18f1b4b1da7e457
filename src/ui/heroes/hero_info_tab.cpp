/*
 * Draws the hero's level, values and fragments, and sends the buttons to the windows, offers and
 * videos that raise them. SetInfoBox redraws the whole page from hero(), so the page keeps no copy
 * that could grow stale. Handlers that open a window for this hero put him into its static
 * arguments first and call ShowPanel after. The two golden buttons are lit or idle by the state of
 * the journey, the goods at hand and what was done on this visit.
 */
#include "data/tables/data_manager.h"
#include "data/tables/rows/events.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/items.h"
#include "economy/offers/offers.h"
#include "economy/videos/special_ad_data_manager.h"
#include "economy/videos/video_offers.h"
#include "economy/videos/video_play_manager.h"
#include "engine/ui/gold_button.h"
#include "features/daily/achievements/achievement_data_manager.h"
#include "framework/core/state.h"
#include "inventory/grants/gains.h"
#include "inventory/grants/grants.h"
#include "inventory/hero_lists.h"
#include "inventory/heroes/growth.h"
#include "inventory/heroes/hero_steps.h"
#include "inventory/heroes/rows.h"
#include "inventory/item_data_manager.h"
#include "inventory/window_pages.h"
#include "shell/main_menu/menu_rows.h"
#include "ui/heroes/fragment_ways.h"
#include "ui/heroes/hero_views.h"
#include "ui/heroes/heros_panel_manager.h"
#include "ui/kit/kit.h"

// The first page of the hero window: level, values and fragments, and the buttons that raise them.
class HeroPanelInfoBox final : public HeroTab {
public:
    Ref<Text> Level, attributeNum, HerosDebrisName, HerosQualityHint;
    Ref<ProgressBar> EXP, breakSlider, HerosDebrisNum;
    Ref<StatList> attributes, bonuses;
    Ref<ItemCell> HerosIcon;
    Ref<Object> MaxLevelTip, attributeDetail, BtnAdd, BtnAddLevel, BtnPlayVideo, ADShow, advancedButton,
        heroBreakButton, universalButton;
    FIELDS(Level, attributeNum, HerosDebrisName, HerosQualityHint, EXP, breakSlider, HerosDebrisNum,
           attributes, bonuses, HerosIcon, MaxLevelTip, attributeDetail, BtnAdd, BtnAddLevel, BtnPlayVideo,
           ADShow, advancedButton, heroBreakButton, universalButton)

    void select() override { OnPointerUpOfAttribute(); }
    void refresh() override { SetInfoBox(); }
    void SetInfoBox();

    void BtnOfAddExp();
    void BtnOFOKTLevel();
    void OpenAdsChipWindow();
    void BtnOfOpenSixtyGift();
    void BtnofAD();
    void ShowRoleQualityUp();
    void BtnOfHeroBreak();
    void ChoiceHeroDes();
    void GoToUniversalDebrisPanel();
    void OnPointerDownOfAttribute(Object *line);
    // select() calls this too, so a detail left open does not greet the player on return.
    void OnPointerUpOfAttribute() { attributeDetail->setActive(false); }
    OPERATIONS(BtnOfAddExp, BtnOFOKTLevel, OpenAdsChipWindow, BtnOfOpenSixtyGift, BtnofAD, ShowRoleQualityUp,
               BtnOfHeroBreak, ChoiceHeroDes, GoToUniversalDebrisPanel, OnPointerDownOfAttribute,
               OnPointerUpOfAttribute)

private:
    void showLevel();
    void showAttributes();
    void showFragments();
    void UpdateAddLevelBtn();
    static bool isAtCap() { return hero().Level >= hero().MaxLevel(); }
    // Worked out anew at each call. The hero's own share is kept apart from wornValues(), which
    // the lists show as gear.
    static FightAttribute ownValues() { return HeroSteps::valuesAt(hero(), hero().Level, hero().Quality); }
    static FightAttribute wornValues() { return DataManager::Instance().getExternalAttribute(hero(), true); }
};
COMPONENT(HeroPanelInfoBox)

static constexpr int levelsOffer = 90011;

// --- Showing

void HeroPanelInfoBox::SetInfoBox()
{
    showLevel();
    showAttributes();
    showFragments();
    UpdateAddLevelBtn();
}

void HeroPanelInfoBox::showLevel()
{
    const HeroData &role = hero();
    // At exactly firstBreakLevel this is still false, so that level shows ordinary experience; the
    // break bar begins one level higher.
    const bool isBeyond = role.Level > HeroSteps::firstBreakLevel;
    Level->set(text("kqe_1") + toText(role.Level) + "/" +
               toText(isBeyond ? HeroSteps::highestLevel : role.MaxLevel()));

    const int need = isBeyond ? HeroGrowth::GetBreakNeedExp(role.Level) : HeroGrowth::getRoleLevelUpExp(role);
    // A need of 0 must not reach the division. With 150 of 400 experience the part is 0.375, and
    // the cast below cuts 37.5 down to 37%.
    const float part =
        need > 0 ? clamp(float(isBeyond ? role.breakExp : role.RoleExp) / float(need), 0, 1) : 0;
    EXP->setVisible(!isBeyond);
    breakSlider->setVisible(isBeyond);
    // Below, the next star or the first break leads on.
    const bool isComplete = isBeyond && need == 0;
    (isBeyond ? breakSlider : EXP)
        ->showPart(part, isComplete ? text("kqe_35") : toText(int(part * 100)) + "%");
}

void HeroPanelInfoBox::showAttributes()
{
    attributes->showWithGear(ownValues(), wornValues());

    FightAttribute own, worn;
    // These two have a share of the hero and a share of gear, so each goes to its own side. The
    // four after them go to own, and worn is left as it was made.
    for (float FightAttribute::*stat : {&FightAttribute::Dodge, &FightAttribute::CritChance}) {
        own.*stat = ownValues().*stat;
        worn.*stat = wornValues().*stat;
    }
    for (float FightAttribute::*stat :
         {&FightAttribute::HitRate, &FightAttribute::AntiPd, &FightAttribute::AntiMd,
          &FightAttribute::AntiCri}) // gear alone has these
        own.*stat = wornValues().*stat;
    bonuses->showWithGear(own, worn);
}

void HeroPanelInfoBox::showFragments()
{
    const HeroData &role = hero();
    // A need of 0 means that fragments bring no further star: the bar goes away and the hint
    // changes.
    const int owned = HeroGrowth::getNumofDebris(role), need = HeroSteps::fragmentsToAdvance(role);
    HerosIcon->show(role.DebrisID);
    HerosDebrisName->set(HeroGrowth::getDebrisOfRole(role)->LItemName());
    HerosDebrisNum->setVisible(need > 0);
    HerosDebrisNum->show(owned, need);
    HerosDebrisNum->numbers->setColor(owned < need ? Theme::Bad : Theme::Text);
    setReady(*universalButton, !HeroLists::cannotUseUniversalDebris.contains(baseIdOf(role)));
    HerosQualityHint->set(text(need > 0 ? "kqe_44" : "kqe_45"));
    ADShow->setActive(SpecialAdDataManager::ADLevel() >= 1 &&
                      !HeroLists::CannotGeAD.contains(baseIdOf(role)));
}

// Its reward waits in the town, and the next step with it.
static bool isJourneyStepDone()
{
    // Run first, so that the two facts are asked for after the journey has been checked.
    MenuRows::run(MenuDuty::CheckJourney);
    return MenuRows::holds(MenuFact::JourneyStepReached) && MenuRows::holds(MenuFact::JourneyHeroChosen);
}

static bool doesJourneyAskToGrow()
{
    const auto step = AchievementDataManager::getCurrentHeroJourney();
    return step && step->MissionType == AchievementDataManager::GrowHero;
}

void HeroPanelInfoBox::UpdateAddLevelBtn()
{
    const HeroData &role = hero();
    // The golden button raises the hero once on each visit, and then leads back, so that chips are left for
    // others. It goes on while the journey asks for more, or after a fight for which the team was too weak.
    const bool needsMore = doesJourneyAskToGrow() || HerosPanelArgs::wasTooWeak;
    // A finished journey step leads back at once. Otherwise the hero must have grown on this visit
    // and nothing ask for more: with wasTooWeak set, the button stays golden after a raise as long
    // as the hero can learn.
    const bool leadsBack = isJourneyStepDone() || (window().hasGrown && !needsMore);
    // At firstBreakLevel itself this is false, so the buttons for experience and stars are gone
    // there, and the break button shows if canBreak agrees.
    const bool isBelowBreak = role.Level < HeroSteps::firstBreakLevel;
    const VideoOffer &video = VideoOffer::at(VideoPosEnum::额外经验);
    const bool hasVideo = video.viewsLeft() >= 1 && video.hasVideo();
    BtnAddLevel->setActive(!isAtCap() && HeroSteps::takesExperience(role));
    // The number is the level reached after buying, not the count of levels: level 20 with 5 for
    // sale shows 25.
    BtnAddLevel->getBelow<Text>(true)->set(text(
        "hero_buy_levels", role.Level + HeroSteps::levelsForSale(role), Offers::of(levelsOffer).price()));
    BtnPlayVideo->setActive(!isAtCap() && hasVideo && !HeroSteps::isSpecial(role));
    MaxLevelTip->setActive(isAtCap() && isBelowBreak);
    BtnAdd->setActive(isBelowBreak && HeroSteps::takesExperience(role));
    BtnAdd->find("Dot")->setActive(HeroSteps::canLearn(role));
    setReady(*BtnAdd, !isAtCap()); // the next star leads on
    // Without chips it leads to the store.
    BtnAdd->get<GoldButton>()->isIdle = leadsBack || !HeroSteps::canLearn(role);
    advancedButton->setActive(isBelowBreak);
    // The need is tested first, so advancePrice is not asked about a hero with no further star.
    const bool canAdvance = HeroSteps::fragmentsToAdvance(role) > 0 && canPay(HeroSteps::advancePrice(role));
    advancedButton->find("Dot")->setActive(canAdvance);
    setReady(*advancedButton, role.Quality < HeroSteps::mostStars);
    // It opens all the same, and tells the price. His fragments are of use to nobody else.
    advancedButton->get<GoldButton>()->isIdle = isJourneyStepDone() || !canAdvance;
    heroBreakButton->setActive(HeroSteps::canBreak(role));
}

// What the attribute is called, and what some of them come to in a fight.
void HeroPanelInfoBox::OnPointerDownOfAttribute(Object *held)
{
    static constexpr struct {
        float FightAttribute::*stat;
        const char *key;
        // half is the value at which the ratio below reaches one half; least is added on top. A
        // defence of 300 gives 300 / 600 = 50%, a dodge of 250 gives 250 / 1250 + 0.05 = 25%.
        float half, least;
    } details[] = {{&FightAttribute::PhysicsDefense, "kqe_38", 300, 0},
                   {&FightAttribute::MagicDefense, "kqe_39", 300, 0},
                   {&FightAttribute::Dodge, "kqe_40", 1000, 0.05f},
                   {&FightAttribute::CritChance, "kqe_41", 1000, 0.05f}};
    const Ref<StatLine> line = held->get<StatLine>();
    // The plain name stays for attributes without a row in the table; a match below replaces it.
    attributeNum->set(line->Name->text());
    for (const auto &[stat, key, half, least] : details)
        if (line->stat == stat) {
            const float value = ownValues().*stat + wornValues().*stat;
            const float part = value / (value + half) + least;
            attributeNum->set(text(key) + ": " + fixedText(part * 100, 1) + "%");
        }
    attributeDetail->setActive(true);
}

// --- Levels

static bool ownsItemsOfType(int type)
{
    // A null list and an empty one mean the same here.
    const auto items = ItemDataManager::Instance().ScreenItemList(type);
    return items && !items->empty();
}

void HeroPanelInfoBox::BtnOfAddExp()
{
    constexpr int chips = 2;
    // While a tutorial plays, the press goes through even at the cap.
    if (isAtCap() && !TutorialState::TutorialPlaying)
        return toast("kqe_19");
    // The order decides: a hero who takes capsules goes to their window even if chips are owned,
    // and the gift centre comes last, when there are none.
    if (HeroSteps::takesCapsules(hero())) {
        CapsuleUpgradeArgs::OnShow(HerosPanelArgs::role);
        window().ShowPanel(PanelName::CapsuleLevel_Window);
    } else if (ownsItemsOfType(chips)) {
        window().ShowPanel(PanelName::ChoiceleveLUpChip_Window);
    } else {
        BtnOfOpenSixtyGift();
    }
}

void HeroPanelInfoBox::BtnOFOKTLevel()
{
    if (isAtCap())
        return toast("kqe_20");
    // A local copy, so the purpose that names this hero's order stays with this one sale.
    Offer levels = Offers::of(levelsOffer);
    levels.purpose = HeroSteps::levelOrder(hero());
    // celebrate() is handed over as the answer to the sale and does not run at the press.
    sellOffer(levels, window().answer([](const OfferReceipt &) { window().celebrate(); }));
}

void HeroPanelInfoBox::OpenAdsChipWindow()
{
    AdsUseChipPage::levelRole = HerosPanelArgs::role;
    window().ShowPanel(PanelName::AdsUseChip_Window);
}

void HeroPanelInfoBox::BtnOfOpenSixtyGift()
{
    GiftCenterPage::nextGiftId = 11;
    window().ShowPanel(PanelName::GiftCenter_Window);
}

void HeroPanelInfoBox::BtnOfHeroBreak()
{
    HeroBreakArgs::OnShow(HerosPanelArgs::role);
    window().ShowPanel(PanelName::HeroBreakPanel);
}

// --- Stars

void HeroPanelInfoBox::ShowRoleQualityUp()
{
    // UpdateAddLevelBtn uses the same limit for the look of the button, so the two must agree.
    if (hero().Quality >= HeroSteps::mostStars)
        return toast("kqe_298");
    HerosAdvanceArgs::role = HerosPanelArgs::role;
    window().ShowPanel(PanelName::HerosAdvance_Window);
}

void HeroPanelInfoBox::ChoiceHeroDes()
{
    HerosDebrisArgs::role = HerosPanelArgs::role;
    window().ShowPanel(PanelName::HerosDebris_Window);
}

void HeroPanelInfoBox::BtnofAD()
{
    // Fragment and count are copied at the press. The callback may run after the page has moved on
    // to another hero, and reading hero() there could reward the wrong one.
    const auto grant = [fragment = hero().DebrisID, count = HeroSteps::fragmentsOfVideo(hero())] {
        Grants::AddAllData(fragment, count, OUTPUTTYPE::看视频);
        GainedGoods::SetGetWindowUI(fragment, count, 1);
    };
    VideoPlayManager::PlayVideo(VideoPosEnum::角色界面碎片, grant);
}

void HeroPanelInfoBox::GoToUniversalDebrisPanel()
{
    constexpr int universalFragments = 6;
    // Asked first: without such fragments the player is offered the way to the shop, and the list
    // of excluded heroes is not looked at.
    if (!ownsItemsOfType(universalFragments))
        return confirm("kqe_54", FragmentWays::GoToShop);
    if (HeroLists::cannotUseUniversalDebris.contains(baseIdOf(hero())))
        return toast("kqe_55");
    window().ShowPanel(PanelName::UniversalDebris_Window);
}
