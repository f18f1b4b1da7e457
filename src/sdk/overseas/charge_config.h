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
    std::string displayName; // or the key of that text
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

// The charge points of a store that has its own products: one list, or one for each of some countries.
class RV_ChargeConfigBase : public Component {
public:
    std::vector<RVChargeConfigGroup> groups;
    FIELDS(groups)

    static const RV_ChargeConfigBase *of(EnumChargeType store); // none when the scenes hold none
    virtual EnumChargeType store() const = 0;
    void created() override;

    void resetNames();                           // gives each list its name, and each country a list
    bool isValidCountry(std::string code) const; // in any case of letters
    const RV_ChargeItem *findByChargeIndex(const std::string &country, int index) const;
};

struct RV_MIChargeConfig final : RV_ChargeConfigBase {
    EnumChargeType store() const override { return EnumChargeType::MI; }
};
struct RV_HUAWEIChargeConfig final : RV_ChargeConfigBase {
    EnumChargeType store() const override { return EnumChargeType::HUAWEI; }
};
struct RV_SAMSUNGChargeConfig final : RV_ChargeConfigBase {
    EnumChargeType store() const override { return EnumChargeType::SAMSUNG; }
};
struct RV_VIVOChargeConfig final : RV_ChargeConfigBase {
    EnumChargeType store() const override { return EnumChargeType::VIVO; }
};

// The store with a list for each country. Its operations are run by hand, by whoever edits the lists.
struct RV_OppoChargeConfig final : RV_ChargeConfigBase {
    EnumChargeType store() const override { return EnumChargeType::OPPO; }
    void created() override;

    void validToRV();   // against the scene's own list
    void saveToLocal(); // for the store's own pages
    OPERATIONS(resetNames, validToRV, saveToLocal)
};

// What can be bought, and at which store.
class KLDPayConfig final : public Component {
public:
    EnumChargeType mChargeType = EnumChargeType::GooglePlay;
    std::vector<PayItem> RVPayItems;
    std::string productPrefix; // with one, the charges of payConfig.xml are products as well
    FIELDS(mChargeType, RVPayItems, productPrefix)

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
    std::vector<std::string> getAllNormalCharges() const { return getAllCharges(false); }
    std::vector<std::string> getAllMonthCharges() const { return getAllCharges(true); }
    const char *storeCode() const;

private:
    void listCharges();
    std::vector<RV_ChargeItem> listed() const;
    RV_ChargeItem fromScene(const PayItem &item) const;
};
