/*
 * Plays the reveal of a summon as one routine: the stone swells, covered lights fly in, and they
 * turn over from common to rare, the rare ones being presented on a stage first. play() stores the
 * results and starts run(), which waits in moment() between steps; Hurry() cuts such a wait short
 * through isHurried. Finish() closes the show, whether run() reaches it or the back key calls it,
 * and passes the goods to the gains window. The back key is held from play() until hidden().
 */
#include "ui/shop/summon_show.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/items.h"
#include "engine/core/time.h"
#include "engine/tween/tween.h"
#include "engine/ui/event_system.h"
#include "framework/core/state.h"
#include "framework/widgets/audio_manager.h"
#include "framework/widgets/entrance.h"
#include "inventory/goods_look.h"
#include "inventory/grants/gains.h"
#include "shell/hub/displays.h"
#include "ui/kit/kit.h"
#include <algorithm>
#include <numeric>

COMPONENT(SummonLight)
COMPONENT(SummonShow)

static constexpr int rareQuality = 5;

static int qualityOf(const SummonResult &summoned)
{
    // Rarity is read from what was drawn, not from the goods given for it, since the two can
    // differ.
    return GoodsLook::of(summoned.drawn).quality;
}

static Color lightOf(int quality)
{
    static constexpr unsigned colours[] = {0xDDE6F0, 0x7BE58A, 0x5CB8FF, 0xC77DFF, 0xFFB52E, 0xFF5A4E};
    // Qualities count from 1: quality 1 takes the first colour and 6 the last. The table has no
    // entry for anything else.
    return Color::hex(colours[quality - 1]);
}

static void sound(const char *name)
{
    AudioManager::Instance().PlayButton(name);
}

void SummonLight::cover(const SummonResult &summoned)
{
    const int quality = qualityOf(summoned);
    for (const Ref<Image> &light : {halo, rays})
        light->setColor(lightOf(quality));
    rays->setVisible(quality >= rareQuality);
    Lamp->setSprite(quality >= rareQuality ? "golden-lantern" : "hung-lantern");
    spark->setActive(true);
    face->setVisible(false);
}

void SummonLight::turnOver(const SummonResult &summoned)
{
    spark->setActive(false);
    face->setVisible(true);
    // The count is passed only when the goods are the drawn thing itself and it is not new. A hero
    // who came as 30 fragments gets 0 here, because Type then differs from drawn.
    face->show(summoned.drawn,
               summoned.drawn == summoned.goods.Type && !summoned.isNew ? summoned.goods.Num : 0);
    face->setTag(summoned.isNew ? text("summon_new") : "");
    AnimatedEntrance::play(face->object(), 1.8f);
}

void SummonShow::play(int stoneId, std::vector<SummonResult> all)
{
    results = std::move(all);
    object().setActive(true);
    stone->setSprite(HubDisplays::GetSprite(stoneId));
    backKey.set(true);
    // A run() left over from an earlier play() would go on over the new results, so it is stopped
    // before the next one starts.
    stopRoutines();
    start(run());
}

// The back key skips to what was drawn, and does not leave the shop with that unseen.
void SummonShow::lateFrame()
{
    if (EventSystem::wentDown(Key::Back))
        Finish();
}

void SummonShow::hidden()
{
    backKey.set(false);
    object().setActive(false);
}

until SummonShow::moment(float seconds)
{
    // Clearing the flag first makes a tap count only for the wait in which it falls; one made
    // earlier does not shorten this wait.
    isHurried = false;
    return until([this, end = Time::sinceStart + seconds] { return isHurried || Time::sinceStart >= end; });
}

// Needs at least one result, as ranges::max has no answer for an empty range. SkinShopCall checks
// for that before it calls play().
Routine SummonShow::run()
{
    spotlight->setActive(false);
    lights->setVisible(false);
    altar->setActive(true);
    lightUp(0.3f);

    // The stone swells, and its light climbs through the colours up to the rarest that will come.
    const int best = qualityOf(std::ranges::max(results, {}, qualityOf));
    altar->setLocalScale({0.7f, 0.7f, 1});
    for (int quality = 1; quality <= best; ++quality) {
        // Quality 1 gives a scale of 0.86, quality 5 gives 1.5.
        const float size = 0.7f + 0.16f * float(quality);
        altarRays->setColor(lightOf(quality));
        Tween::scaleTo(*altar, {size, size, 1}, 0.2f).realTime();
        Tween::shake(stone->object(), 0.28f, {3.f * float(quality), 4, 0}, 30).realTime();
        sound(quality < rareQuality ? "star" : "thunder");
        // If the best is 5, the climb takes four waits of 0.32 and one of 0.6, or 1.88 seconds.
        co_await moment(quality < rareQuality ? 0.32f : 0.6f);
        // A tap ends the whole climb, not just one step of it.
        if (isHurried)
            break;
    }

    altar->setActive(false);
    lightUp(0.5f);
    sound("chest");
    // A single result goes straight to the stage, so its light stays hidden.
    lights->setVisible(results.size() > 1);
    lights->fill<SummonLight>(results,
                              [](SummonLight &light, const SummonResult &each) { light.cover(each); });
    lights->flyIn();
    if (results.size() > 1)
        co_await moment(0.9f);

    std::vector<int> turns(results.size()); // the rarest lights open last
    std::iota(turns.begin(), turns.end(), 0);
    // Places are sorted, not the results, so each light stays where it flew in. Qualities 3, 5, 2
    // give the turns 2, 0, 1, and equal ones keep the order in which they were drawn.
    std::ranges::stable_sort(turns, {}, [this](int i) { return qualityOf(results[size_t(i)]); });
    for (const int i : turns) {
        const SummonResult summoned = results[size_t(i)];
        if (results.size() == 1 || qualityOf(summoned) >= rareQuality) {
            present(summoned);
            co_await moment(2.6f);
            // The stage is the end of a single summon: its spotlight stays lit and no light is
            // turned over.
            if (results.size() == 1)
                break;
            spotlight->setActive(false);
        }
        lights->cell<SummonLight>(i).turnOver(summoned);
        sound("treasure");
        // The last light is left in view longer. Ten common ones take nine waits of 0.22 and one
        // of 1.4, or 3.38 seconds.
        co_await moment(i != turns.back() ? 0.22f : 1.4f);
    }
    Finish();
}

void SummonShow::lightUp(float seconds)
{
    // A former fade may still be running, and two of them would write to the same flash.
    Tween::kill(*flash);
    flash->setColor(Color::hex(0xFFFFFF));
    Tween::fadeTo(*flash, 0, seconds).realTime();
}

// Fragments are presented by the one whom they call, or dress.
static std::shared_ptr<const HeroData> figureOf(int id)
{
    const auto item = DataManager::Items.find(id);
    // An id with an item row leads to its hero through ForRoleID; one without is looked up as a
    // hero itself. The result may be null, and present() then empties the stand and uses the name
    // of the goods.
    return DataManager::Roles.find(item ? item->ForRoleID : id);
}

void SummonShow::present(const SummonResult &summoned)
{
    const auto hero = figureOf(summoned.drawn);
    const int quality = qualityOf(summoned);
    spotlight->setActive(true);
    lightUp(0.4f);
    sound(quality >= rareQuality ? "win" : "growth");

    stand->show(hero ? HubDisplays::GetRoleModel(hero->RoleModel) : nullptr);
    stand->play("Win");
    heroRays->setColor(lightOf(quality));
    heroName->set(hero ? hero->LRoleName() : GoodsLook::of(summoned.drawn).name);
    heroRank->set(text("summon_rank_" + toText(quality)));
    heroRank->setColor(lightOf(quality));
    // One mark fewer than the quality: quality 5 shows four.
    rankMarks->fill<Object>(size_t(quality - 1), [](Object &, int) {});
    rankMarks->flyIn();
    newMark->setActive(summoned.isNew);
    heroNote->set(summoned.isNew
                      ? text("summon_joins")
                      : GoodsLook::of(summoned.goods.Type).name + " ×" + toText(summoned.goods.Num));
}

void SummonShow::Finish()
{
    std::vector<GoodsInfo> goods;
    // The goods keep the order of the results, not the order in which the lights turned.
    for (const SummonResult &summoned : results)
        goods.push_back(summoned.goods);
    GainedGoods::SetGetWindowUI(goods);
    object().setActive(false);
}
