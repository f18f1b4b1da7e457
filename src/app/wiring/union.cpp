#include "app/wiring/wiring.h"
#include "economy/shop/shelves.h"
#include "features/daily/seven_days/seven_day_data_manager.h"
#include "features/union/benefits.h"
#include "shell/menu/menu_rows.h"

static const Wiring unionWiring(Feature::Union, [] {
    Wiring::everyDay[DailyReset::UnionTasks] = UnionTasks::ClearData;
    Wiring::everyDay[DailyReset::UnionShop] = UnionShop::ClearData;
    UnionSale::bought.listen(UnionShop::RecordyetBuyNum);

    MenuRows::askUnionId = UnionManager::GetUnionID;
    MenuRows::unionIdOf = [](const std::string &answer) {
        const auto reply = UnionIDinfo::Parse(answer);
        return reply.isGoodOrTold() ? std::optional(reply.id) : std::nullopt;
    };
    SevenDayDataManager::whenInUnion = [](std::function<void()> isMember) {
        UnionManager::GetUnionID(guild::as<UnionIDinfo>([isMember](const UnionIDinfo &reply) {
            if (reply.id > 0)
                isMember();
        }));
    };
});
