#pragma once
#include "engine/core/component.h"
#include <optional>
#include <string>
#include <vector>

enum class EnumChargeType { GooglePlay, MI, OPPO, HUAWEI, SAMSUNG, VIVO };

// A charge point as it goes to the store.
struct RV_ChargeItem {
    int chargeIndex = 0; // the pay configuration's charge id, from 1
    float chargeAmount = 0;
    std::string chargeName; // the store's product id
    std::string chargeDesc;
    bool isMonth = false; // a subscription
    FIELDS(chargeIndex, chargeAmount, chargeName, chargeDesc, isMonth)

    std::optional<std::string> ext{}; // travels with one purchase
    EnumChargeType mType = EnumChargeType::GooglePlay;
};

// A charge point of the scene's list, which the stores without a list of their own share.
struct PayItem {
    int chargeId = 0;
    bool isMonthly = false;
    std::string displayName;
    std::string rvName, miName; // product ids
    float rvPrice = 0, miPrice = 0;
    std::string iosName{}; // where it differs
    float iosPrice = 0;
    FIELDS(chargeId, isMonthly, displayName, rvName, miName, rvPrice, miPrice, iosName, iosPrice)
};

struct RVChargeConfigGroup {
    std::string desc, code; // its name, and the country that it is for
    std::vector<RV_ChargeItem> items;
    FIELDS(desc, code, items)

    const RV_ChargeItem *findByChargeIndex(int index) const;
};

// The charge points of a store that has its own products, or a list for each of some countries.
class RV_ChargeConfig final : public Component {
public:
    EnumChargeType store = EnumChargeType::HUAWEI;
    std::vector<RVChargeConfigGroup> groups;
    FIELDS(store, groups)

    static const RV_ChargeConfig *of(EnumChargeType store); // none when the scenes hold none
    void created() override;

    // By hand, for whoever edits the lists
    void resetNames();  // gives each list its name, and each country a list
    void validToRV();   // against the scene's own list
    void saveToLocal(); // for the store's own pages
    OPERATIONS(resetNames, validToRV, saveToLocal)

    bool isValidCountry(std::string code) const; // in any case of letters
    const RV_ChargeItem *findByChargeIndex(const std::string &country, int index) const;
};

// What can be bought, and at which store.
class KLDPayConfig final : public Component {
public:
    EnumChargeType mChargeType = EnumChargeType::GooglePlay;
    std::vector<PayItem> RVPayItems;
    FIELDS(mChargeType, RVPayItems)

    static KLDPayConfig *getInstance(); // none when the scenes hold none
    void created() override;

    static std::optional<RV_ChargeItem> GetPayItem(int index);
    int GetChargeIndexByProductId(const std::string &productId) const; // -1 when there is none
    bool HasChargeConfig(int index) const;
    void AddDynamicCharge(int index, bool isMonthly, const std::string &productId);
    bool canDoCharge() const; // one store sells in some countries only

    // What the store is told to have ready.
    std::vector<int> getAllChargeIds() const;
    std::vector<std::string> getAllCharges(bool isMonth) const;
    const char *storeCode() const;

private:
    std::vector<RV_ChargeItem> listed() const;
    RV_ChargeItem fromScene(const PayItem &item) const;
};
