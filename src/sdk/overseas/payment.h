#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <vector>

struct RV_ChargeItem;

// What the store tells of a product.
struct SkuDetails {
    int mChargeIndex = -1;
    std::string mChargeId; // the store's product id
    std::string mPrice;    // as the store writes it
    std::int64_t mPriceAmountMicros = -1;
    std::string mPriceCurrencyCode;
    std::string mTitle, mDescription;
    bool isMonth = false;
    std::string mJson;

    SkuDetails() = default;
    explicit SkuDetails(const nlohmann::ordered_json &product);
    std::string getDisplayPrice() const; // "USD 4.99", "USD 100"
};

// Purchases through the overseas store. Charges are named by their index in the pay configuration.
class Payment
{
public:
    using Done = std::function<void(bool)>;
    using Indexes = std::vector<int>;
    using Details = std::map<int, SkuDetails>; // by charge index

    static std::unique_ptr<Payment> make(); // for the platform of this run
    virtual ~Payment() = default;

    virtual void Init() {}
    void DoChargeWithExt(int index, const std::string &ext, bool isBuyItem, int itemIdFor, int consumePath,
                         const Done &callback);
    virtual void upgardeChargeTo(int newIndex, int oldIndex, int itemIdFor, int consumePath,
                                 const Done &callback) = 0;

    // Which of these subscriptions run; none when the store could not tell.
    virtual void CheckMulMonthValidate(const Indexes &indexes,
                                       const std::function<void(const Indexes *)> &callback) = 0;
    void CheckMonthValidate(int index, const Done &callback);

    virtual void GetChargesDetail(const Indexes &indexes,
                                  const std::function<void(const Details *)> &callback) = 0;
    void GetChargeDetail(int index, const std::function<void(const SkuDetails *)> &callback);
    virtual std::string GetChargeDetailImmediate(const std::string &productId) = 0; // JSON, or empty
    // A product that no configuration knows.
    void QueryChargetInfo(bool isSubscription, const std::string &productId,
                          const std::function<void(const SkuDetails *)> &callback);

    // All that was ever paid through this store, and on this date.
    static float TotalPay();
    static float TodayPay();

protected:
    static void addToTotals(float price);

private:
    virtual void DoCharge(const RV_ChargeItem &item, bool isBuyItem, int itemIdFor, int consumePath,
                          const Done &callback) = 0;
    virtual bool QueryChargeInfo(bool isSubscription, const std::string &productId,
                                 const std::string &receiver) = 0;
};
