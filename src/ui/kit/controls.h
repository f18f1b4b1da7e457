#pragma once
// The pieces of the kit that the player presses.
#include "engine/ui/gold_button.h"
#include "engine/ui/pointer.h"
#include "ui/kit/fwd.h"

enum class ClaimState { Open, Ready, Claimed };
constexpr ClaimState claimState(bool isReached, bool isClaimed)
{
    return isClaimed ? ClaimState::Claimed : isReached ? ClaimState::Ready : ClaimState::Open;
}

// The end of a task's row: the way to do it, its reward to collect, or a mark that this is done.
class TaskClaim final : public Widget {
public:
    void show(ClaimState state);
    void show(bool isReached, bool isClaimed);

    void setOpen(bool isOpen); // whether its way is

    Ref<Object> Go, Collect, Done, Closed;
    FIELDS(Go, Collect, Done, Closed)
};

// While nothing can come of a press the button is grey. It still answers, and says why.
void setReady(const Object &button, bool isReady);
void setMeans(const Object &button, GoldButton::Means means); // so does a price, by itself

// Whether a full window's way back turns gold while nothing else in it does.
void setLeadsBack(const Object &window, bool leads);

// Of several only one that was pressed can be taken: until then `ask` stands where the button will be, which
// comes up anew for each, so that he is seen before.
void offerChosen(Object &take, Object &ask, bool isChosen);

// How many to buy, use or sell.
class AmountPicker final : public Widget {
public:
    Ref<Object> sure;            // the button that takes the amount: not ready while that is 0
    std::vector<Call> onChanged; // by the player
    int step = 1;

    int value() const { return value_; }
    void set(int value);
    void setRange(int least, int most); // the value stays within it

    void BtnOfReduce() { pick(value_ - step); }
    void BtnOfAdd() { pick(value_ > most - step ? most : value_ + step); }
    void BtnOfSelectMax() { pick(most); }

    Ref<Text> number;
    FIELDS(number, step, onChanged, sure)
    OPERATIONS(BtnOfReduce, BtnOfAdd, BtnOfSelectMax)

private:
    void pick(int value);
    int value_ = 1, least = 1, most = 1;
};

// Explains a feature in a pop-up, which the back key closes like any other.
void showRules(const std::string &words);

class RulesButton final : public Component {
public:
    std::string rules; // the key of their text

    void ShowRules();
    FIELDS(rules)
    OPERATIONS(ShowRules)
};
