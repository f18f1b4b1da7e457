#pragma once
// The pieces of the kit that only show something.
#include "engine/core/event.h"
#include "engine/text/dates.h"
#include "engine/ui/pointer.h"
#include "engine/ui/sprite.h"
#include "framework/core/value_text.h"
#include "ui/kit/cell_list.h"
#include "ui/kit/fwd.h"

enum class Mood;

class Stars final : public Widget {
public:
    void show(int lit, int of = 0); // the rest of `of` are dark
    void flyIn();                   // they land one by one
};

// A name and its value, perhaps with what that will become.
class FactLine final : public Widget {
public:
    void show(const std::string &name, const ValueText &value);
    void set(const ValueText &value);
    void set(const ValueText &value, const ValueText &next);

    Ref<Text> Name, Value, Next;
    Ref<Object> Arrow;
    FIELDS(Name, Value, Next, Arrow)
};

// Counts from the number that it showed to a new one. The first after its window opens stands there at once.
class RollingNumber final : public Widget {
public:
    void set(int64_t number);
    void count(int64_t from, int64_t to);
    void hidden() override { isFirst = true; }

private:
    int64_t shown_ = 0;
    bool isFirst = true;
};

// How far the player has come.
class ProgressBar final : public Widget {
public:
    void show(int64_t value, int64_t of); // "3/5"
    void showPart(float part, const std::string &words = "");
    // A copy of what its template puts into it for each threshold, at its place on the way to `of`.
    template<class Cell, class Show> void fillMarks(const std::vector<int> &thresholds, int of, Show show)
    {
        marks->fill<Cell>(thresholds.size(), show);
        placeMarks(thresholds, of);
    }

    Ref<Image> fill;
    Ref<Text> numbers;
    Ref<CellList> marks;
    FIELDS(fill, numbers, marks)

private:
    void placeMarks(const std::vector<int> &thresholds, int of);
};

// What something costs, red while the player cannot pay it.
class Cost final : public Widget {
public:
    void show(int item, int count);
    void showOwned(int item);          // what the player has of it
    void setReady(bool isReady) const; // of its button: false when nothing could come of paying
    // "Free", real money, or what a feature keeps itself and knows to be short.
    void showWords(const std::string &words, Sprite sign = {}, bool isShort = false);

    void shown() override;
    void hidden() override;
    void paint(Painter &painter) const override;
    Ref<Image> icon;
    Ref<Text> amount;
    FIELDS(icon, amount)

private:
    void refresh();
    int item = 0;  // none: words
    int count = 0; // below 0: all that is owned
};

// The time that is left, by the trusted clock.
class Countdown final : public Widget {
public:
    std::string pattern; // the key of a text with "{0}"
    std::vector<Call> onEnded;

    void runUntil(DateTime end);
    void runFor(int64_t seconds);

    void frame() override;
    FIELDS(pattern, onEnded)

private:
    int64_t refresh();
    DateTime end;
};

// The head of an offer or an event.
class OfferBanner final : public Widget {
public:
    void show(const std::string &title, const std::string &note, Sprite picture);

    Ref<Text> Title, Note;
    Ref<Image> Picture;
    FIELDS(Title, Note, Picture)
};

// A hero on a pedestal, whom a drag turns.
class ModelStand final : public PointerTarget {
public:
    void show(const Object *model); // none empties it
    Ref<Object> model() const { return holder->child(0); }
    void play(const std::string &motion) const;
    void feel(Mood mood) const; // in place of his own

    bool takes(Pointer::Kind kind) const override;
    void pointer(Pointer::Kind kind, const Pointer &pointer) override;
    bool blocksPointer() const override { return true; }
    Ref<Object> holder;
    FIELDS(holder)
};
