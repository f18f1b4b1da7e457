#pragma once
#include "engine/ui/pointer.h"
#include <set>

// Shows one page at a time: first come the templates, each made when it is first asked for, and then its own
// children.
class Pages final : public Widget {
public:
    std::vector<std::string> templates;

    Object &show(int index);
    Ref<Object> page(int index) const; // none before it was made
    FIELDS(templates)

private:
    std::vector<Ref<Object>> made;
};

// Its children are the tabs. The player's choice turns the pages and goes to `onChanged`.
class Tabs final : public Widget {
public:
    Ref<Pages> pages;
    std::vector<Call> onChanged;

    int chosen() const { return chosen_; }
    void choose(int index);                                  // without a word to `onChanged`
    void setDot(int index, bool on, bool isForSale = false); // nothing leads on to what is for sale
    void setOffered(int index, bool on) { tab(index).setActive(on); }
    Object &tab(int index) const;

    void PressTab(Object *pressed);
    void created() override { choose(chosen_); }
    void hidden() override { opened = {chosen_}; }
    FIELDS(pages, onChanged)
    OPERATIONS(PressTab)

private:
    void leadOn(int index); // to a tab where something waits, once this page has no gold
    void leadBack();        // and when that is none, out of the window

    int chosen_ = 0;
    bool hasDots = false;
    std::set<int> opened; // in this showing: their dots have been followed
};
