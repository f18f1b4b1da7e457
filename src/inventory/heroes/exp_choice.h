#pragma once
#include <memory>
#include <vector>

struct HeroData;

// The chips or capsules that the player is about to feed to a hero.
class ExpChoice {
public:
    enum class Food { Chips = 2, Capsules = 9 }; // their item types
    struct Kind {
        int item, value, owned;
        int chosen = 0;
    };

    ExpChoice() = default;
    ExpChoice(std::shared_ptr<HeroData> hero, Food food);

    const std::shared_ptr<HeroData> &hero() const { return hero_; }
    const std::vector<Kind> &kinds() const { return kinds_; }
    int totalExp() const;
    bool isMaxExp() const; // the choice takes the hero as far as its stars allow

    void add(int kind, int count); // as many of them as there are; fewer than none takes away
    void addMost(int kind);        // until it is more than enough
    int most(int kind) const;      // that can be chosen beside the others

    // Pays first. False when nothing is chosen, or something chosen is gone.
    bool feed();

private:
    bool spend() const;

    std::shared_ptr<HeroData> hero_;
    Food food = Food::Chips;
    std::vector<Kind> kinds_;
};
