// Small parts for the hometown's windows. A template puts them on its cells and buttons.
#pragma once
#include "engine/core/object.h"
#include "engine/ui/sprite.h"
#include "ui/kit/fwd.h"

class Button;
class Image;

// The two looks of a button behind one call. It acts again when it comes to be enabled and shown.
class ButtonCandy final : public Component {
public:
    Sprite disable, abled; // without the second, the image's own
    Ref<Button> targetButton;
    Ref<Image> target;
    FIELDS(disable, abled, targetButton, target)

    void created() override;
    void shown() override;
    bool PreCheck(); // whether there is a button with an image
    void SetEnable(bool state);
};

// A box with an item, and a mark that each call turns over.
class SubBoxUnit final : public Component {
public:
    int itemId = 0;
    Ref<Image> icon, selectedIcon;
    Ref<Text> numText, subText, showText; // the last tells more, in a panel of its own
    FIELDS(itemId, icon, selectedIcon, numText, subText, showText)

    bool Selected(); // whether the mark is shown now
    void release();  // the finger has gone: the panel closes
    OPERATIONS(release)
};

// A label with its value.
class SimpleUnit final : public Component {
public:
    Ref<Text> sText, dText;
    FIELDS(sText, dText)
};

// A picture with its caption.
class PreviewUnit final : public Component {
public:
    Ref<Image> background, icon;
    Ref<Text> content;
    FIELDS(background, icon, content)
};

class ChildUnit;

// Of its children one is chosen at most, and a press on that one changes nothing.
class UnitParent final : public Component {
public:
    std::vector<Ref<ChildUnit>> childs;
    Ref<ChildUnit> selectedChild;

    void AddChild(ChildUnit &child);
    void OnChangeChild(ChildUnit &child);
};

// An entry of such a group.
class ChildUnit final : public Component {
public:
    int childId = 0;
    Ref<Image> icon, selectedBg;
    Ref<Text> numText, subText;
    Ref<Button> selfBtn;
    FIELDS(childId, icon, selectedBg, numText, subText, selfBtn)

    void created() override;
    void frame() override;
    void hidden() override; // its button forgets all listeners

    bool IsOn() const { return isOn; }
    // With both it is chosen in the next frame.
    void SetIsOn(bool value) { isOn = value; }
    void Changed(bool value) { changed = value; }
    void SetListener(); // a press chooses it
    bool Selected();    // turns the highlight over, and tells it
    void ChangeChild();

private:
    friend UnitParent;
    Ref<UnitParent> parent;
    bool isOn = false, changed = false;
};
