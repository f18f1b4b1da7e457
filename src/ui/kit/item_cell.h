#pragma once
#include "engine/ui/pointer.h"
#include "engine/ui/sprite.h"
#include "ui/kit/fwd.h"

struct CardData;
struct EquipmentData;
struct HeroData;
struct RunesData;
struct ZectersData;

// Goods, a hero, gear or a card: an icon in the frame of its quality. Each show() takes all marks away.
class ItemCell final : public PointerTarget {
public:
    struct Look {
        Sprite icon{};
        std::string name{};
        int quality = 0; // 0: an empty slot
        int stars = 0;
        std::string count{}, level{};
    };

    void show(const Look &look);
    void show(int id, int64_t count = 0, int quality = 0); // a single one has no count
    void show(const HeroData &hero);
    void show(const EquipmentData &piece);
    void show(const RunesData &rune);
    void show(const ZectersData &zecter);
    void show(const CardData &card);
    template<class Thing> void show(const std::shared_ptr<Thing> &thing)
    {
        thing ? show(*thing) : showEmpty();
    }
    void showEmpty(Sprite sign = {}) { show(Look{sign}); } // such as "mark-plus"
    void showNeed(int id, int needed);                     // "3/5", red while the player has too few

    void setChosen(bool on) { chosen->setActive(on); }
    void setTicked(bool on) { tick->setActive(on); } // picked, or collected
    void setLocked(bool on) { lock->setActive(on); }
    void setDot(bool on) { Dot->setActive(on); }
    void setTag(const std::string &words); // "Worn", on its upper edge
    void setGrey(bool on);

    void TellName();            // in a bubble above it, and where to find what is short
    void hold() { tell(true); } // the same, until it is let go
    static void letGo();
    void hidden() override;

    // Where a tap tells the name, it can be read for as long as the finger rests there.
    bool takes(Pointer::Kind kind) const override;
    void pointer(Pointer::Kind kind, const Pointer &pointer) override;

    Ref<Image> frame_, icon;
    Ref<Stars> stars;
    Ref<Text> count, level, caption, tag;
    Ref<Object> chosen, tick, lock, Dot;
    FIELDS(frame_, icon, stars, count, level, caption, tag, chosen, tick, lock, Dot)
    OPERATIONS(TellName)

private:
    void tell(bool isHeld);
    std::string source; // of what is needed
};

std::string shortCount(int64_t count); // 123456 is "123K"
