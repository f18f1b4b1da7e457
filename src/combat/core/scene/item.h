#pragma once
#include "engine/core/object.h"

class CharacterController;
class Player;

enum class DropItemType { Adhp = 0, Coin = 1, Box = 2 };
bool parseField(std::string_view text, DropItemType &type);
void formatField(DropItemType type, std::string &out);

// What falls out of a box or a beaten enemy: it is thrown, bounces, and flies to the hero who comes near.
class Item final : public Component {
public:
    DropItemType type = DropItemType::Coin;
    int dropid = 0; // the item that a Box gives
    float Gravity = 180;
    float dumpY = 0.6f; // how much of its speed a bounce keeps
    float dumZ = 12;    // how the throw slows down
    float absorbRadius = 25, speed = 70;
    std::string sound = "coin"; // when it is taken

    static void bringNear(); // at once, what would come to the hero in a moment

    void shown() override;
    void frame() override;
    std::string_view needs() const override { return "CharacterController"; }
    FIELDS(type, dropid, Gravity, dumpY, dumZ, absorbRadius, speed, sound)

private:
    void fall();
    void slide();
    void flyTo(Player &hero);
    void take(Player &hero);
    void giveTo(Player &hero) const;

    Ref<CharacterController> control;
    float curSpeedY = 0, curSpeedZ = 0;
    bool falldown = false, abSorb = false;
    bool isOnGround = false; // after its last step down
};
