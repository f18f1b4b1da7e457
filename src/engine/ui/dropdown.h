#pragma once
#include "engine/ui/selectable.h"

class Text;

// Shows the chosen one of its options; a tap opens the list of all.
class Dropdown : public Selectable {
public:
    Event<int> changed;
    std::vector<Call> onChanged;
    Ref<Text> label; // shows the choice

    int value() const { return value_; }
    void set(int value);
    void setOptions(std::vector<std::string> options);

    bool isOpen() const { return bool(list); }
    void open();
    void close();
    static bool closeOpen(); // the one that is open, if any

    void created() override;
    void hidden() override;
    void submit() override { isOpen() ? close() : open(); }
    void pointer(Pointer::Kind kind, const Pointer &pointer) override;

    COMMON_FIELDS(interactable_, value_, options_, label, onChanged)

private:
    int existing(int value) const;
    void refresh();
    int value_ = 0;
    std::vector<std::string> options_;
    Ref<Object> list;
};
