#include "windows/ui_manager_base.h"
#include "data/clock/time_data_manager.h"
#include "engine/core/resources.h"
#include "engine/core/scene.h"
#include "engine/stage/crossing.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/image.h"
#include "engine/ui/key_steering.h"
#include "framework/battle/game_manager.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "framework/notice/notices.h"
#include "framework/widgets/entrance.h"
#include "sdk/domestic/l_qorvane.h"
#include "windows/lasting.h"
#include "windows/layer_marks.h"
#include "windows/panel.h"
#include "windows/window_music.h"

COMPONENT(UIManagerBase)

constexpr int MaskStep = 100; // room for what a pop-up draws above itself

void UIManagerBase::created()
{
    Instances = this;
    NormalParent = Scene::find("NormalRoot");
    PopUpParent = Scene::find("PopUpRoot");
    mask = PopUpParent->find("mask");
    for (const Ref<Object> &root : {NormalParent, PopUpParent})
        for (Object *child : root->children())
            if (const PanelName name = parsePanelName(child->name()); name != PanelName::Null)
                Panel[name] = child;
            else if (isEnumKey(child->name()))
                MDebug::LogError(child->name() + " is only a part of a window's name");
}

// --- Opening

static constexpr PanelName online[] = {
    PanelName::BackpackPanel,
    PanelName::WPyrelleTowerPanel,
    PanelName::WPolicePanel,
    PanelName::WPrisonPanel,
    PanelName::AirportPanel,
    PanelName::WShopPanel,
    PanelName::AchievementPanel,
    PanelName::HerosJourney_Window,
    PanelName::PVPMainPanel,
    PanelName::NewOnLineAward_Window,
    PanelName::SignInSevenDay_Window,
    PanelName::WorldBossReadyPanel,
    PanelName::MailShow_Window,
    PanelName::KavRoMainPanel,
    PanelName::MultiPvp,
    PanelName::WMonthCard_Window,
    PanelName::SignInAward_Window,
    PanelName::DayCharging_Window,
    PanelName::GiftCenter_Window,
    PanelName::WelfareCenter_Window,
    PanelName::DailyTask_Window,
    PanelName::UniverseChaseOrdersPanel,
    PanelName::VelloraLevelChoosePanel,
    PanelName::BossSelectPanel,
};

bool UIManagerBase::CanOpenPanel(PanelName name)
{
    return TutorialState::TutorialPlaying || !std::count(std::begin(online), std::end(online), name) ||
           (SdkHost::isOnline() && TimeDataManager::isServerTime);
}

// Tells why, and asks for the server's time a few times in a run.
void UIManagerBase::refuse() const
{
    if (!SdkHost::isOnline())
        return toast("kqe_273");
    if (getSeverTimeCounts >= 3)
        return toast("kqe_274");
    const Ref<LQorvane> sdk = LQorvane::Instance();
    if (sdk && getSeverTimeCounts == 0) {
        MDebug::LogError("正在获取服务器时间,请稍等!");
        sdk->getPackageListData();
    } else {
        TimeDataManager::Instance().GetTimeFromInternet(2);
    }
    toast("kqe_275");
    ++getSeverTimeCounts;
}

void UIManagerBase::OpenPanel(PanelName name, bool Open, bool openMask)
{
    if (!CanOpenPanel(name))
        return refuse();
    show(name, Open, openMask);
}

void UIManagerBase::show(PanelName name, bool Open, bool openMask)
{
    Object &window = windowOf(name); // first: when there is none, all stays as it is
    const bool wasShown = window.isShown();
    if (Open)
        opening(name);
    if (!isPopUp(name))
        if (const Object *other = JudgeHaveNormalPanel(name))
            HidePanel(parsePanelName(other->name()));
    present(name, window, Open, openMask);
    if (Open && wasShown)
        if (const auto panel = window.get<::Panel>())
            panel->askedAgain();
}

void UIManagerBase::greetWith(PanelName offer, bool openMask)
{
    OpenPanel(offer, true, openMask);
    KeySteering::choice = nullptr;
    constexpr float delay = 1;
    if (const Ref<Object> window = find(offer); window && window->isActive())
        for (const DearButton *price : window->getAllBelow<DearButton>())
            if (price->isShown())
                AnimatedEntrance::play(price->object(), 0.8f, delay);
}

Routine UIManagerBase::OpenPanelDelay(PanelName name, Ref<Object> pattern, bool Open, bool openMask)
{
    co_await nextFrame();
    Object *known = find(name);
    present(name, known ? *known : make(name, *pattern), Open, openMask);
}

// The notice of more power comes while the player looks at something that moves.
static void crossOver(PanelName name, Ref<Object> newPage = nullptr, Arrival::Way way = Arrival::Fade)
{
    if (name != PanelName::ImprovePower_Window)
        Crossing::begin(newPage, way);
}

static Arrival::Way wayTo(PanelName name, const std::vector<PanelName> &history)
{
    if (isPopUp(name))
        return Arrival::Fade;
    return std::ranges::count(history, name) ? Arrival::Back : Arrival::Onwards;
}

void UIManagerBase::present(PanelName name, Object &window, bool Open, bool openMask)
{
    if (isPopUp(name))
        raiseMask(window, openMask);
    if (window.isActive() != Open)
        Open ? crossOver(name, Ref(window), wayTo(name, UIPanel)) : crossOver(name);
    window.setActive(Open);
    // Without a mask, enter would press what is still to be seen beside the pop-up.
    if (const auto out = window.getBelow<WayBack>(); out && Open && !openMask && isPopUp(name))
        EventSystem::select(&out->object());
    if (isPopUp(name) && name != PanelName::ImprovePower_Window)
        showTopmost();
    if (Open)
        playMusicOf(name);
}

Object &UIManagerBase::windowOf(PanelName name)
{
    if (Object *known = find(name))
        return *known;
    const std::string path(toText(name));
    const auto pattern = Resources::borrow("windows/" + path);
    if (!pattern)
        throw std::runtime_error("no window " + path);
    return make(name, *pattern);
}

// Hidden, so that nothing of it runs before it has its name and its layer.
Object &UIManagerBase::make(PanelName name, const Object &pattern)
{
    Object &window = pattern.copyPattern();
    window.setName(std::string(toText(name)));
    window.setActive(false);
    window.setParent(isPopUp(name) ? PopUpParent.get() : NormalParent.get());
    window.getOrAdd<RectTransform>().stretch();
    Panel[name] = window;
    return window;
}

void UIManagerBase::raiseMask(Object &popUp, bool visible)
{
    Canvas &canvas = mask->getOrAdd<Canvas>();
    auto &layer = popUp.getOrAdd<ResetPanelLayer>();
    if (&popUp == find(PanelName::ImprovePower_Window)) { // whose news the player goes on looking at
        layer.Layer = canvas.sortingOrder() + MaskStep;
        return layer.SetLayer();
    }
    canvas.setSortingOrder(canvas.sortingOrder() + MaskStep);
    mask->toBack();
    popUp.toBack();
    layer.Layer = canvas.sortingOrder() + 1;
    layer.SetLayer();
    mask->setActive(visible);
}

// What lies below the mask is not seen: a window over a window over a window is hard to read. The notice of
// more power takes nobody's place.
void UIManagerBase::showTopmost()
{
    const int veil = mask->isActive() ? mask->getOrAdd<Canvas>().sortingOrder() : 0;
    const Object *notice = find(PanelName::ImprovePower_Window);
    const bool veilsForNotice =
        notice && notice->isActive() && notice->get<ResetPanelLayer>()->Layer == veil + 1;
    for (Object *popUp : PopUpParent->children())
        if (const auto layer = popUp->get<ResetPanelLayer>(); layer && popUp != notice)
            popUp->getOrAdd<CanvasGroup>().setAlpha(layer->Layer < veil && !veilsForNotice ? 0 : 1);
    // A wait is short, and has nothing to be read.
    const Object *wait = find(PanelName::Waitting_Window);
    if (const auto image = mask->get<Image>())
        image->setAlpha(wait && wait->isActive() ? 0.35f : 1);
}

void UIManagerBase::HidePanel(PanelName name)
{
    Object *window = find(name);
    if (!window || !window->isActive())
        return;
    crossOver(name);
    window->setActive(false);
    if (isPopUp(name))
        settleMask();
}

void UIManagerBase::settleMask()
{
    Canvas &canvas = mask->getOrAdd<Canvas>();
    if (Object *next = JudgeHavePopUpWindow()) {
        mask->toBack();
        next->toBack();
        auto &layer = next->getOrAdd<ResetPanelLayer>();
        layer.SetLayer(); // it may be the one that was closed: the next reward, say, in the same window
        canvas.setSortingOrder(layer.Layer - 1);
        // The notice of more power outlasts the pop-up that brought it, and must not keep its veil.
        const auto needsVeil = [this](const Object *each) {
            return each->isActive() && each != mask.get() && each != find(PanelName::ImprovePower_Window);
        };
        if (std::ranges::none_of(PopUpParent->children(), needsVeil))
            mask->setActive(false);
    } else {
        mask->setActive(false);
        canvas.setSortingOrder(0);
    }
    showTopmost();
}

// --- The way back

void UIManagerBase::remember(PanelName name, Back back)
{
    std::erase(UIPanel, name);
    UIPanel.push_back(name);
    action.emplace_back(name, std::move(back));
}

void UIManagerBase::forget(PanelName name)
{
    const auto pair =
        std::find_if(action.begin(), action.end(), [&](const auto &each) { return each.first == name; });
    if (pair != action.end())
        action.erase(pair);
    if (isPopUp(name))
        std::erase(UIPanel, name);
}

void UIManagerBase::leave(PanelName name)
{
    HidePanel(name);
    if (isPopUp(name))
        return;
    const auto before = std::find_if(UIPanel.rbegin(), UIPanel.rend(),
                                     [&](PanelName each) { return each != name && !isPopUp(each); });
    if (before == UIPanel.rend())
        return MDebug::Log(std::string(toText(name)));
    // Whoever was there may go back there: no gate, or the screen could be left empty.
    show(*before, true, true);
    std::erase(UIPanel, name);
}

void UIManagerBase::hidePopUps()
{
    for (PanelName popUp; (popUp = GetPopOpenPanel()) != PanelName::Null;)
        HidePanel(popUp);
}

void UIManagerBase::leaveFor(PanelName name)
{
    if (!isPopUp(name) && CanOpenPanel(name))
        hidePopUps();
    OpenPanel(name);
}

static bool isOfPopUp(const std::pair<PanelName, UIManagerBase::Back> &way)
{
    return isPopUp(way.first);
}

bool UIManagerBase::hasPopUpToLeave() const
{
    return std::ranges::any_of(action, isOfPopUp);
}

void UIManagerBase::MyReturn()
{
    if (IsInCoroutine || GameManager::Instance().isLoading)
        return;
    if (!SdkHost::isOnline())
        return toast("kqe_276");
    goBack();
}

void UIManagerBase::goBack()
{
    if (action.empty()) {
        MDebug::Log(action.size());
        return MDebug::LogError("返回键失败");
    }
    const auto onTop = std::find_if(action.rbegin(), action.rend(), isOfPopUp);
    // A copy: the window takes its pair away meanwhile.
    const Back back = (onTop == action.rend() ? action.rbegin() : onTop)->second;
    back();
}

void UIManagerBase::DeletePanel(PanelName name)
{
    std::erase(UIPanel, name);
}

void UIManagerBase::RecordUIPanel()
{
    uiPanelCache = UIPanel;
    std::erase_if(uiPanelCache, [](PanelName name) { return beDestroyPanel.contains(name); });
}

void UIManagerBase::ResetUIPanel()
{
    UIPanel = uiPanelCache;
}

void UIManagerBase::CleanUIPanel()
{
    std::erase_if(UIPanel,
                  [](PanelName name) { return name != PanelName::MainPanel && name != PanelName::Cover; });
}

void UIManagerBase::DestroyPanel(PanelName name)
{
    Object *window = find(name);
    if (!window)
        return;
    HidePanel(name);
    window->destroy();
    Panel.erase(name);
    DeletePanel(name);
}

void UIManagerBase::DestroyPanel()
{
    const auto all = Panel;
    for (const auto &[name, window] : all)
        HidePanel(name);
    for (const auto &[name, window] : all) {
        if (name == PanelName::Chat_Window || (name == PanelName::MainPanel && !HubState::isLowDevice))
            continue;
        if (window)
            window->destroyNow();
        Panel.erase(name);
        DeletePanel(name);
    }
    settleMask(); // one that was closed may have opened another
    LastingValues::beginAnew();
}

// --- What is shown

Maybe<Object> UIManagerBase::find(PanelName name) const
{
    const Ref<Object> *window = Panel.find(name);
    return Maybe(window ? window->get() : nullptr);
}

Object *UIManagerBase::JudgeHavePopUpWindow() const
{
    const auto &children = PopUpParent->children();
    const auto top = std::find_if(children.rbegin(), children.rend(), [](const Object *child) {
        return child->isActive() && child->name().ends_with("Window");
    });
    return top == children.rend() ? nullptr : *top;
}

Object *UIManagerBase::JudgeHaveNormalPanel(PanelName except) const
{
    for (Object *child : NormalParent->children()) {
        const PanelName name = parsePanelName(child->name()); // none is what stands beside the windows
        if (child->isActive() && name != PanelName::Null && name != except)
            return child;
    }
    return nullptr;
}

PanelName UIManagerBase::GetCurrentOpenPanel() const
{
    const Object *window = JudgeHaveNormalPanel();
    return window ? parsePanelName(window->name()) : PanelName::MainPanel;
}

PanelName UIManagerBase::GetPopOpenPanel() const
{
    for (const auto &[name, window] : Panel)
        if (isPopUp(name) && PanelOpen(name))
            return name;
    return PanelName::Null;
}

bool UIManagerBase::PanelOpen(PanelName pop) const
{
    const Object *window = find(pop);
    return window && window->isBelow(*PopUpParent) && window->isActive();
}

int UIManagerBase::GetMaxLayer() const
{
    int highest = 0;
    for (const auto &[name, window] : Panel)
        if (const auto canvas = window && window->isShown() ? window->get<Canvas>() : nullptr)
            highest = std::max(highest, canvas->sortingOrder());
    return highest;
}

void UIManagerBase::SetNewLayer(PanelName name, int layer)
{
    if (Object *window = find(name))
        window->getOrAdd<Canvas>().setSortingOrder(layer);
}
