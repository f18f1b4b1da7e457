#include "features/legends/dungeons.h"
#include "data/save/m_player_prefs.h"
#include "data/save/record_reader.h"
#include "features/daily/welfare/welfare.h"
#include "framework/notice/notices.h"
#include "inventory/grants/grants.h"
#include "inventory/pay.h"

Dungeon Dungeon::vellora{SAVE_VELLORA_COUNT, EntryMode::Vellora, 27, "qy_activity_02",
                         Welfare::velloraEndTime};
Dungeon Dungeon::quenadra{SAVE_QUENADRA_COUNT, EntryMode::Quenadra, 48, "qy_activity_07",
                          Welfare::quenadraEndTime};

static constexpr Dungeon::Counts entriesADay = {3, 3, 3};

Dungeon::Counts Dungeon::GetRemainEnterCount() const
{
    RecordReader pieces(MPlayerPrefs::GetString(saveKey), "_");
    const Counts counts = {pieces.number(), pieces.number(), pieces.number()};
    return pieces.sound() ? counts : entriesADay;
}

void Dungeon::SetRemianEnterCount(int pos, int value) const
{
    Counts counts = GetRemainEnterCount();
    counts.at(size_t(pos)) = value;
    MPlayerPrefs::SetString(saveKey, join(counts, "_"));
}

void Dungeon::ClearData() const
{
    MPlayerPrefs::SetString(saveKey, join(entriesADay, "_"));
}

bool Dungeon::BuyIt(const VelloraShopCard &card) const
{
    if (!pay({{coin, card.cellPriceNum}}, Purpose::buying(card.id), [this] { toast(lackOfCoins); }))
        return false;
    Grants::AddAllData(card.id, card.num, OUTPUTTYPE::货币兑换);
    return true;
}
