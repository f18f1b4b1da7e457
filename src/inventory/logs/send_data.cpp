#include "inventory/logs/send_data.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/draws.h"
#include "engine/text/numbers.h"
#include "inventory/heroes/growth.h"
#include "inventory/heroes/line_up.h"
#include "inventory/heroes/roster.h"
#include "inventory/items_manager.h"
#include "sdk/common/lenient_json.h"
#include "sdk/domestic/l_qorvane.h"
#include <cmath>
#include <nlohmann/json.hpp>

void SendData::SendDatas(int prob)
{
    if (!LQorvane::Instance() || prob < Draws::upTo(0, 100))
        return;
    try {
        LQorvane::Instance()->GetGameParam(GetJsonString());
    } catch (const std::exception &) { // a sample is not worth the caller's work
    }
}

// Throws when there is none: such a sample is not sent.
static const HeroData &recordOf(int roleId)
{
    const auto hero = HeroRoster::Instance().FindRoleInRolelist(roleId);
    if (!hero)
        throw std::runtime_error("no record of the hero " + toText(roleId));
    return *hero;
}

static Json SetDataDic() // the player's wealth
{
    const auto everHad = [](ItemId item, int64_t spent) {
        return spent + ItemsManager::Instances().GetItems(item);
    };
    return {{"uid", LQorvane::Instance()->UID()},
            {"coin", everHad(AllItems::金币, ItemsManager::consumeCoin)},
            {"diamond", everHad(AllItems::钻石, ItemsManager::consumeDia)},
            {"debris", SendData::GetTotalDebris()},
            {"pyrelle", everHad(2032, ItemsManager::consumePyrelle)},
            {"kAvQuality", toText(recordOf(5025).Quality)},
            {"honorCurrency", everHad(AllItems::荣誉币, ItemsManager::consumeHonorCurrency)}};
}

// 0, and not 0.0.
static Json shortest(float value)
{
    return value == std::trunc(value) ? Json(int64_t(value)) : Json(asWritten(value));
}

static Json sampleOfHero(const HeroData *hero)
{
    using A = FightAttribute;
    static constexpr std::pair<const char *, float A::*> sampled[] = {
        {"HP", &A::HP},
        {"Attack", &A::Attack},
        {"PhysicsDefense", &A::PhysicsDefense},
        {"MagicDefense", &A::MagicDefense},
        {"Dodge", &A::Dodge},
        {"IgnoreDefense", &A::IgnoreDefense},
        {"CritChance", &A::CritChance},
        {"CritDamage", &A::CritDamage},
        {"ColdDown", &A::ColdDown},
        {"AntiPd", &A::AntiPd},
        {"AntiMd", &A::AntiMd},
        {"AntiIgoD", &A::AntiIgoD},
        {"AntiCriDmg", &A::AntiCriDmg},
        {"AntiCri", &A::AntiCri},
        {"HitRate", &A::HitRate},
    };
    const A stats = hero ? DataManager::Instance().getFightAttribute(*hero, false, true) : A();
    Json sample = {{"Level", hero ? hero->Level : 0}};
    for (const auto &[name, stat] : sampled)
        sample[name] = hero ? shortest(stats.*stat) : Json(0);
    return sample;
}

static Json SetAttributeDic() // the line-up's strength
{
    Json heroes = Json::array();
    const auto &team = LineUp::ToPlayRole;
    for (size_t place = 0; place < 3; ++place)
        heroes.push_back(sampleOfHero(place < team.size() ? team[place].get() : nullptr));
    return heroes;
}

std::string SendData::GetJsonString()
{
    return textOf(Json{{"data", SetDataDic()}, {"attribute", SetAttributeDic()}});
}

int SendData::GetDebris(int roleId)
{
    const HeroData &hero = recordOf(roleId);
    return (hero.isOwn ? (10 << hero.Quality) - 10 : 0) + HeroGrowth::getNumofDebris(hero);
}

int SendData::GetTotalDebris()
{
    return GetDebris(5018) + GetDebris(5014) + GetDebris(5006) + GetDebris(5026);
}
