/*
 * Shows the roster beside three places for chosen heroes. Each click changes the array of places
 * and then redraws both lists from it, so ticks and places agree.
 */
#include "ui/spare/fail_manager.h"
#include "inventory/heroes/roster.h"
#include "shell/hub/services.h"
#include "ui/kit/kit.h"

COMPONENT(FailManager)

void FailManager::created()
{
    HubServices::SendDeathLog(0);
}

void FailManager::refresh()
{
    failHeroUIList->fill<ItemCell>(HeroRoster::Instance().roleList, [&](ItemCell &cell, const auto &hero) {
        cell.show(hero);
        cell.setTicked(std::ranges::count(choicedFaileHeroDataList, hero));
    });
    choicedFailHeroUIList->fill<ItemCell>(choicedFaileHeroDataList,
                                          [](ItemCell &cell, const auto &hero) { cell.show(hero); });
}

void FailManager::ClickChoicedHero(int heroIndex)
{
    auto &places = choicedFaileHeroDataList;
    const auto &hero = HeroRoster::Instance().roleList.at(size_t(heroIndex));
    // A hero already chosen leaves a gap, and the others keep their places. A new one takes the
    // first gap: with A, none, C it lands in the middle. With no gap nothing changes.
    if (const auto taken = std::ranges::find(places, hero); taken != places.end())
        taken->reset();
    else if (const auto free = std::ranges::find(places, std::shared_ptr<HeroData>()); free != places.end())
        *free = hero;
    refresh();
}

void FailManager::ClickPlace(int place)
{
    choicedFaileHeroDataList.at(size_t(place)).reset();
    refresh();
}
