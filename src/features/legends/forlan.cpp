/*
 * Handles stage wins with a daily box, calls that draw goods for gems, and the fusing and
 * upgrading of capsule forms. A call checks the day's count, takes payment, draws from the gift
 * tables, then grants the goods and lowers the count. The day's counts and the state of the box
 * lie as numbers in the preferences, while the ownership and stars of a form come from the roster
 * or the skins.
 */
#include "features/legends/forlan.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/shops.h"
#include "engine/core/draws.h"
#include "engine/store/preferences.h"
#include "framework/core/state.h"
#include "framework/notice/notices.h"
#include "inventory/grants/grants.h"
#include "inventory/heroes/growth.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/heroes/skins.h"
#include <algorithm>

// --- Calls

namespace forlan_calls {

constexpr int oneCall = 4018, tenCalls = 4019;

static void draw(std::vector<GoodsInfo> &won, const std::vector<int> &pool, const std::vector<int> &amount,
                 int times)
{
    // The pool is not used up, so the same goods can come twice. An empty pool adds nothing, and
    // without an amount one piece is given.
    for (int i = 0; i < times && !pool.empty(); ++i)
        won.emplace_back(pool[size_t(Draws::below(0, int(pool.size())))], amount.empty() ? 1 : amount[0]);
}

static bool mayCall(int gems, const std::function<void()> &onShort)
{
    // The count is looked at before the payment, so no gems go once the day's calls are used up.
    // With 0 gems, as for the free call, pay is skipped.
    if (ForlanCalls::ReadRemainNum() > 0)
        return !gems || pay({{ForlanCalls::gem, gems}}, {}, onShort);
    toast("rvo_251");
    return false;
}

}

std::vector<GoodsInfo> ForlanCalls::granted(std::vector<GoodsInfo> won)
{
    Grants::AddAllData(won);
    SaveRemainNum(ReadRemainNum() - 1);
    return won;
}

bool ForlanCalls::ReadFreeCall()
{
    // Stored the other way round: 0 means the free call is left, 1 that it is used.
    return preferences().getInt(SAVE_FREE_CALL) == 0;
}

int ForlanCalls::ReadRemainNum()
{
    return preferences().getInt(SAVE_TODAY_REMAIN_NUM, callsADay);
}

void ForlanCalls::SaveFreeCall(bool isLeft)
{
    preferences().setInt(SAVE_FREE_CALL, isLeft ? 0 : 1);
}

void ForlanCalls::SaveRemainNum(int remainNum)
{
    preferences().setInt(SAVE_TODAY_REMAIN_NUM, remainNum);
}

void ForlanCalls::ClearData()
{
    SaveFreeCall(true);
    SaveRemainNum(callsADay);
}

std::vector<int> ForlanCalls::showPool()
{
    return DataManager::GiftBags.at(forlan_calls::tenCalls)->GoodID_3;
}

std::vector<GoodsInfo> ForlanCalls::callOne(const std::function<void()> &onShort)
{
    if (!forlan_calls::mayCall(ReadFreeCall() ? 0 : 1, onShort))
        return {};
    SaveFreeCall(false);
    return CallOneSuccess();
}

std::vector<GoodsInfo> ForlanCalls::CallOneSuccess()
{
    using namespace forlan_calls;
    const GiftData &gift = *DataManager::GiftBags.at(oneCall);
    // With a GoodChance of 80, a draw below 80 takes GoodID_1 and the rest GoodID_2, as does an
    // empty GoodChance.
    const bool isCommon = !gift.GoodChance.empty() && Draws::below(0, 100) < gift.GoodChance[0];
    std::vector<GoodsInfo> won;
    draw(won, isCommon ? gift.GoodID_1 : gift.GoodID_2, gift.GoodLv_1, 1);
    return granted(won);
}

std::vector<GoodsInfo> ForlanCalls::callTen(const std::function<void()> &onShort)
{
    return forlan_calls::mayCall(10, onShort) ? CallTenSuccess() : std::vector<GoodsInfo>();
}

std::vector<GoodsInfo> ForlanCalls::CallTenSuccess()
{
    using namespace forlan_calls;
    const GiftData &gift = *DataManager::GiftBags.at(tenCalls);
    std::vector<GoodsInfo> won;
    // How many goods come is the sum of the three GoodNum columns, not a ten fixed here.
    draw(won, gift.GoodID_1, gift.GoodLv_1, gift.GoodNum_1);
    draw(won, gift.GoodID_2, gift.GoodLv_2, gift.GoodNum_2);
    draw(won, gift.GoodID_3, gift.GoodLv_3, gift.GoodNum_3);
    return granted(won);
}

// --- Stages

int ForlanStages::GetRemainNum()
{
    return preferences().getInt(SAVE_REMIAN_NUM, triesADay);
}

ForlanStages::Award ForlanStages::ReadTodayGot()
{
    // A stored number outside the three states is pulled to the nearest, so 7 reads as Taken.
    return Award(std::clamp<int>(preferences().getInt(SAVE_TODAY_AWARD), NoWin, Taken));
}

void ForlanStages::SaveTodayGot(Award award)
{
    preferences().setInt(SAVE_TODAY_AWARD, award);
}

void ForlanStages::OnSuccess()
{
    preferences().setInt(SAVE_REMIAN_NUM, std::max(0, GetRemainNum() - 1));
    // Due and Taken stay as they are, so further wins earn no second box until clearAward.
    if (ReadTodayGot() == NoWin)
        SaveTodayGot(Due);
}

bool ForlanStages::takeBox()
{
    if (ReadTodayGot() != Due)
        return false;
    Grants::AddAllData(dailyBox, 1, OUTPUTTYPE::弗兰副本);
    SaveTodayGot(Taken);
    return true;
}

void ForlanStages::clearTries()
{
    // Without an entry GetRemainNum falls back on triesADay.
    preferences().erase(SAVE_REMIAN_NUM);
}

void ForlanStages::clearAward()
{
    preferences().erase(SAVE_TODAY_AWARD);
}

// --- Forms

std::shared_ptr<HeroData> CapsuleForm::hero() const
{
    return HeroRoster::Instance().FindRoleInRolelist(id);
}

std::shared_ptr<HeroData> CapsuleForm::record() const
{
    // Forlan himself is kept in the roster, his other forms among the skins.
    return isOfForlan() && id != forlan ? HeroSkins::FindSkin(id) : hero();
}

bool CapsuleForm::isOfForlan() const
{
    return hasForms(*hero());
}

int CapsuleForm::skinIndex() const
{
    const std::vector<int> &skins = hero()->skins;
    return int(std::ranges::find(skins, id) - skins.begin());
}

bool CapsuleForm::isOwned() const
{
    return record()->isOwn;
}

int CapsuleForm::stars() const
{
    const auto grown = isOfForlan() ? HeroSkins::FindSkinInfo(id) : hero();
    return grown ? grown->Quality : 0;
}

std::vector<ItemAmount> CapsuleForm::price() const
{
    const CapsuleData &capsule = *DataManager::capsuleInfo.at(DataManager::Roles.at(id)->DebrisID);
    // Fusing costs the first entry, and a form with 2 stars pays the third. At the top the amounts
    // are not read, as no further step is for sale.
    const size_t step = isOwned() ? size_t(stars()) : 0;
    const auto need = [&](const std::vector<int> &amounts) { return isAtTop() ? 0 : amounts.at(step); };
    return {{capsule.CapsuleId.at(0), need(capsule.Capsule1)},
            {capsule.CapsuleId.at(1), need(capsule.Capsule2)}};
}

static bool payCapsules(const CapsuleForm &form, bool isTest)
{
    // In a test each price falls to 1, or to 0 when none of that item is held, so an empty bag
    // does not stop it.
    std::vector<ItemAmount> price = form.price();
    if (isTest && HubState::AllowTestButton)
        for (ItemAmount &capsules : price)
            capsules.count = std::min(1, ItemsManager::Instances().GetItems(capsules.item));
    return pay(price, {}, [] { toast("rvo_245"); });
}

bool CapsuleForm::fuse(bool isTest) const
{
    // Payment stands last in the test, because it takes the capsules; the refusals before it cost
    // nothing.
    if (isOwned() || !payCapsules(*this, isTest))
        return false;
    if (isOfForlan() && id != forlan)
        HeroSkins::BuySkin(*hero(), skinIndex());
    else
        HeroRoster::Instance().RoleActivation(*hero(), true);
    return true;
}

bool CapsuleForm::upgrade(bool isTest) const
{
    if (!isOwned() || isAtTop() || !payCapsules(*this, isTest))
        return false;
    if (isOfForlan())
        HeroSkins::SkinQualityUp(*hero(), skinIndex());
    else
        HeroGrowth::QualityUp(*hero());
    return true;
}
