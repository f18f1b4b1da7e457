// Heroes without gear: each of these gives way to the one of its manager, as soon as that is there.
#include "data/save/records.h"
#include "inventory/save_datas.h"
#include "inventory/stats.h"

// A weak definition is used by the linker only while no ordinary one with the same signature is
// linked in, so both can exist without a clash. A signature that differs would be a separate
// function and replace nothing.
#define GIVES_WAY __attribute__((weak))

GIVES_WAY FightAttribute WornStats::equipment(const HeroData &)
{
    return {};
}
GIVES_WAY FightAttribute WornStats::runes(const HeroData &)
{
    return {};
}
GIVES_WAY FightAttribute WornStats::zecter(const HeroData &)
{
    return {};
}
GIVES_WAY FightAttribute WornStats::cards(const std::vector<std::shared_ptr<CardData>> &)
{
    return {};
}
GIVES_WAY FightAttribute WornStats::equippedCards()
{
    return {};
}
GIVES_WAY std::shared_ptr<EquipmentData> SaveDatas::ReadEquipment(const GoodsSaveData &)
{
    return {};
}
GIVES_WAY std::shared_ptr<RunesData> SaveDatas::ReadRune(const GoodsSaveData &)
{
    return {};
}
GIVES_WAY std::shared_ptr<ZectersData> SaveDatas::ReadZecter(const GoodsSaveData &)
{
    return {};
}
GIVES_WAY std::shared_ptr<CardData> SaveDatas::ReadCard(const GoodsSaveData &)
{
    return {};
}
// Gives five blank entries and not an empty list, so that indexes 0 to 4 exist.
GIVES_WAY SaveDatas::List<CardData> SaveDatas::ReadEquipCardList()
{
    return List<CardData>(5);
}
