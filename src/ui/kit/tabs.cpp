/*
 * Shows one page at a time and runs the row of tabs that picks it. PressTab() is where a press
 * arrives: choose() repaints the tabs and opens the page, then a crossing begins and the listeners
 * are called. Beside that, Tabs keeps which tabs have been opened, so that a dot leads the player
 * only to a tab not yet seen.
 */
#include "ui/kit/tabs.h"
#include "engine/core/resources.h"
#include "engine/stage/crossing.h"
#include "engine/ui/gold_button.h"
#include "engine/ui/image.h"
#include "engine/ui/key_steering.h"
#include "engine/ui/text.h"
#include "ui/kit/controls.h"
#include "windows/panel.h"

COMPONENT(Pages)
COMPONENT(Tabs)

Ref<Object> Pages::page(int index) const
{
    // The first indices belong to templates, and their page is null until show() has made it.
    // Later ones count the children that were there from the start: with two templates, index 2 is
    // child 0. The check against `made` keeps an index too high from reaching a page made from a
    // template.
    if (size_t(index) < templates.size())
        return size_t(index) < made.size() ? made[size_t(index)] : nullptr;
    const Ref<Object> own = object().child(index - int(templates.size())); // what was made lies behind them
    return std::ranges::count(made, own) ? nullptr : own;
}

// The old page is hidden before the new one is shown.
Object &Pages::show(int index)
{
    Ref<Object> wanted = page(index);
    // Walks a copy, so that the loop holds even if hiding a page changes the children.
    for (const Ref<Object> &other :
         std::vector<Ref<Object>>(object().children().begin(), object().children().end()))
        if (other != wanted)
            other->setActive(false);
    if (!wanted && !templates.empty()) {
        made.resize(templates.size());
        wanted = made.at(size_t(index)) = Resources::make(templates.at(size_t(index)), &object());
    }
    wanted->setActive(true);
    return *wanted;
}

Object &Tabs::tab(int index) const
{
    return *Ref<Object>(object().child(index));
}

void Tabs::choose(int index)
{
    chosen_ = index;
    // Has to come before leadOn() below, which no longer leads to a tab that has been opened.
    opened.insert(index);
    for (int i = 0; i < object().childCount(); ++i) {
        if (const auto gold = tab(i).get<GoldButton>())
            gold->rest();
        tab(i).getOrAdd<Image>().setSprite(i == index ? "accent" : "quiet");
        tab(i).getOrAdd<OpenTab>().setEnabled(i == index);
        if (const auto caption = tab(i).find("Caption"))
            caption->get<Text>()->setColor(i == index ? Theme::Gold : Theme::Text);
        leadOn(i);
    }
    if (pages)
        pages->show(index);
    if (hasDots)
        leadBack();
}

void Tabs::setDot(int index, bool on, bool isForSale)
{
    hasDots = true;
    tab(index).find("Dot")->setActive(on);
    // A tab that is for sale counts as opened at once: it shows its dot but does not lead. When
    // another tab's dot goes out it is forgotten, so that its next dot leads again.
    if (isForSale)
        opened.insert(index);
    else if (!on)
        opened.erase(index);
    leadOn(index);
    leadBack();
}

void Tabs::leadOn(int index)
{
    const auto dot = tab(index).find("Dot");
    const bool waits = index != chosen_ && !opened.contains(index) && dot && dot->isActive();
    tab(index).getOrAdd<DefaultButton>().setEnabled(waits);
    if (waits || tab(index).get<GoldButton>())
        GoldButton::on(tab(index)).isIdle = !waits;
}

void Tabs::leadBack()
{
    const auto leadsOn = [](const Object *tab) {
        const auto mark = tab->get<DefaultButton>();
        return mark && mark->isShown();
    };
    const auto waits = [&](const Tabs *tabs) {
        return std::ranges::any_of(tabs->object().children(), leadsOn);
    };
    // The window leads back only when no tab in any of its rows still waits, so every change of a
    // dot looks at all rows.
    if (const auto window = object().getAbove<Panel>()) // which may have two rows of them
        setLeadsBack(window->object(), std::ranges::none_of(window->object().getAllBelow<Tabs>(), waits));
}

void Tabs::PressTab(Object *pressed)
{
    // The former index is read before choose() overwrites it; it decides from which side the page
    // comes. Pressing the chosen tab again moves no page, but the listeners are still called.
    const int index = pressed->siblingIndex(), before = chosen_;
    choose(index);
    if (!pages)
        Crossing::begin();
    else if (index != before)
        Crossing::begin(pages->page(index), index > before ? Arrival::NextPage : Arrival::PageBefore);
    // Goes through a copy, so a listener may add or remove calls meanwhile.
    for (const Call &call : std::vector(onChanged))
        call(object(), index);
}
