#pragma once
// What the windows of heroes show alike.
#include "engine/draw/theme.h"
#include "engine/ui/widget.h"
#include "inventory/pay.h"
#include "inventory/slot_row.h"
#include "ui/kit/fwd.h"

struct HeroData;

// A hero's portrait with its attack type, race, level and stars.
class HeroBadge final : public Widget {
public:
    void show(const HeroData &hero, int stars);

    Ref<ItemCell> HeadImage;
    Ref<Image> Tag, Race;
    Ref<Stars> Star;
    FIELDS(HeadImage, Tag, Race, Star)
};

// Five stars, which a skin's levels fill by fifths.
class SkinStars final : public Widget {
public:
    void show(int skinLevel);
};

// In the four slots for equipment, while they are empty.
inline constexpr const char *slotSigns[] = {"slot_weapon", "slot_coat", "slot_boots", "slot_charm"};

// The two attributes that each tie raises.
inline constexpr const char *tieStats[3][2] = {
    {"C_Cartt_1572", "C_Cartt_1575"}, {"C_Cartt_1574", "C_Cartt_1573"}, {"C_Cartt_1576", "C_Cartt_1571"}};

std::string skinBonusText(float bonus);                  // 0.125 is "12.5%"
std::string skinRarityText(int skinId);                  // in its colour; empty for a hero's own looks
std::string tieCondition(const HeroData &hero, int tie); // the stars that its next step asks of the partner
void showNeeds(CellList &cells, const std::vector<ItemAmount> &price);
void showFilled(Text &words, size_t filled, size_t slots);
template<class Piece, size_t count> void showFilled(Text &words, const SlotRow<Piece, count> &slots)
{
    showFilled(words, slots.filled(), count);
}
void showFigure(ModelStand &stand, const HeroData &hero);
void cheer(ModelStand &stand);
