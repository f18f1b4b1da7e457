#include "ui/heroes/special_equip_panel_manager.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/draws.h"
#include "framework/core/event_center.h"
#include "framework/core/state.h"
#include "framework/widgets/audio_manager.h"
#include "framework/widgets/entrance.h"
#include "inventory/gear/zecter_data_manager.h"
#include "inventory/heroes/line_up.h"
#include "inventory/heroes/power_news.h"
#include "inventory/heroes/roster.h"
#include "inventory/inventory_events.h"
#include "shell/hub/displays.h"
#include "ui/heroes/hero_args.h"
#include "ui/heroes/hero_views.h"
#include "ui/kit/kit.h"
#include "ui/kit/long_list.h"

WINDOW(SpecialEquipPanelManager, SpecialEquipmentPanel)

static constexpr int bestZecter = 5;

static ZecterDataManager &zecters()
{
    return ZecterDataManager::Instance();
}

static bool canGrow(const std::shared_ptr<ZectersData> &zecter)
{
    return zecter && zecter->Quality < bestZecter;
}

static std::string skillOf(const ZectersData &zecter)
{
    const auto skill = ZecterDataManager::getZecterSkill(zecter);
    return skill ? skill->LName() + ": " + skill->LDescribe() : "";
}

// A line for each that the piece has at these places. The third is its skill.
static std::vector<StatFact> factsOf(const std::shared_ptr<ZectersData> &zecter,
                                     std::initializer_list<size_t> places)
{
    std::vector<StatFact> facts;
    for (const size_t place : places)
        if (zecter && place < zecter->Attribute.size())
            facts.push_back({zecter->Attribute[place]->Attribute, zecter->Attribute[place]->Value});
    return facts;
}

// What it has beside its own attribute is green: both may be the same one.
static void showFacts(StatList &list, const std::vector<StatFact> &facts)
{
    list.showEach(facts);
    for (int i = 0; i < int(facts.size()); ++i)
        list.get<CellList>()->cell<StatLine>(i).Value->setColor(i ? Theme::Good : Theme::Text);
}

// --- Showing

void SpecialEquipPanelManager::_OnEnable()
{
    role = HerosPanelArgs::role && HerosPanelArgs::role->isOwn ? HerosPanelArgs::role : LineUp::ToPlayRole[0];
    role = role ? HeroRoster::Instance().FindRoleInRolelist(*role) : nullptr; // in the skin of today
    enter(Mode::Look);
    SEquipmentBackpack->reveal(0);
    whileShown(InventoryEvents::obtained, [this](auto...) { refresh(); }); // a mail may bring zecters
}

void SpecialEquipPanelManager::_OnDisable()
{
    zecters().ClearMaterial();
    zecters().CancelSell();
}

void SpecialEquipPanelManager::enter(Mode next, Zecter growing)
{
    _OnDisable();
    mode = next;
    CurrentZecter = std::move(growing);
    selected = mode == Mode::Look && !zecters().zecterList.empty() ? zecters().zecterList[0] : nullptr;
    refresh();
}

std::vector<SpecialEquipPanelManager::Zecter> SpecialEquipPanelManager::backpack() const
{
    std::vector<Zecter> shown = zecters().zecterList;
    std::erase(shown, CurrentZecter);
    return shown;
}

void SpecialEquipPanelManager::refresh()
{
    InfoShow->setActive(mode != Mode::Improve);
    choice->setActive(mode != Mode::Improve);
    ImproveFace->setActive(mode == Mode::Improve);
    SelectSellFace->setActive(mode == Mode::Sell);
    bagButtons->setActive(mode == Mode::Look);
    BtnSelecteSell->setActive(mode == Mode::Look);
    ImproveWorn->setActive(mode == Mode::Look);
    ImproveChosen->setActive(mode == Mode::Look && selected);
    Done->setActive(mode == Mode::Improve);
    feedButtons->setActive(mode == Mode::Improve && canGrow(CurrentZecter));
    const Zecter worn = ZecterDataManager::getRoleZecter(role.get());
    setReady(*TakeOff, worn != nullptr);
    setReady(*ImproveWorn, canGrow(worn));
    setReady(*ImproveChosen, canGrow(selected));
    setReady(*BtnSelecteSell, !backpack().empty());
    setReady(*BtnAutoSelect, !backpack().empty());
    wearer->show(role);
    UpdateZecterInfo(CurrentZecter ? CurrentZecter : worn);
    UpdateBackpack();
    if (CurrentZecter)
        UpdateConsumeBox();
}

void SpecialEquipPanelManager::UpdateZecterInfo(const Zecter &zecter)
{
    if (zecter) {
        SEquipment->show(*zecter);
        SEquipment->setTag(zecter == ZecterDataManager::getRoleZecter(role.get()) ? text("hero_worn") : "");
        HubDisplays::SetZecNameColor(*zecter, *Name);
    } else {
        SEquipment->showEmpty("slot_zecter");
        Name->set(text("kqe_206"));
        Name->setColor(Theme::Text);
    }
    showFacts(*Attribute, factsOf(zecter, {0, 1, 4, 3}));
    const auto itsSkill = zecter ? ZecterDataManager::getZecterSkill(*zecter) : nullptr;
    skill->set(itsSkill ? itsSkill->LName() : "");
}

void SpecialEquipPanelManager::UpdateBackpack()
{
    const auto &forSale = zecters().ZecterSellList;
    LongList::fill<ItemCell>(*SEquipmentBackpack, backpack(),
                             [this, forSale](ItemCell &cell, const Zecter &zecter) {
                                 const bool isFood = zecters().ZecterExpList.contains(zecter);
                                 cell.show(*zecter);
                                 cell.setChosen(zecter == selected && !isFood);
                                 cell.setTicked(isFood || std::ranges::count(forSale, zecter));
                             });

    const Zecter worn = ZecterDataManager::getRoleZecter(role.get());
    const bool isBetter = selected && (!worn || selected->Quality > worn->Quality);
    Wear->get<GoldButton>()->isNeverGold = !isBetter; // an equal one may be worn, but nobody needs to
    setReady(*Wear, bool(selected));
    selection->setActive(selected && mode != Mode::Improve);
    if (selected) {
        selectedCell->show(*selected);
        HubDisplays::SetZecNameColor(*selected, *ZecName);
        Describe->set(skillOf(*selected));
        showFacts(*comparison, factsOf(selected, {0, 1, 3, 4}));
    }

    int gold = 0;
    for (const Zecter &zecter : forSale)
        gold += zecter->Price;
    proceeds->showWords("+" + toText(gold), "gold");
    BtnSureSell->setActive(!forSale.empty());
}

// All but the attribute that it came with.
static FightAttribute gainedByFeeding(ZectersData zecter)
{
    zecter.Attribute.at(0) = std::make_shared<ZecterAttribute>(*zecter.Attribute.at(0));
    zecter.Attribute[0]->Value = 0;
    return ZecterDataManager::getAttribute(zecter);
}

void SpecialEquipPanelManager::UpdateConsumeBox()
{
    const auto &materials = zecters().ZecterExpList;
    const std::vector<Zecter> slots(materials.begin(), materials.end());
    ConsumableSEBox->fill<ItemCell>(slots, [](ItemCell &cell, const Zecter &zecter) { cell.show(zecter); });
    HubDisplays::SetZecNameColor(*CurrentZecter, *improved);
    gained->show(gainedByFeeding(*CurrentZecter));
    const auto learned = ZecterDataManager::getZecterSkill(*CurrentZecter);
    gainedSkill->set(learned ? learned->LName() : "");
    BtnAutoSelect->setActive(materials.empty());
    BtnCancelAutoSelect->setActive(!materials.empty());
    setReady(*Feed, !materials.empty());

    const bool isBest = CurrentZecter->Quality >= bestZecter;
    nextQuality->setVisible(!isBest);
    selection->setActive(!isBest);
    if (isBest)
        return ExpSlider->showPart(1, text("kqe_203"));
    ZectersData grown = *CurrentZecter;
    ++grown.Quality;
    selectedCell->show(grown);
    const ZecterAttribute &main = *CurrentZecter->Attribute.at(0);
    nextQuality->show(main.Attribute, generalText(main.Value) + "%");
    nextQuality->setNext(generalText(main.Value + CurrentZecter->Increase) + "%", true);
    const float part = std::min(1.f, float(CurrentZecter->TotalExp + zecters().getTotalExp()) /
                                         float(ZecterDataManager::getQualityUpExp(*CurrentZecter)));
    ExpSlider->showPart(part, toText(int(part * 100)) + "%");
}

// --- Choosing and wearing

void SpecialEquipPanelManager::Select(int pos)
{
    selected = backpack().at(size_t(pos));
    if (mode == Mode::Sell)
        return BtnOfTick(pos, !std::ranges::count(zecters().ZecterSellList, selected));
    if (mode == Mode::Improve)
        toggleMaterial(selected);
    refresh();
}

void SpecialEquipPanelManager::BtnOfEquipSE()
{
    if (!selected || !role)
        return toast("kqe_211");
    zecters().PutOn(*role, selected);
    PowerNews::ShowPower(role.get());
    enter(Mode::Look);
    AnimatedEntrance::play(SEquipment->object(), 1.5f);
}

void SpecialEquipPanelManager::BtnOfTakeOffSE()
{
    if (!role || !role->zecter)
        return toast("kqe_212");
    zecters().TakeOff(*role);
    PowerNews::ShowPower(role.get());
    enter(Mode::Look);
}

// --- Feeding

void SpecialEquipPanelManager::BtnOfImproveCurrent()
{
    role && role->zecter ? improve(role->zecter) : toast("kqe_206");
}

void SpecialEquipPanelManager::BtnOfImproveBackpack()
{
    selected ? improve(selected) : toast("kqe_208");
}

void SpecialEquipPanelManager::improve(const Zecter &zecter)
{
    canGrow(zecter) ? enter(Mode::Improve, zecter) : toast("kqe_207");
}

void SpecialEquipPanelManager::toggleMaterial(const Zecter &zecter)
{
    if (zecters().ZecterExpList.contains(zecter))
        zecters().CancelChooseMaterial(zecter);
    else if (zecters().ZecterExpList.full())
        toast("kqe_201");
    else if (zecters().isExpFull(*CurrentZecter))
        toast("kqe_202");
    else
        zecters().ChooseMaterial(zecter);
}

void SpecialEquipPanelManager::BtnOfAutoSelect()
{
    if (!CurrentZecter || backpack().empty())
        return toast("kqe_209");
    zecters().ChooseMaterialOneKey(CurrentZecter);
    refresh();
}

void SpecialEquipPanelManager::BtnOfCancelAutoSelect()
{
    zecters().ClearMaterial();
    refresh();
}

void SpecialEquipPanelManager::BtnOfSureImprove()
{
    if (!CurrentZecter || zecters().ZecterExpList.empty())
        return toast("kqe_210");
    const bool isWorn = role && role->zecter == CurrentZecter;
    zecters().AddExp(CurrentZecter, isWorn ? role.get() : nullptr);
    enter(Mode::Improve, CurrentZecter);
    AnimatedEntrance::play(SEquipment->object(), 1.5f);
    AudioManager::Instance().PlayButton("growth");

    InventoryEvents::levelled(InventoryEvents::Gear::Zecter, CurrentZecter->Quality, 1);
    EventCenter::Broadcast("BodyChange");
    PowerNews::ShowPower(role.get());
    if (!isWorn && CurrentZecter->Quality == bestZecter)
        toast("kqe_207");
}

// --- Selling

void SpecialEquipPanelManager::BtnOfSelectSell()
{
    backpack().empty() ? toast("kqe_204") : enter(Mode::Sell);
}

void SpecialEquipPanelManager::BtnOfTick(int pos, bool isTick)
{
    zecters().RefreshSellList(backpack().at(size_t(pos)), isTick);
    refresh();
}

void SpecialEquipPanelManager::BtnOfSureSell()
{
    zecters().Sell();
    enter(Mode::Look);
    toast("kqe_205");
}

void SpecialEquipPanelManager::CreatSE()
{
    if (!HubState::AllowTestButton)
        return;
    for (int i = 0; i < 10; ++i)
        zecters().Add(ZecterDataManager::CreateZecterRandom(Draws::upTo(1, bestZecter)));
    _OnEnable();
}
