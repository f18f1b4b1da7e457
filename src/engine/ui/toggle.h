#pragma once
#include "engine/ui/selectable.h"

class ToggleGroup;

// Its event is fired inside the call that changes it, and only by a real change. In a group the old one's
// "off" comes before the new one's "on".
class Toggle : public Selectable {
public:
    Event<bool> changed;
    std::vector<Call> onChanged;

    bool isOn() const { return isOn_; }
    void set(bool on) { change(on, true); }
    void setSilently(bool on) { change(on, false); }
    void setGroup(ToggleGroup *group);

    void created() override;
    void submit() override;
    void pointer(Pointer::Kind kind, const Pointer &pointer) override;
    void paintOver(Painter &painter) const override;

    COMMON_FIELDS(interactable_, isOn_, group_, mark, onChanged)
    Ref<Object> mark; // shown while it is on

private:
    friend class ToggleGroup;
    void change(bool on, bool tell);
    bool isOn_ = false;
    bool untold = false; // it is on, and its listeners wait until the others are off
    Ref<ToggleGroup> group_;
};

// At most one of its toggles is on. The player can only choose another one, unless allowSwitchOff is set;
// code may switch off any.
class ToggleGroup final : public Component {
public:
    bool allowSwitchOff = false;

    bool anyOn() const { return on(); }
    Toggle *on() const;

    FIELDS(allowSwitchOff)

private:
    friend class Toggle;
    void switchOffOthers(const Toggle &than, bool tell);
    std::vector<Ref<Toggle>> members;
};
