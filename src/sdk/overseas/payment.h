#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <optional>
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

    std::string getDisplayPrice() const; // "USD 4.99", "USD 100"
};

// How a purchase ended. Who only asks whether it was paid takes a bool.
struct PayEnd {
    enum How { Paid, Declined, Refused } how; // by the player; by the store, or on the way to it
    std::string reason{};                     // for the log, when it wasn't paid
    operator bool() const { return how == Paid; }
};

// Purchases through the overseas store. Charges are named by their index in the pay configuration;
// consumePath is the window that they come from. Every callback runs once, with false or none when the store
// has no good answer.
class Payment {
public:
    using Done = std::function<void(PayEnd)>;
    using Indexes = std::vector<int>;
    using Details = std::map<int, SkuDetails>; // by charge index

    static void InitPayment();
    // Every purchase and check succeeds at once, without a store; as in the editor.
    static inline bool test = false;

    static void DoCharge(int index, bool isBuyItem, int itemIdFor, int consumePath, const Done &callback)
    {
        DoChargeWithExt(index, "", isBuyItem, itemIdFor, consumePath, callback);
    }
    static void DoCharge(int index, const std::string &ext, bool isBuyItem, int itemIdFor, int consumePath,
                         const Done &callback)
    {
        DoChargeWithExt(index, ext, isBuyItem, itemIdFor, consumePath, callback);
    }
    static void DoChargeWithExt(int index, const std::string &ext, bool isBuyItem, int itemIdFor,
                                int consumePath, const Done &callback);
    // From one subscription to another, for the difference in price.
    static void upgardeChargeTo(int newIndex, int oldIndex, int itemIdFor, int consumePath,
                                const Done &callback);
    static inline bool checkChargeCountryBySDK = false; // before each purchase
    static bool canDoCharge();

    // Which of these subscriptions run.
    static void CheckMulMonthValidate(const Indexes &indexes,
                                      const std::function<void(const Indexes *)> &callback);
    static void CheckMonthValidate(int index, const std::function<void(bool)> &callback);
    // Nothing when the store can't tell.
    static void askWhetherItRuns(int index, const std::function<void(std::optional<bool>)> &callback);

    static void GetChargesDetail(const std::function<void(const Details *)> &callback); // of all charges
    static void GetChargesDetail(const Indexes &indexes,
                                 const std::function<void(const Details *)> &callback);
    static void GetChargeDetail(int index, const std::function<void(const SkuDetails *)> &callback);
    // Without waiting. When the store knows nothing, the configuration tells, unless useDefault is off.
    static std::optional<SkuDetails> getChargeDetailImmediate(int index, bool useDefault = true);
    // Of a product that may be in no configuration; from then on it is.
    static void QueryChargetInfo(int index, bool isSubscription, const std::string &productId,
                                 const std::function<void(const SkuDetails *)> &callback);

    static std::optional<RV_ChargeItem> getChargeInfo(int index);
    static int GetChargeIndexByProductId(const std::string &productId); // -1 when unknown

    // All that was ever paid through this store, and on this day.
    static float TotalPay();
    static float TodayPay();
};

void printNotImpl(const std::string &method);

// The domestic edition has no overseas store, and says so to whoever asks.
struct Payment_CN {
    using Done = Payment::Done;
    using Indexes = Payment::Indexes;
    using Text = const std::string &;

    static void doInit() { printNotImpl("doInit"); }
    static void DoCharge(const RV_ChargeItem &, bool, int, int, const Done &) { printNotImpl("DoCharge"); }
    static void upgardeChargeTo(int, int, int, int, const Done &) { printNotImpl("upgardeChargeTo"); }
    static void CheckMulMonthValidate(const Indexes &, const std::function<void(const Indexes *)> &)
    {
        printNotImpl("CheckMulMonthValidate");
    }
    static void GetChargesDetail(const Indexes &, const std::function<void(const Payment::Details *)> &)
    {
        printNotImpl("GetChargesDetail");
    }
    static std::string GetChargeDetailImmediate(Text) { return ""; }
    static bool QueryChargeInfo(bool, Text, Text, Text) { return false; }
};
