/*
 * Raises a hero's stars, either for fragments and gold or by a volume, and celebrates the result.
 * The first window pays through HeroSteps::advance and prepares an offer for a shortage; the
 * second confirms a volume chosen elsewhere and uses it through HeroSteps::useVolume. Both fill
 * CompleteAdvanceArgs before they open the third, which plays a timed scene from those values. The
 * windows pass the hero and the stars before the change through shared static arguments, so these
 * must be set before the next panel is shown.
 */
#include "ui/heroes/advance_windows.h"
#include "data/save/tutorial_record.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/items.h"
#include "engine/core/draws.h"
#include "engine/tween/tween.h"
#include "engine/ui/layout.h"
#include "features/results/outcome.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "framework/widgets/audio_manager.h"
#include "inventory/gear_pages.h"
#include "inventory/grants/grants.h"
#include "inventory/hero_lists.h"
#include "inventory/heroes/growth.h"
#include "inventory/heroes/hero_steps.h"
#include "inventory/heroes/rows.h"
#include "inventory/heroes/skills.h"
#include "inventory/heroes/skins.h"
#include "inventory/item_data_manager.h"
#include "inventory/support_offer.h"
#include "inventory/window_pages.h"
#include "shell/hub/displays.h"
#include "shell/hub/services.h"
#include "ui/heroes/fragment_ways.h"
#include "ui/heroes/hero_views.h"
#include "ui/kit/kit.h"

WINDOW(HerosAdvanceManager, HerosAdvance_Window)
WINDOW(MakeSureUseAdvancedManager, MakeSureUseAdvanced_Window)
WINDOW(CompleteAdvanceManager, CompleteAdvance)

static void showStarChange(StatList &values, const HeroData &hero, int level, int from, int to)
{
    // Both sides use the same level, so the difference comes from the stars alone.
    values.showChange(HeroSteps::valuesAt(hero, level, from), HeroSteps::valuesAt(hero, level, to));
}

// --- For fragments and gold

bool HerosAdvanceManager::IsPlayerTeah()
{
    // Only the value 1 lets the lesson start; teach moves it on to 2, so it does not come again.
    return !TutorialState::TutorialPlaying && TutorialRecord::GetTutorial("Teach16") == 1;
}

void HerosAdvanceManager::_OnEnable()
{
    refresh();
    whileShown(ItemsManager::onAddItems, [this] { refresh(); });
    teach();
}

// With the gold for it, and for a hero who has the fragments.
void HerosAdvanceManager::teach()
{
    if (!IsPlayerTeah() || !role || !FragmentGoal::of(*role).isReached())
        return;
    HubServices::ToPlayTutorial(16);
    // The mark is set only if the tutorial really began. Had it not, the next opening tries again.
    if (TutorialState::TutorialPlaying)
        TutorialRecord::SetTutorial("Teach16", 2);
}

void HerosAdvanceManager::_OnDisable()
{
    Model->show(nullptr);
    SupportOffer::IsShowCoin = false;
}

void HerosAdvanceManager::refresh()
{
    if (!role)
        return;
    // At the most stars next equals the present stars, so Quality < next serves below as the test
    // for whether the hero can still rise.
    const int next = std::min(role->Quality + 1, HeroSteps::mostStars);
    showFigure(*Model, *role);
    badge->show(*role, role->Quality);
    NowInfo->show(role->Quality);
    AdvancedInfo->show(next);
    levelCap->set(role->MaxLevel(), HeroGrowth::getRoleQualityData(next)->MaxLevel);
    // One list for the values and one for the chances, filled from the same two states.
    for (const Ref<StatList> &list : {values, chances})
        showStarChange(*list, *role, role->Level, role->Quality, next);

    // The next skill is announced from 2 stars on. Skills count from 0, so a hero of 2 stars shows
    // the one at index 2, his third, which comes with the third star. The list must reach that
    // far.
    const bool bringsSkill = role->Quality >= 2 && role->Quality < next;
    const auto skill = bringsSkill ? HeroSkills::getRoleSkills(*role).at(size_t(role->Quality)) : nullptr;
    skillBox->setActive(bool(skill));
    if (skill) {
        newSkill->show({skill->Icon, skill->LName(), 5});
        newSkillName->set(skill->LName());
        newSkillInfo->set(skill->LDescribe());
    }

    debris->showNeed(role->DebrisID, HeroSteps::fragmentsToAdvance(*role));
    debrisName->set(HeroGrowth::getDebrisOfRole(*role)->LItemName());
    AdvancedCount->show(Currencies::Gold, HeroGrowth::getQualityUpGold(*role));
    // Only a hero at the top cannot press the button. Missing fragments or gold merely make it
    // look not ready, because the press is what brings up the offers of whenShort.
    BtnSure->setInteractable(role->Quality < next);
    setReady(BtnSure->object(),
             role->isOwn && FragmentGoal::of(*role).isReached()); // or else one finds some first
}

void HerosAdvanceManager::BtnOfSure()
{
    // The answer to a shortage is chosen before the attempt, from what the player holds at that
    // moment. Celebration follows only if the advance took place.
    if (role && HeroSteps::advance(*role, whenShort()))
        celebrate();
}

void HerosAdvanceManager::celebrate()
{
    // The arguments go first, as the celebration reads its hero as soon as it is enabled.
    CompleteAdvanceArgs::OnShow(role, PanelName::HerosPanel);
    ShowPanel(PanelName::CompleteAdvance);
}

// None: the ledger tells the player itself.
std::function<void()> HerosAdvanceManager::whenShort()
{
    constexpr int kavro = 5025;
    // Gold is tested before fragments, so a player who may lack both is offered gold.
    if (!canPay({{Currencies::Gold, HeroGrowth::getQualityUpGold(*role)}}))
        return [this] { offerGold(); };
    // Only heroes of this list, with one exception, get the offer of fragments.
    if (HeroLists::CANNT_USE_DEBRIS_ROLE.contains(baseIdOf(*role)) && baseIdOf(*role) != kavro)
        return [this] { offerFragments(); };
    return nullptr;
}

void HerosAdvanceManager::offerGold()
{
    confirm("kqe_88", answer([this] {
                HidePanelSelf();
                // The page is set up before the panel is shown, so that it opens on gold.
                ChargePage::OnShow(nullptr);
                ChargePage::opensOnGold = true;
                ShowPanel(PanelName::ChargePanel_Window);
            }));
}

// What follows the fragment's name, and where the player is led.
static std::pair<const char *, void (*)()> fragmentOffer(const HeroData &hero)
{
    // The first match wins: a fragment with a single source leads there, then come the heroes
    // barred from the month card, and all others go to it.
    if (const FragmentWay *only = FragmentWay::onlyOneTo(*HeroGrowth::getDebrisOfRole(hero)))
        return {only->offer, only->go};
    if (HeroLists::canntUseMonthCardAndHeroSelect.contains(baseIdOf(hero)))
        return {"zzkt_7", FragmentWays::GoToShop2};
    return {"kqe_89", FragmentWays::GoToMonthCard};
}

void HerosAdvanceManager::offerFragments()
{
    const auto [words, go] = fragmentOffer(*role);
    // The capture copies the function pointer, so the answer can arrive long after this function
    // has returned.
    HubServices::OpenPopWindow(HubDisplays::GetItmeName(role->DebrisID) + text(words),
                               answer([this, go = go] {
                                   HidePanelSelf();
                                   go();
                               }));
}

void HerosAdvanceManager::BtnUseAdvancedVolume()
{
    constexpr int volumes = 4;
    // No hero and a hero of the barred list are refused with the same words.
    if (!role || HeroLists::CANNT_USE_DEBRIS_ROLE.contains(baseIdOf(*role)))
        return toast("kqe_90");
    UseAdvancedPage::UseAdvancedRole = role;
    const ItemDataManager &backpack = ItemDataManager::Instance();
    // Two different lacks are told apart: with no volumes at all the player is offered the shop,
    // and with volumes of which none fits he only gets a message.
    if (const auto all = backpack.ScreenItemList(volumes); !all || all->empty()) {
        MDebug::Log("没有进阶卷数据");
        return confirm("kqe_92", [] { ShopPage::leaveFor(ShopPage::Packs, AllItems::三星进阶卷轴); });
    }
    const auto fitting = backpack.ScreenPropByQuality(role->Quality);
    fitting && !fitting->empty() ? ShowPanel(PanelName::UseAdvanced_Window) : toast("kqe_91");
}

void HerosAdvanceManager::BtnAddDebris()
{
    HerosDebrisArgs::role = role;
    ShowPanel(PanelName::HerosDebris_Window);
}

void HerosAdvanceManager::UpdateHeroPanelInfo()
{
    HidePanelSelf();
    HerosPanelArgs::changed();
}

void HerosAdvanceManager::BtnOfTest()
{
    if (!HubState::AllowTestButton || !role)
        return;
    // QualityUp is called directly below, without the checks of the normal way, so the top has to
    // be guarded here.
    if (role->Quality >= HeroSteps::mostStars)
        return MDebug::Log("阶级最高，不能进阶");
    HeroGrowth::QualityUp(*role);
    celebrate();
}

void HerosAdvanceManager::CreatAdvanceValum()
{
    if (HubState::AllowTestButton)
        for (int left = Draws::upTo(50, 99); left > 0; --left)
            Grants::AddAllData(Draws::upTo(11, 15));
}

// --- For a volume

void MakeSureUseAdvancedManager::_OnEnable()
{
    // Both arguments are needed to work out the stars; without them nothing is filled in.
    if (!MakeSureUseAdvancedRole || !UsedAdvanced)
        return;
    const HeroData &hero = *MakeSureUseAdvancedRole;
    const int stars = HeroSteps::starsByVolume(hero, UsedAdvanced->ItemID);
    before->show(hero, hero.Quality);
    after->show(hero, stars);
    showStarChange(*values, hero, hero.Level, hero.Quality, stars);
    price->show(UsedAdvanced->ItemID, 1);
}

void MakeSureUseAdvancedManager::ClickSure()
{
    // A copy of the pointer, which holds the hero while windows are hidden and the shared
    // arguments are set.
    const auto hero = MakeSureUseAdvancedRole;
    if (!hero || !UsedAdvanced)
        return;
    // Must be read before useVolume changes the hero, since the checks and the celebration compare
    // with the old stars.
    const int from = hero->Quality;
    // A volume that would lift the hero by nothing is refused before it is spent.
    if (HeroSteps::starsByVolume(*hero, UsedAdvanced->ItemID) == from)
        return toast("hero_volume_useless");
    if (!HeroSteps::useVolume(*hero, UsedAdvanced->ItemID))
        return;
    // The flag is set by the volume list; the two windows beneath would still show the hero's old
    // stars.
    if (IsFromTeamPanle) {
        HidePanel(PanelName::UseAdvanced_Window);
        HidePanel(PanelName::HerosAdvance_Window);
    }
    // From 3 to 5 stars this is true, as 5 > 4; from 3 to 4 it is false.
    CompleteAdvanceArgs::IsUseAdvanced = hero->Quality > from + 1; // one star looks like any other advance
    CompleteAdvanceArgs::UnComleteAdvanceRoleQuality = from;
    // The assignment hands the same hero to the hero window, to which the celebration leads back.
    CompleteAdvanceArgs::OnShow(HerosPanelArgs::role = hero, PanelName::HerosPanel);
    ShowPanel(PanelName::CompleteAdvance);
}

// --- The celebration

void CompleteAdvanceManager::_OnEnable()
{
    // An earlier scene may still be waiting at one of its pauses, and two at once would move the
    // same widgets.
    stopRoutines();
    HeroNatureParent->setActive(!CompleteAdvanceRole); // nothing but the way out, then
    if (CompleteAdvanceRole && isShown())
        start(present());
}

void CompleteAdvanceManager::_OnDisable()
{
    // Left set, it would make the next ordinary advance compare with the stars remembered from
    // this one.
    IsUseAdvanced = false;
    AudioManager::Instance().StopSpeak();
}

// The stars stand in the sky above the hero: the new one, large, in the middle, and the others about it.
static void hangInArch(const Object &stars, int count)
{
    // Angles are measured from straight up, negative to the left. Of five stars the last child
    // stands at 0 degrees, the one before it at -(7 + 19) = -26, the next at 26, and the first two
    // at 45 and -45. The integer division gives each pair the same distance.
    constexpr float radius = 330, step = 19 * Radians, room = 7 * Radians; // which the large one needs
    for (Object *star : stars.children()) {
        const int before = count - 1 - star->siblingIndex(); // so many came after it
        const float aside = before == 0 ? 0 : room + step * float((before + 1) / 2);
        const float angle = before % 2 ? -aside : aside;
        star->setLocalPosition({radius * std::sin(angle), radius * std::cos(angle), 0});
        star->get<RectTransform>()->setSize(Vec2(1, 1) * (before == 0 ? 190 : 96));
        star->get<Image>()->setSprite("star");
    }
}

// Runs in three steps divided by the waits: the first effect with the hero hidden, then the hero
// with his win pose and sound, then the values and stars while the scene moves aside.
Routine CompleteAdvanceManager::present()
{
    constexpr float besideValues = -290;
    const auto hero = CompleteAdvanceRole;
    // A hero with forms may celebrate in a form other than the worn one; skinId is then a position
    // in his skins and must lie within them. Figure and values both follow this form.
    const int formId = hasForms(*hero) && skinId != worn ? hero->skins.at(size_t(skinId)) : hero->RoleID;
    const auto grown = hasForms(*hero) ? HeroSkins::FindSkinInfo(formId) : hero;

    // The former slide has to be stopped before the position is reset, or it would pull the scene
    // away again.
    Tween::kill(*scene);
    scene->setPosition({});
    ModelParentNode->setVisible(false);
    CallEffect.at(1)->setActive(false);
    CallEffect.at(0)->setActive(true);
    co_await seconds(0.45f);

    MDebug::Log(hero->RoleID, hero->RoleModel);
    CallEffect.at(1)->setActive(true);
    ModelParentNode->setVisible(true);
    // The figure comes from the table row of the form, while the values come from grown.
    showFigure(*ModelParentNode, *HeroRows::FindRoleNotClone(formId));
    ModelParentNode->play("Win");
    AudioManager::Instance().PlayButton("win");
    co_await seconds(0.5f);

    HeroNatureParent->setActive(true);
    showValues(*grown);
    EffectStarParent->show(grown->Quality);
    // The stars have to exist before they can be placed, and be in place before they fly in.
    hangInArch(EffectStarParent->object(), grown->Quality);
    EffectStarParent->flyIn();
    Tween::moveToX(*scene, besideValues, 0.5f);
}

void CompleteAdvanceManager::showValues(const HeroData &grown)
{
    const HeroData &hero = *CompleteAdvanceRole;
    MDebug::Log(IsUseAdvanced ? "使用直升卷" : "未使用直升卷");
    // A volume may skip stars, so the remembered number is used: from 3 to 5 the change is shown
    // against 3. An ordinary advance to 4 compares with 4 - 1 = 3.
    const int from = IsUseAdvanced ? UnComleteAdvanceRoleQuality : grown.Quality - 1;
    Tag->setSprite(HubDisplays::Tags[hero.AttackType]);
    Name->set(hero.LRoleName());
    Level->set(text("rvo_8") + ": " + toText(grown.Level));
    // The lower side never goes below one star, even if the hero has just one and the subtraction
    // gave 0.
    showStarChange(*values, hero, grown.Level, std::max(from, 1), grown.Quality);
    values->lines().flyIn();
}
