// Two pages of the gift centre.
#pragma once
#include "economy/offers/daily_offers.h"
#include "engine/core/component.h"
#include "ui/kit/fwd.h"

class DayChargingManager final : public Component, public DayCharging {
public:
    Ref<Countdown> remainDay;
    Ref<CellList> awards;
    Ref<Text> progress; // to the next one
    FIELDS(remainDay, awards, progress)

    void shown() override;
    void BtnOfGetAward(int index);
    void BtnOfCharge();
    OPERATIONS(BtnOfGetAward, BtnOfCharge)

private:
    void RefreshUI();
};

class SmallPackRow final : public Component {
public:
    Ref<CellList> goods;
    Ref<Image> picture;
    Ref<Text> packName, vip;
    Ref<Cost> price;
    Ref<Object> buyButtonMask, buyButtonRedPoint;
    FIELDS(goods, picture, packName, vip, price, buyButtonMask, buyButtonRedPoint)
};

class SmallChargingManager final : public Component, public SmallCharging {
public:
    Ref<CellList> packs;
    FIELDS(packs)

    void shown() override;
    void BtnBuy(int index) { buy(index); }
    OPERATIONS(BtnBuy)

private:
    void RefreshUI();
};
