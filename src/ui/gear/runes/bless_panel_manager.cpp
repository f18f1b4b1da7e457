/*
 * Runs the two tabs of the rune window: drawing runes for gold, diamonds or a video, and placing
 * them in a hero's holes. Button handlers change the shared rune bag or the hero, then redraw
 * through refresh(), often by way of RefreshBackpack(), which also moves the choice to the first
 * rune. RuneChoosen may lie in the bag or in a hole, and equipKey marks the time between
 * EquipButton() and the hole being picked in ChooseEquipRune(). Repeated drawing is a routine that
 * goes on while beginAuto is set.
 */
#include "ui/gear/runes/bless_panel_manager.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/events.h"
#include "data/tables/rows/heroes.h"
#include "economy/videos/special_ad_data_manager.h"
#include "economy/videos/video_play_manager.h"
#include "engine/ui/gold_button.h"
#include "engine/ui/toggle.h"
#include "features/daily/achievements/achievement_data_manager.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "framework/widgets/audio_manager.h"
#include "framework/widgets/entrance.h"
#include "inventory/gear/blessing.h"
#include "inventory/gear/materials.h"
#include "inventory/heroes/growth.h"
#include "inventory/heroes/line_up.h"
#include "inventory/heroes/power_news.h"
#include "inventory/heroes/roster.h"
#include "inventory/inventory_events.h"
#include "inventory/items_manager.h"
#include "inventory/support_offer.h"
#include "shell/hub/displays.h"
#include "ui/gear/runes/rune_upgrade_window.h"
#include "ui/kit/kit.h"
#include "windows/ui_manager_base.h"

WINDOW(BlessPanelManager, BlessPanel)

static RuneDataManager &runeBag()
{
    return RuneDataManager::Instance();
}

static bool canWear(const std::shared_ptr<RunesData> &rune)
{
    return rune->Quality > 1;
}

static bool canUpgrade(const RunesData &rune)
{
    return rune.Quality > 1 && rune.Level < rune.MaxLevel;
}

void BlessPanelManager::_OnEnable()
{
    role = role ? HeroRoster::Instance().FindRoleInRolelist(*role) : LineUp::ToPlayRole.at(0);
    if (!role)
        return;
    RuneCreated = nullptr;
    purse = ItemsManager::Instances().GetItems(Currencies::Gold);
    hero->show(HubDisplays::GetRoleModel(role->RoleModel));
    Adbtn->setActive(SpecialAdDataManager::ADLevel() == 2);
    const bool canSet = std::ranges::any_of(runeBag().runeList, canWear);
    // Both requests, pressedSlot and leadsToAltar, are taken and reset, so they act on one opening
    // only. Without a pressed slot -1 becomes a huge size_t, fails the range check and leaves
    // pressed null.
    const size_t slot = size_t(std::exchange(pressedSlot, -1));
    const Rune pressed = slot < role->rune.size() ? role->rune[slot] : nullptr;
    tabs->choose(std::exchange(leadsToAltar, false) || (!canSet && !pressed) ? Altar : Holes);
    // This must come before ChooseEquipRune, as it chooses the first rune of the bag and would
    // replace the pressed one.
    RefreshBackpack();
    if (pressed)
        ChooseEquipRune(int(slot));
    whileShown(InventoryEvents::obtained, [this](auto...) { refresh(); }); // a mail may bring runes
}

void BlessPanelManager::_OnDisable()
{
    checkAuto->set(false);
    SupportOffer::endVisit();
}

bool BlessPanelManager::inBackpack() const
{
    // Has to be false when nothing is chosen, because EquipButton() and LockButton() read
    // RuneChoosen right after it.
    return isAmong(RuneChoosen, runeBag().runeList);
}

// --- What is shown

void BlessPanelManager::RefreshBackpack()
{
    // Besides choosing, this ends a pending placement and redraws everything, since chooseRune()
    // finishes in CancelButton().
    chooseRune(0);
}

void BlessPanelManager::refresh()
{
    setLeadsBack(object(), RuneCreated != nullptr);
    refreshBlessPart();
    refreshEquipPart();
    refreshPackage();
    refreshChoice();
}

// The button is golden until a visit has cost a fifth of the player's gold, since later lights cost up to a
// hundred times the first. For a rune that the journey asks for it always is.
bool BlessPanelManager::isBlessingAdvised() const
{
    const auto step = AchievementDataManager::getCurrentHeroJourney();
    const bool isAskedFor = step && step->MissionType == AchievementDataManager::Bless &&
                            !AchievementDataManager::progressOfStep(*step).isMet();
    const int left = ItemsManager::Instances().GetItems(Currencies::Gold);
    // With a purse of 1000 the limit is 1000 - 200 = 800, so at a price of 50 the button stays
    // golden down to 850 gold.
    return isAskedFor || left - RuneDataManager::getBlessPrice("Gold") >= purse - purse / 5;
}

void BlessPanelManager::refreshBlessPart()
{
    constexpr const char *steps[] = {"candle", "lantern", "flame", "full-moon", "sun"};
    ShowImage->fill<ItemCell>(steps, [](ItemCell &cell, const char *picture, int step) {
        cell.show(
            {picture, text("rune_light_" + toText(step + 1)), step + 1, RuneDataManager::finestRuneOf(step)});
        const bool burns = step == RuneDataManager::BlessKey;
        cell.setChosen(burns);
        cell.setGrey(step > RuneDataManager::BlessKey);
        cell.object().setLocalScale(Vec3{1, 1, 1} * (burns ? 1.15f : 0.9f));
    });
    way->showPart(float(RuneDataManager::BlessKey) / float(std::size(steps) - 1));
    RuneCreated ? drawn->show(*RuneCreated) : drawn->showEmpty("rune-glass");
    buttonName->set(text(checkAuto->isOn() ? "kqe_118" : "kqe_113"));
    BlessButton->show(Currencies::Gold, RuneDataManager::getBlessPrice("Gold"));
    BlessButton->object().getAbove<GoldButton>()->isNeverGold = !isBlessingAdvised();
    diamondPrice->show(Currencies::Diamond, RuneDataManager::getBlessPrice("Diamond"));
}

void BlessPanelManager::refreshEquipPart()
{
    const size_t openHoles = size_t(HeroGrowth::getOpenRuneHole(*role));
    bool isNext = std::ranges::any_of(runeBag().runeList, canWear); // one dot is enough for all free slots
    for (size_t hole = 0; hole < equipPart.size(); ++hole) {
        const Rune &rune = role->rune[hole];
        ItemCell &cell = *equipPart[hole].cell;
        rune ? cell.show(*rune) : cell.showEmpty(hole < openHoles ? "mark-plus" : Sprite());
        cell.icon->setColor(rune ? Color{} : Theme::Gold); // a free one calls
        cell.setChosen(rune && rune == RuneChoosen);
        cell.setLocked(hole >= openHoles);
        // Only the first closed hole names its level: with 3 open that is hole 3, while 4 to 7 are
        // just locked.
        cell.setTag(hole == openHoles ? text("kit_level", HeroGrowth::runeHoleLevels[hole]) : "");
        // The exchange stands last so that isNext is used up by an open, empty hole and not by one
        // that gets no dot.
        cell.setDot(hole < openHoles && !rune && std::exchange(isNext, false));
    }
    refreshArrows();
}

void BlessPanelManager::refreshArrows()
{
    const size_t openHoles = size_t(HeroGrowth::getOpenRuneHole(*role));
    for (size_t hole = 0; hole < equipPart.size(); ++hole)
        equipPart[hole].Arrows->setActive(equipKey && hole < openHoles);
}

void BlessPanelManager::refreshPackage()
{
    const auto &runeList = runeBag().runeList;
    Capacity->set(
        formatted("{0}: {1}/{2}", {text("kqe_117"), runeList.size(), DataManager::RunePackageCapacity}));
    setReady(*Merge, runeBag().canMerge());
    setReady(*SellPlain, std::ranges::any_of(runeList, RuneDataManager::isForSale));
    runeParent->fill<ItemCell>(runeList, [&](ItemCell &cell, const Rune &rune) {
        cell.show(rune);
        cell.setChosen(rune == RuneChoosen);
        cell.object().find("Kept")->setActive(rune->isLocked);
    });
}

void BlessPanelManager::refreshChoice()
{
    const Rune rune = RuneChoosen;
    runeName->set(rune ? rune->LName() : "");
    Describe->set(equipKey ? text("rune_place") : rune ? rune->LDescribe() : text("rune_none"));
    const auto [name, value] =
        rune ? RuneDataManager::getRuneAttribute(*rune) : std::pair<std::string, float>();
    Attribute->set(rune && rune->Quality > 1 ? name + ": +" + toText(int(value)) : "");

    // A free socket is filled before a rune is fed.
    bool hasFreeHole = false;
    for (int hole = 0; hole < HeroGrowth::getOpenRuneHole(*role); ++hole)
        hasFreeHole |= !role->rune[size_t(hole)];
    Equip->get<GoldButton>()->means = hasFreeHole ? GoldButton::Best : GoldButton::Enough;

    setReady(*Equip, rune && canWear(rune));
    setReady(*Upgrade, rune && canUpgrade(*rune));

    // A chosen rune that isn't in the bag must be in a hole. That splits the buttons: a rune in a
    // hole can be taken off, one in the bag can be equipped, locked or unlocked. While a hole is
    // awaited, Cancel replaces Equip.
    const bool isInHole = rune && !inBackpack(), isKept = rune && rune->isLocked;
    takeOffButton->setActive(isInHole);
    Equip->setActive(!isInHole && !equipKey);
    Cancel->setActive(equipKey);
    Lock->setActive(rune && !isInHole && !isKept);
    Unlock->setActive(!isInHole && isKept);
}

// --- Drawing

bool BlessPanelManager::hasRoom()
{
    // Asked before any payment or video, because what is drawn goes into the bag.
    if (runeBag().HasPlaceOrNot())
        return true;
    MDebug::LogError("满了");
    toast("kqe_127");
    return false;
}

// Null means that the drawing gave nothing, and the window stays as it was. RuneCreated is set
// before RefreshBackpack(), whose redraw puts it in the drawn cell; the animation then plays on
// the new rune.
void BlessPanelManager::present(const Rune &rune)
{
    if (!rune)
        return;
    RuneCreated = rune;
    RefreshBackpack();
    AnimatedEntrance::play(drawn->object(), 1.8f);
    AudioManager::Instance().PlayButton(rune->Quality > 3 ? "treasure" : "star");
}

// Drawing on and on ends without a word when the gold does.
void BlessPanelManager::Bless()
{
    // beginAuto is cleared only in OnToggleValueChange(), so stopping goes through the toggle.
    const auto stop = [this] { checkAuto->set(false); };
    if (!hasRoom())
        return stop();
    present(RuneBlessing::forGold(
        checkAuto->isOn() ? stop : SupportOffer::forGold(answer([this] { refreshBlessPart(); }))));
}

Routine BlessPanelManager::blessOnAndOn()
{
    while (beginAuto) {
        drawn->isShown() ? Bless() : checkAuto->set(false); // not while the player looks at the holes
        // Every pass waits, even the one that ends the drawing, so beginAuto is looked at again
        // about a quarter of a second later.
        co_await seconds(0.25f);
    }
}

void BlessPanelManager::BtnOfBless()
{
    // The first press with the toggle on starts the routine. A press while it runs finds beginAuto
    // already true, turns the toggle off and draws once more, as a press with the toggle off also
    // does.
    if (checkAuto->isOn() && !std::exchange(beginAuto, true)) {
        stopRoutines(); // one that was stopped may still be waiting
        start(blessOnAndOn());
    } else {
        checkAuto->set(false);
        Bless();
    }
}

void BlessPanelManager::OnToggleValueChange(bool isOn)
{
    if (!isOn)
        beginAuto = false;
    refreshBlessPart();
}

void BlessPanelManager::BlessByDiamond()
{
    if (hasRoom())
        present(RuneBlessing::forDiamonds(SupportOffer::forCurrency(Currencies::Diamond)));
}

void BlessPanelManager::BlessByAD()
{
    if (!hasRoom())
        return;
    VideoPlayManager::PlayVideo(VideoPosEnum::探索源晶, [self = Ref(*this)] {
        // The reward is collected before self is checked, so a player who has watched the video
        // gets the rune even if the window has gone.
        const Rune rune = RuneBlessing::forVideo();
        if (self)
            self->present(rune);
    });
}

// --- The holes

void BlessPanelManager::chooseRune(int index)
{
    const Rune rune = pieceAt(runeBag().runeList, index);
    // Index 0 is let through without a rune, so an empty bag clears the choice. A higher index
    // past the end changes nothing.
    if (!rune && index > 0)
        return;
    RuneChoosen = rune;
    CancelButton();
}

void BlessPanelManager::EquipButton()
{
    if (!inBackpack()) {
        MDebug::Log("请选择要装备的符文");
        return toast("kqe_130");
    }
    if (RuneChoosen->Quality == 1) {
        MDebug::LogError("无法装备");
        return toast("rune_plain");
    }
    // Nothing is placed yet: the rune stays in the bag until ChooseEquipRune() gets a hole.
    equipKey = true;
    refresh();
}

void BlessPanelManager::CancelButton()
{
    equipKey = false;
    refresh();
}

void BlessPanelManager::Back()
{
    equipKey ? CancelButton() : UIManagerBase::Instances->leave(CurrentPanelName);
}

void BlessPanelManager::ChooseEquipRune(int hole)
{
    if (hole >= HeroGrowth::getOpenRuneHole(*role))
        return toast("rune_closed");
    // One press has two meanings. While a rune waits it goes into this hole, filled or not;
    // otherwise the rune in the hole becomes the choice, and an empty hole gives a message. The
    // waiting ends in either case, but a closed hole returns earlier and leaves it on.
    if (std::exchange(equipKey, false) && inBackpack()) {
        runeBag().InlayRune(*role, RuneChoosen, hole);
        PowerNews::ShowPower(role.get());
    } else if (!role->rune[size_t(hole)]) {
        return toast("kqe_129");
    }
    RuneChoosen = role->rune[size_t(hole)];
    refresh();
}

void BlessPanelManager::TakeOffButton()
{
    const auto hole = std::ranges::find(role->rune, RuneChoosen);
    // Empty holes are null too, so without the test of RuneChoosen the search could find one of
    // them and go on to take off nothing.
    if (!RuneChoosen || hole == role->rune.end())
        return toast("kqe_131");
    runeBag().TakeOffRune(*role, int(hole - role->rune.begin()));
    PowerNews::ShowPower(role.get());
    RefreshBackpack();
}

// --- The bag

void BlessPanelManager::LockButton()
{
    if (!inBackpack())
        return MDebug::Log("请选择符文");
    runeBag().LockRune(*RuneChoosen);
    RefreshBackpack();
}

void BlessPanelManager::BtnOfUpgrade()
{
    if (!RuneChoosen) {
        MDebug::Log("请先选择源晶");
        return toast("kqe_130");
    }
    if (!canUpgrade(*RuneChoosen))
        return toast("kqe_132");
    // Prepared before the window opens, because its _OnEnable() works on the rune selected here.
    runeBag().SelectUpgradeRune(RuneChoosen, inBackpack());
    RuneUpgradeWindow::OnShow(role);
    ShowPanel(PanelName::BlessUpgradePanel);
}

void BlessPanelManager::SellOneKey()
{
    runeBag().SaleRunesOneKey();
    // The chosen rune may be among those sold, so the choice starts again at the first.
    RefreshBackpack();
    toast("kqe_128");
}

void BlessPanelManager::AskToComPound()
{
    if (!runeBag().canMerge())
        return toast("rune_merge_none");
    confirm(runeBag().IsContainSeniorRune() ? "rune_merge_fine" : "rune_merge_ask",
            [self = Ref(*this)] { self->IsToComPound(true); });
}

void BlessPanelManager::IsToComPound(bool yes)
{
    if (yes)
        ComPoundOneKey();
}

void BlessPanelManager::ComPoundOneKey()
{
    runeBag().CompoundRunesOneKey();
    RefreshBackpack();
}

void BlessPanelManager::BtnTestAddRune()
{
    if (!HubState::AllowTestButton)
        return;
    for (const Rune &rune : RuneDataManager::TestCreatRune())
        runeBag().AddToPackage(rune);
    RefreshBackpack();
}
