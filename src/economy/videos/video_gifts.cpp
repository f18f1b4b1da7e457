#include "economy/videos/video_gifts.h"
#include "data/clock/daily.h"
#include "data/stages/fight_setup.h"
#include "data/tables/rows/heroes.h"
#include "economy/videos/special_ad_data_manager.h"
#include "engine/core/draws.h"
#include "framework/core/m_debug.h"
#include "inventory/grants/gains.h"
#include "inventory/grants/grants.h"
#include "inventory/heroes/growth.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/heroes/skin_rules.h"
#include "inventory/heroes/skins.h"
#include <span>

namespace {

VideoGiftRecord &giftRecord()
{
    return SpecialAdDataManager::record();
}

std::vector<GiftStep> stepsOf(SpecialAdType gift, std::span<const bool> claims, int videosEach, int watched)
{
    const auto rewards = SpecialAdDataManager::GetRewardGoods(gift);
    std::vector<GiftStep> steps;
    for (size_t i = 0; i < std::min(claims.size(), rewards.size()); ++i) {
        const int need = int(i + 1) * videosEach;
        steps.push_back({rewards[i], need, watched >= need, claims[i]});
    }
    return steps;
}

void giveGift(const std::vector<GoodsInfo> &goods, OUTPUTTYPE source = OUTPUTTYPE::特殊广告)
{
    for (const GoodsInfo &gain : goods)
        Grants::AddAllData(gain.Type, gain.Num, source);
    GainedGoods::SetGetWindowUI(goods);
}

// Marks the step as claimed and gives its goods; nothing when it is not due.
std::vector<GoodsInfo> takeStep(const std::vector<GiftStep> &steps, std::span<bool> claims, int id)
{
    const auto index = size_t(id);
    if (index >= steps.size() || !steps[index].isReached || std::exchange(claims[index], true))
        return {};
    SpecialAdDataManager::SaveData();
    return {steps[index].goods};
}

bool hasPaidToday()
{
    return SpecialAdDataManager::ReadTodayChargeMoney_Num() > 0;
}

} // namespace

// --- Hero aid

static constexpr int heroAidVideos = 5;

int HeroAid::watched()
{
    return hasPaidToday() ? heroAidVideos : giftRecord().WatchDailyAdsCount;
}

bool HeroAid::canWatch()
{
    return watched() < heroAidVideos;
}

std::vector<GiftStep> HeroAid::steps()
{
    return stepsOf(SpecialAdType::S级英雄助力广告礼包, giftRecord().getSHeroReward, 1, watched());
}

void HeroAid::claim(int id)
{
    if (const auto goods = takeStep(steps(), giftRecord().getSHeroReward, id); !goods.empty())
        giveGift(goods);
    if (!hasPaidToday() && SpecialAdDataManager::isSheroOVer() && SpecialAdDataManager::ADLevel() >= 1)
        SpecialAdDataManager::ClearDailyData(); // all of the day's gifts begin anew
}

// --- Meridian boost

int MeridianBoost::watched()
{
    return giftRecord().WatchMeridianGiftCount;
}

bool MeridianBoost::canWatch()
{
    return SpecialAdDataManager::RemainMeridianGift();
}

std::vector<GiftStep> MeridianBoost::steps()
{
    return stepsOf(SpecialAdType::星野助力广告礼包, giftRecord().getMeridianReward, 2, watched());
}

std::vector<GoodsInfo> MeridianBoost::bonus()
{
    const auto rewards = SpecialAdDataManager::GetRewardGoods(SpecialAdType::星野助力广告礼包);
    return {rewards.begin() + std::ssize(steps()), rewards.end()};
}

void MeridianBoost::claim(int id)
{
    MDebug::Log("id:", id);
    auto goods = takeStep(steps(), giftRecord().getMeridianReward, id);
    if (goods.empty())
        return;
    if (id == std::ssize(steps()) - 1)
        std::ranges::copy(bonus(), std::back_inserter(goods));
    giveGift(goods, OUTPUTTYPE::不发送);
}

// --- Equipment boost

int EquipmentBoost::watched()
{
    return giftRecord().WatchAdsCountEquip;
}

std::vector<GiftStep> EquipmentBoost::steps()
{
    return stepsOf(SpecialAdType::装备助力广告礼包, giftRecord().getEquipAdReward, 2, watched());
}

void EquipmentBoost::claim(int id)
{
    const auto goods = takeStep(steps(), giftRecord().getEquipAdReward, id);
    if (goods.empty())
        return;
    if (std::ranges::all_of(steps(), &GiftStep::isClaimed)) {
        giftRecord().WatchAdsCountEquip = 0;
        giftRecord().getEquipAdReward = {};
        SpecialAdDataManager::SaveData();
    }
    giveGift(goods);
}

// --- Heroes

bool NewcomerGift::grant(int heroId)
{
    const bool isNew = !HeroRoster::Instance().IsOwnRole(heroId);
    if (isNew)
        HeroRoster::Instance().RoleActivation(heroId, 1, 1);
    else
        giveGift({{HeroRows::FindRoleNotClone(heroId)->DebrisID, 10, 1}});
    return isNew;
}

// The hero may have changed his skin since the video was asked for.
void ExperienceVideo::grant(const HeroData &hero)
{
    HeroRoster &roster = HeroRoster::Instance();
    if (const auto own = roster.FindRoleInRolelist(hero)) {
        HeroGrowth::AddExp(*own, experience, true);
        HeroGrowth::LevelUp(*own, true);
    }
}

// --- Skin trial

static constexpr DailyCounter skinOffers("skinad", 3);

int SkinTrial::GetReaminNum()
{
    return skinOffers.today();
}

void SkinTrial::SaveReaminNum()
{
    skinOffers.add(-1);
}

void SkinTrial::ClearData()
{
    skinOffers.erase();
}

std::shared_ptr<HeroData> SkinTrial::GetRelayDemoRole(const HeroData &hero)
{
    const std::vector<int> skins = HeroSkins::GetNoBuySkinList(hero);
    if (skins.empty())
        return nullptr;
    const int skin = skins[size_t(Draws::below(0, int(skins.size())))];
    return HeroSkins::PreviewSkin(hero, SkinRules::FindSkinPos(&hero, skin));
}

void SkinTrial::sendIntoFight(const std::shared_ptr<HeroData> &skinned)
{
    auto &lineUp = HeroRoster::Instance().fightRoleList;
    lineUp.resize(std::max<size_t>(lineUp.size(), 1));
    lineUp.front() = skinned;
    for (auto *told : {&SkinTrialState::PlayEndFunction, &SkinTrialState::PlayEndFunction_2})
        if (const auto action = std::exchange(*told, nullptr))
            action();
    accepted(skinned);
}
