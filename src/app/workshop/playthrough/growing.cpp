// How the player makes its team stronger, with gold and what it finds. It keeps its diamonds.
#include "app/workshop/playthrough/errands.h"
#include "app/workshop/playthrough/hands.h"
#include "data/tables/rows/heroes.h"
#include "economy/videos/video_offers.h"
#include "economy/videos/video_play_manager.h"
#include "engine/steps/steps.h"
#include "inventory/gear/card_craft.h"
#include "inventory/gear/forge.h"
#include "inventory/gear/rune_data_manager.h"
#include "inventory/gear/zecter_data_manager.h"
#include "inventory/hero_lists.h"
#include "inventory/heroes/exp_choice.h"
#include "inventory/heroes/growth.h"
#include "inventory/heroes/hero_steps.h"
#include "inventory/heroes/line_up.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/heroes/skill_data_manager.h"
#include "inventory/item_data_manager.h"
#include "shell/main_menu/menu_gates.h"
#include "ui/heroes/hero_args.h"

namespace playthrough {
namespace {

using Hero = HeroRows::Hero;
constexpr int anyFragment = 200;

// --- What gold is for

bool isAtCap(const Hero &hero)
{
    return hero->Level >= hero->MaxLevel();
}

// A need of zero or less means that there is no star to reach, and must not pass as having enough.
bool hasFragments(const Hero &hero)
{
    const int need = HeroSteps::fragmentsToAdvance(*hero);
    return need > 0 && owned(hero->DebrisID) >= need;
}

// A star that lacks only gold is saved for.
bool canSpare(int gold)
{
    // The largest single price is set aside, not the sum. With 10,000 gold and stars waiting at
    // 6,000 and 4,000, up to 4,000 may be spent on other things.
    int saved = 0;
    for (const Hero &hero : LineUp::ToPlayRole)
        if (hero && hasFragments(hero))
            saved = std::max(saved, HeroGrowth::getQualityUpGold(*hero));
    return gold + saved <= owned(Currencies::Gold);
}

bool isSmallChange(int gold)
{
    constexpr int nestEgg = 200'000; // for the next star
    // The nest egg comes on top of what canSpare sets aside. A price of 500 needs 200,500 gold,
    // and more if a star is waiting.
    return canSpare(gold + nestEgg);
}

// --- The hero window. Each pair tells whether a hero can take a step, and takes it from the first tab.

bool canAdvance(const Hero &hero)
{
    // This asks canPay rather than canSpare, since the star is the very thing that the gold is
    // saved for.
    return hasFragments(hero) && canPay(HeroSteps::advancePrice(*hero));
}

void advance(const Hero &)
{
    take({"press HerosPanel/advancedButton", "press HerosAdvance_Window/BtnSure"});
}

// The list may be absent as well as empty, so both are tested. A hero with the most stars, or one
// listed as unable to use fragments, gets no scroll.
bool hasScroll(const Hero &hero)
{
    const auto scrolls = ItemDataManager::Instance().ScreenPropByQuality(hero->Quality);
    return scrolls && !scrolls->empty() && hero->Quality < HeroSteps::mostStars &&
           !HeroLists::CANNT_USE_DEBRIS_ROLE.contains(baseIdOf(*hero));
}

void useScroll(const Hero &)
{
    take({"press HerosPanel/advancedButton", "press HerosAdvance_Window/UseVolume",
          "press UseAdvanced_Window/AdvancedItemUIList/Cell0", "press UseAdvanced_Window/ChioceAdvanced",
          "press MakeSureUseAdvanced_Window/price"});
}

// The one with the fewest stars gets any hero's fragments, as soon as they make up a star.
bool canSwapFragments(const Hero &hero)
{
    // Only a teammate with strictly fewer stars stands in the way, so heroes who are level with
    // each other all qualify. If a star needs 20 fragments and the hero has 15, five of the
    // general ones are enough.
    const auto hasFewer = [&](const Hero &other) { return other && other->Quality < hero->Quality; };
    const int lack = HeroSteps::fragmentsToAdvance(*hero) - owned(hero->DebrisID);
    return lack > 0 && owned(anyFragment) >= lack && std::ranges::none_of(LineUp::ToPlayRole, hasFewer) &&
           !HeroLists::cannotUseUniversalDebris.contains(baseIdOf(*hero));
}

void swapFragments(const Hero &)
{
    take({"press HerosPanel/universalButton", "press UniversalDebris_Window/Most",
          "press UniversalDebris_Window/Sure"});
}

// The one who gets the chips.
bool lagsBehind(const Hero &hero)
{
    // Teammates at their cap are passed over, or one of them at a low level would keep the chips
    // from everybody else. With levels 10 (at its cap), 14 and 15, the hero at 14 is the one.
    const auto isBehind = [&](const Hero &other) {
        return other && !isAtCap(other) && other->Level < hero->Level;
    };
    return !isAtCap(hero) && !HeroSteps::isSpecial(*hero) &&
           std::ranges::none_of(LineUp::ToPlayRole, isBehind);
}

bool canFeed(const Hero &hero)
{
    return ItemDataManager::Instance().HaveExpDebris() && lagsBehind(hero);
}

void feed(const Hero &hero)
{
    const ExpChoice chips(hero, ExpChoice::Food::Chips);
    press("HerosPanel/BtnAdd");
    // The number of a kind is also the number of its cell in the window, so kinds that the player
    // has none of are skipped without renumbering the rest.
    for (size_t kind = 0; kind < chips.kinds().size(); ++kind)
        if (chips.kinds()[kind].owned > 0)
            press("ChoiceleveLUpChip_Window/itemList/Cell{}/maxChip", kind);
    press("ChoiceleveLUpChip_Window/Use");
}

bool canTrain(const Hero &hero)
{
    return VideoPlayManager::haveVideo() && VideoOffer::at(VideoPosEnum::额外经验).hasVideo() &&
           lagsBehind(hero);
}

void train(const Hero &)
{
    take({"press HerosPanel/BtnPlayVideo", "press AdsUseChip_Window/BtnPlay", "hidden AdScreen"});
}

std::optional<int> slotToFill(const Hero &hero)
{
    for (int slot = 0; slot < int(hero->equipments.size()); ++slot)
        if (EquipmentDataManager::Instance().HaveBetterPartEquip(slot + 1, hero->equipments[size_t(slot)]))
            return slot;
    return {};
}

void wearBetterPiece(const Hero &hero)
{
    press("HerosPanel/Slot{}", *slotToFill(hero));
    take({"press EquipmentPanel/Grid/Cell0", "press EquipmentPanel/BtnEquiped"});
}

// Weapon and coat up to half of the hero's level, and whatever is small change.
std::optional<size_t> slotToForge(const Hero &hero)
{
    for (size_t slot = 0; slot < hero->equipments.size(); ++slot) {
        const auto &piece = hero->equipments[slot];
        // The price is read only for a piece that exists and can still rise, and its first entry
        // is taken to be the gold.
        if (!piece || !EquipmentForge::canLevel(piece) || !canPay(EquipmentForge::levelPrice(piece)))
            continue;
        const int gold = EquipmentForge::levelPrice(piece).front().count;
        // The condition covers the slot and the level together. For a hero of level 21, the first
        // two slots may use spare gold up to a piece of level 9; from 10 on, and for the other
        // slots, the price must be small change.
        if (slot < 2 && piece->Level < hero->Level / 2 ? canSpare(gold) : isSmallChange(gold))
            return slot;
    }
    return {};
}

void forge(const Hero &hero)
{
    press("HerosPanel/Slot{}", *slotToForge(hero));
    press("EquipmentPanel/BtnCoinLvUp");
}

// A level may cost five hundred for each of the hero's, or small change.
std::optional<size_t> skillToRaise(const Hero &hero)
{
    // Only skills that are already open are looked at. For a hero of level 20, a price up to
    // 10,000 needs only spare gold, while a higher one must be small change.
    for (size_t slot = 0; slot < size_t(HeroSteps::openSkills(*hero)); ++slot)
        if (const auto &skill = hero->ownSkills[slot]; skill && SkillDataManager::CanSkillLevelUP(*skill))
            if (const int gold = SkillDataManager::getSkillLevelUpCost(*skill);
                gold <= 500 * hero->Level ? canSpare(gold) : isSmallChange(gold))
                return slot;
    return {};
}

void raiseSkill(const Hero &hero)
{
    press("HerosPanel/SkillsTab");
    press("HerosPanel/Skill/Cell{}/BtnAddSkillLv", *skillToRaise(hero));
    press("LevelUpSkill_Window/levelUpNeedMoney");
}

bool hasBetterZecter(const Hero &hero)
{
    return ZecterDataManager::Instance().HaveBestZector(hero->zecter);
}

void wearZecter(const Hero &)
{
    take({"press HerosPanel/Zecter", "press SpecialEquipmentPanel/SEquipmentBackpack/Cell0",
          "press SpecialEquipmentPanel/Wear"});
}

std::optional<size_t> emptyHole(const Hero &hero)
{
    for (size_t hole = 0; hole < size_t(HeroGrowth::getOpenRuneHole(*hero)); ++hole)
        if (!hero->rune[hole])
            return hole;
    return {};
}

bool hasRuneToSet() // the bag begins with the best, and plain ones fit no hole
{
    const auto &runes = RuneDataManager::Instance().runeList;
    return !runes.empty() && runes.front()->Quality > 1;
}

bool wantsRune(const Hero &hero)
{
    // Without a rune to set, the hero must be able to spare twice the price of a blessing before
    // it goes to look for one.
    return emptyHole(hero) && (hasRuneToSet() || canSpare(2 * RuneDataManager::getBlessPrice("Gold")));
}

void seekRune(const Hero &hero)
{
    take({"press HerosPanel/RunesTab", "press HerosPanel/SetRunes"});
    // With nothing worth setting, this call only blesses once and sells the plain runes. A better
    // rune that turns up is set by a later step, when wantsRune is asked again.
    if (!hasRuneToSet()) {
        press("BlessPanel/BlessButton");
        return pressWhileShown("BlessPanel/SellPlain");
    }
    press("BlessPanel/Equip");
    press("BlessPanel/Hole{}/cell", *emptyHole(hero));
}

// The order is the order of preference: chips go before the training video, for instance. A step
// may be taken only right after its test has passed for the same hero, because several of them use
// the slot or hole they look up without checking that there is one.
constexpr struct HeroStep {
    bool (*isPossible)(const Hero &);
    void (*take)(const Hero &);
} heroSteps[] = {
    {hasScroll, useScroll},
    {canSwapFragments, swapFragments},
    {canAdvance, advance},
    {canFeed, feed},
    {canTrain, train},
    {[](const Hero &hero) { return slotToFill(hero).has_value(); }, wearBetterPiece},
    {hasBetterZecter, wearZecter},
    {[](const Hero &hero) { return slotToForge(hero).has_value(); }, forge},
    {[](const Hero &hero) { return skillToRaise(hero).has_value(); }, raiseSkill},
    {wantsRune, seekRune},
};

// Steps form the outer loop, so an earlier step for the last hero goes before a later step for the
// first. The step points into the table above, and is null when nobody can do anything.
std::pair<const HeroStep *, Hero> nextHeroStep()
{
    for (const HeroStep &step : heroSteps)
        for (const Hero &hero : LineUp::ToPlayRole)
            if (hero && step.isPossible(hero))
                return {&step, hero};
    return {};
}

void openHero(const Hero &hero)
{
    press("MainPanel/Features/Heroes");
    // Next is pressed at most once for each hero of the roster. If the wanted one has not come up
    // by then, the failure ends the whole errand instead of turning the pages for ever.
    for (size_t turns = HeroRoster::Instance().roleList.size(); HerosPanelArgs::role != hero; --turns) {
        if (turns == 0)
            throw StepFailed("the hero is not in its window");
        press("HerosPanel/Next");
    }
}

void growHeroes()
{
    constexpr int mostSteps = 30;
    for (int taken = 0; taken < mostSteps; ++taken) {
        // The choice is made anew after each step, since every step may change the gold, the bag
        // or who lags behind. Going home in between is needed because openHero starts from the
        // main menu.
        const auto [step, hero] = nextHeroStep();
        if (!step)
            return;
        openHero(hero);
        step->take(hero);
        goHome();
    }
}

// --- The roster

std::optional<size_t> heroToCall()
{
    const HeroRoster &roster = HeroRoster::Instance();
    // The place in the whole roster is returned, not a count of those who can be called, because
    // it becomes the number in the button's name.
    for (size_t place = 0; place < roster.roleList.size(); ++place)
        if (const HeroData &hero = *roster.roleList[place];
            !hero.isOwn && !HeroSteps::isSpecial(hero) && roster.CanBeCompound(hero))
            return place;
    return {};
}

void callHero()
{
    press("MainPanel/Features/Team");
    press("TeamPanel/BtnRoleInfo{}/HeadImage", heroToCall().value_or(0));
    press("CallHero_Window/Call");
}

// --- The cards

struct CardMove {
    size_t card, slot;
};

std::optional<CardMove> cardToLay()
{
    const CardDataManager &cards = CardDataManager::Instance();
    if (MenuGates::progress() > opensAbove::science)
        for (size_t card = cards.cardList.size(); card-- > 0;) // the best is the last
            for (size_t slot = 0; slot < cards.cardEquipList.size(); ++slot)
                if (!cards.cardEquipList[slot] && CardCraft::fits(*cards.cardList[card], int(slot)))
                    return CardMove{card, slot};
    return {};
}

void layCard()
{
    // The move is worked out before any window opens, and is read without a test. It relies on the
    // errand having just been found due.
    const CardMove move = *cardToLay();
    take({"visit Workshop", "press ScienceTechnologyPanel/List"});
    press("CardListPanel/Cell{}", move.card);
    press("CardListPanel/Equip");
    press("ScienceTechnologyPanel/cardObject/Cell{}", move.slot);
}

// The tests repeat the search that the errand itself makes, so whatever made it due is looked up
// afresh when it runs.
constexpr Errand growth[] = {
    {"calling a hero", [] { return heroToCall().has_value(); }, callHero},
    {"growing", [] { return nextHeroStep().first != nullptr; }, growHeroes},
    {"a card", [] { return cardToLay().has_value(); }, layCard},
};

} // namespace

std::span<const Errand> growing()
{
    return growth;
}

} // namespace playthrough
