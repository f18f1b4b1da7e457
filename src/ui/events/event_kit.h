// What the pages of events are made of. Their templates lie in assets/events.
#pragma once
#include "engine/tween/tween.h"
#include "engine/ui/layout.h"
#include "features/events/common.h"
#include "ui/kit/fwd.h"

struct OddsTable;

// A page that draws itself anew after every claim, purchase and draw.
class EventPage : public Component {
public:
    void shown() override;
    void hidden() override;

protected:
    virtual void refresh() = 0;
    // Nothing is promised for after the festival.
    static void countDown(Countdown &countdown, DateTime next, bool isAwaited = true);
    static bool mayTest();               // developers' operations act only then
    static void showOdds(int id);        // see RateShowWindow
    static void showProbability(int id); // the same, with a line in the log
};

// One of several things side by side, with its goods and what is to be done for them.
class EventCard final : public Widget {
public:
    void show(const std::string &title, const events::Goods &all, const std::string &about = "");
    void showClaim(bool isReached, bool isClaimed, const std::string &whileOpen);
    void showPrice(int item, int count, bool isBest = false); // the best of a shelf has a golden price
    void showSoldOut(const std::string &words);               // a press still tells why
    void showAction(const std::string &words);
    void showWaiting(const std::string &words);
    void showDone(const std::string &words);

    Ref<Text> heading, note, action, waiting, done;
    Ref<CellList> wares;
    Ref<Cost> price;
    Ref<Pages> foot;
    Ref<Object> shine;
    bool isBrief = false; // one line: the heading, which a button sends to the goods
    FIELDS(heading, note, action, waiting, done, wares, price, foot, shine, isBrief)

private:
    enum Foot { Waiting, Action, Price, Done };
    void showFoot(Foot which, const std::string &words);
};

std::vector<int> finestOf(OddsTable bag); // three of what it may hold

// The running light of a draw. -1: none
void markPrize(CellList &prizes, int cell);

// Boxes around a free middle, in turn from the upper left.
class BoxRing final : public LayoutGroup {
public:
    int columns = 5;
    FIELDS(padding, columns)

private:
    float measureWidth() const override { return 0; }
    float measureHeight(float) const override { return 0; }
    void arrange(const Children &children, Vec2 area, std::vector<Rect> &places) const override;
};

// A disc with a sector for each cell of its list, against the clock from the top.
class PrizeWheel final : public Graphic {
public:
    void arrange();      // after the list was filled
    void mark(int cell); // and points there
    void turnNeedle(float degrees, float seconds, std::function<void()> stopped);
    void hidden() override; // stops the needle without a word
    void paint(Painter &painter) const override;

    Ref<CellList> cells;
    Ref<Object> needle;
    float reach = 0.68f; // of the cells, as a part of the radius
    FIELDS(cells, needle, reach)

private:
    Tween turning;
};

// Points up, from below the hub.
class WheelNeedle final : public Graphic {
public:
    void paint(Painter &painter) const override;
};

class WheelHub final : public Graphic {
public:
    void paint(Painter &painter) const override;
};
