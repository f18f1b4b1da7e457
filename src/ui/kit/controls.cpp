#include "ui/kit/controls.h"
#include "engine/core/resources.h"
#include "engine/ui/gold_button.h"
#include "engine/ui/key_steering.h"
#include "ui/kit/kit.h"
#include "windows/ui_manager_base.h"

COMPONENT(TaskClaim)
COMPONENT(AmountPicker)
COMPONENT(RulesButton)

void TaskClaim::show(ClaimState state)
{
    Go->setActive(state == ClaimState::Open);
    Collect->setActive(state == ClaimState::Ready);
    setMeans(*Collect, GoldButton::Free);
    Done->setActive(state == ClaimState::Claimed);
}

void TaskClaim::show(bool isReached, bool isClaimed)
{
    show(claimState(isReached, isClaimed));
}

void TaskClaim::setOpen(bool isOpen)
{
    setReady(*Go, isOpen);
    Closed->setActive(!isOpen);
}

static void showWhetherItServes(const Object &button, bool serves)
{
    if (const auto face = button.get<Image>(); face && face->isButton())
        face->setMaterial(serves ? "" : "grey");
}

void setReady(const Object &button, bool isReady)
{
    const auto gold = button.get<GoldButton>();
    if (gold)
        gold->isIdle = !isReady;
    showWhetherItServes(button, isReady && !(gold && gold->means == GoldButton::Short));
}

void setMeans(const Object &button, GoldButton::Means means)
{
    const auto gold = button.get<GoldButton>();
    if (gold)
        gold->means = means;
    showWhetherItServes(button, means != GoldButton::Short && !(gold && gold->isIdle));
}

void setLeadsBack(const Object &window, bool leads)
{
    GoldButton::on(window.getBelow<WayBack>(true)->object()).isIdle = !leads; // the header comes first
}

void offerChosen(Object &take, Object &ask, bool isChosen)
{
    ask.setActive(!isChosen);
    take.setActive(false);
    take.setActive(isChosen);
}

// --- Amounts

void AmountPicker::set(int value)
{
    value_ = std::clamp(value, least, most);
    number->set(value_);
    if (sure)
        setReady(*sure, value_ > 0);
}

void AmountPicker::setRange(int from, int to)
{
    least = from;
    most = std::max(from, to);
    set(value_);
}

void AmountPicker::pick(int value)
{
    const int before = value_;
    set(value);
    if (value_ == before)
        return toast(value < least ? "kit_least" : "kit_most");
    for (const Call &call : std::vector(onChanged))
        call(object(), value_);
}

// --- Rules

namespace {

// No window of its own name, but it has its turn on the back stack.
class RulesPopup final : public Component {
public:
    Ref<Text> words;

    void Close() { object().destroyNow(); }
    void shown() override
    {
        UIManagerBase::Instances->remember(PanelName::Null, [this] { Close(); });
        UIManagerBase::Instances->DeletePanel(PanelName::Null);
        UIManagerBase::opening.listen(*this, [this](PanelName) { Close(); });
    }
    void hidden() override
    {
        if (UIManagerBase::Instances)
            UIManagerBase::Instances->forget(PanelName::Null);
    }
    FIELDS(words)
    OPERATIONS(Close)
};
COMPONENT(RulesPopup)

} // namespace

void showRules(const std::string &words)
{
    const Ref<Object> popup = Resources::make("parts/RulesPopup", &UIManagerBase::Instances->object());
    popup->get<RulesPopup>()->words->set(words);
}

void RulesButton::ShowRules()
{
    showRules(text(rules));
}
