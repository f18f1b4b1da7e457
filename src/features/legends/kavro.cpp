/*
 * Keeps the daily tries of Kavro's five levels, the heroes who have won there, and the waking of
 * his forms. Both daily records carry a date and are reached through today(), which swaps in a
 * fresh record when a new day begins. The used heroes belong to the level in selectId, so that
 * must be set before they are read or saved. His stars limit which levels count and which forms
 * can be woken.
 */
#include "features/legends/kavro.h"
#include "data/clock/periods.h"
#include "data/save/record_reader.h"
#include "data/save/save_key.h"
#include "data/save/saved.h"
#include "data/tables/rows/heroes.h"
#include "features/modes/common/mode_team.h"
#include "inventory/heroes/growth.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/heroes/skins.h"
#include <algorithm>

namespace kavro {

static std::optional<int> parseNumber(const std::string &text)
{
    return toInt(text);
}

struct Tries {
    std::vector<int> remainNums = std::vector<int>(KavRoTries::levels, 3);
    DateTime currentDate;

    // The text reads like 3_3_2_3_3 with the date behind a comma. Another number of counts than
    // five is refused, because a level is used as the index.
    static std::optional<Tries> Parse(const std::string &text)
    {
        RecordReader pieces(text, ",");
        const Tries tries{pieces.list("_", parseNumber), DateTime::parse(pieces.text()).value_or(DateTime())};
        return pieces.sound() && tries.remainNums.size() == KavRoTries::levels ? std::optional(tries)
                                                                               : std::nullopt;
    }
    std::string ToString() const { return join(remainNums, "_") + ',' + currentDate.text(); }
};

struct UsedHeroes {
    DateTime currentDate;
    // Five lists, each beginning with five zeros; winners are added behind them.
    std::vector<std::vector<int>> usedRoleId{KavRoTries::levels, std::vector<int>(5)}; // a 0 is nobody

    static std::optional<UsedHeroes> Parse(const std::string &text)
    {
        RecordReader pieces(text, ",");
        UsedHeroes used;
        used.currentDate = DateTime::parse(pieces.text()).value_or(DateTime());
        for (std::vector<int> &ids : used.usedRoleId)
            ids = pieces.list("_", parseNumber);
        return pieces.sound() ? std::optional(used) : std::nullopt;
    }
    std::string ToString() const
    {
        std::string text = currentDate.text();
        // The lists follow the date in the order of the levels, which is how Parse tells them
        // apart.
        for (const std::vector<int> &ids : usedRoleId)
            text += ',' + join(ids, "_");
        return text;
    }
};

static Saved<Tries> tries(SaveKey::SAVE_REMAIN_COUNT);
static Saved<UsedHeroes> used(SaveKey::SAVE_KV_USE_DATA);

// Each use looks at the date: midnight may have passed since the last one.
template<class Record> static Record &today(Saved<Record> &saved)
{
    if (DateTime day = saved->currentDate; periods::beginsNewDay(day)) {
        *saved = Record();
        // Record() has wiped the date, so the one in day is put back before saving.
        saved->currentDate = day;
        saved.save();
    }
    return *saved;
}

static std::shared_ptr<HeroData> himself()
{
    return HeroRoster::Instance().FindRoleInRolelist(KavRoForms::hero);
}

}

// --- Tries

int KavRoTries::triesLeft(int level)
{
    return kavro::today(kavro::tries).remainNums.at(size_t(level));
}

void KavRoTries::ReduceRemainNum(int level)
{
    int &left = kavro::today(kavro::tries).remainNums.at(size_t(level));
    left = std::max(0, left - 1);
    kavro::tries.save();
}

int KavRoTries::ChangeQualityToTimes()
{
    // With 6 stars all 5 levels are open, with 3 stars levels 0 to 2.
    return std::min(kavro::himself()->Quality, levels);
}

int KavRoTries::GetAllRemainTimes()
{
    int sum = 0;
    for (int level = 0; level < ChangeQualityToTimes(); ++level)
        sum += triesLeft(level);
    return sum;
}

bool KavRoTries::CanShowRedpoint()
{
    // Ownership is asked here, because ChangeQualityToTimes reads the stars without asking for it.
    return TimeDataManager::isServerTime && kavro::himself()->isOwn && GetAllRemainTimes() > 0;
}

// --- Heroes

std::vector<int> KavRoUsedHeroes::ReadCanntUseId()
{
    return kavro::today(kavro::used).usedRoleId.at(size_t(KavRoTries::selectId));
}

KavRoUsedHeroes::Heroes KavRoUsedHeroes::freshHeroes()
{
    const std::vector<int> canntUseId = ReadCanntUseId();
    Heroes heroes = ownedHeroes();
    // Both sides go through baseIdOf, here and when winners are stored; otherwise a winner would
    // not be found again.
    std::erase_if(heroes, [&](const auto &hero) { return std::ranges::count(canntUseId, baseIdOf(*hero)); });
    return heroes;
}

void KavRoUsedHeroes::SaveCanntUseRoleId(const Heroes &winners)
{
    std::vector<int> &ids = kavro::today(kavro::used).usedRoleId.at(size_t(KavRoTries::selectId));
    // Empty places among the winners are null and are skipped.
    for (const auto &hero : winners)
        if (hero)
            ids.push_back(baseIdOf(*hero));
    kavro::used.save();
}

// --- Forms

const KavRoForms::Recipe &KavRoForms::recipeOf(int form)
{
    static constexpr std::array<Recipe, count> recipes = {{
        {{2004, 200}, {10, 10}, 100, {"Sela", "corvex"}},
        {{200, 2007}, {20, 20}, 3600, {"corvex", "Tobiah"}},
        {{2008, 200}, {40, 40}, 17000, {"Juniper", "corvex"}},
        {{2009, 2010}, {60, 60}, 60000, {"Hobb", "Xendrel"}},
        {{2018, 200}, {100, 100}, 270000, {"Gorthia", "corvex"}},
    }};
    return recipes.at(size_t(form));
}

std::vector<ItemAmount> KavRoForms::priceOf(int form)
{
    // Form 0 costs 10 of item 2004, 10 of item 200 and 100 of pyrelle.
    const Recipe &recipe = recipeOf(form);
    return {{recipe.debrisId[0], recipe.fragmentsNeeded[0]},
            {recipe.debrisId[1], recipe.fragmentsNeeded[1]},
            {pyrelle, recipe.consumeMaterialNum}};
}

int KavRoForms::skinOf(int form)
{
    // The first skin is not one of these forms, so form 0 is skins[1].
    return kavro::himself()->skins.at(size_t(form + 1));
}

int KavRoForms::kavroQuality()
{
    return kavro::himself()->isOwn ? kavro::himself()->Quality : 0;
}

bool KavRoForms::IsHaveCurrSkin(int form)
{
    return kavro::himself()->isOwn && HeroSkins::FindSkin(skinOf(form))->isOwn;
}

bool KavRoForms::canWake(int form)
{
    return form < kavroQuality() && !IsHaveCurrSkin(form);
}

int KavRoForms::finestForm()
{
    // Searching down from form 4 gives the highest one owned, whatever gaps lie below it.
    int form = count - 1;
    while (form >= 0 && !IsHaveCurrSkin(form))
        --form;
    return form;
}

bool KavRoForms::compound(int form)
{
    if (!canWake(form) || !IsMaterialEnough(form))
        return false;
    HeroSkins::BuySkin(*kavro::himself(), form + 1);
    // Only the form that matches his current stars raises him: with 3 stars, form 2 calls
    // QualityUp, while form 0 woken late adds just the skin.
    if (form + 1 == kavroQuality())
        HeroGrowth::QualityUp(*kavro::himself());
    // The materials go last; IsMaterialEnough has made sure above that they are there.
    for (const ItemAmount &material : priceOf(form))
        ItemsManager::Instances().AddItems(material.item, -material.count);
    return true;
}
