#pragma once
#include "sdk/bridge/java_class.h"
#include "sdk/common/lenient_json.h"
#include <map>
#include <memory>

class Picture;

namespace stand_in {

// The publisher's servers: one player's account, mail, archives and purchases, kept in a file. Each
// operation takes the arguments of the Java method that it answers.
class Servers {
public:
    explicit Servers(std::string file);

    // The account
    std::string packages(const JavaArguments &); // with the server parameters
    std::string heartbeat(const JavaArguments &);
    std::string account(const JavaArguments &);
    std::string nickname(const JavaArguments &);
    std::string rename(const JavaArguments &);         // name, phone
    std::string renameOverseas(const JavaArguments &); // phone, name
    std::string gameInfo(const JavaArguments &);
    std::string screenInfo(const JavaArguments &);
    std::string deviceId(const JavaArguments &);
    std::string webParams(const JavaArguments &);
    std::string sealed(const JavaArguments &);      // a text
    std::string activities(const JavaArguments &);  // the list of the pages on the web
    std::string signedLogin(const JavaArguments &); // needs loginKey

    // The game lends its texts, so that the other side speaks the player's language.
    static inline std::string (*translate)(const std::string &key) = [](const std::string &key) {
        return key;
    };
    std::string help(const JavaArguments &) { return translate("device_help"); }
    std::string about(const JavaArguments &) { return translate("device_about"); }
    static std::string webPage(const std::string &address);                   // in words
    static std::shared_ptr<const Picture> banner(const std::string &address); // none: it is not ours

    // Mail and gift codes
    std::string mails(const JavaArguments &);
    std::string mailCount(const JavaArguments &);
    std::string deleteMails(const JavaArguments &); // ids between "|"
    std::string redeem(const JavaArguments &);      // a code
    void codeHeard(const JavaArguments &);          // in the frame that saves what it brought

    // Copies of the save
    std::string saveArchive(const JavaArguments &); // a JSON object
    std::string readArchive(const JavaArguments &); // keys between "|"
    std::string clearArchive(const JavaArguments &);
    std::string cloudStatus(const JavaArguments &); // which question
    std::string cloudUpload(const JavaArguments &); // VIP level, path
    std::string cloudDownload(const JavaArguments &);
    std::string preferencePath(const JavaArguments &);
    std::string archivePaths(const JavaArguments &);

    // Purchases. A product is known from the game's list, or from the first pay map that names it.
    struct Purchase {
        std::string index, code, name;
        bool isSubscription;
        std::string replaces; // the subscription that it is an upgrade of
        double price;         // which costs the difference only
        double dollars;       // what the store asks for it
        int cents() const { return int(dollars * 100 + 0.5); }
    };
    static Purchase wanted(const JavaArguments &); // one pay map, or the old and the new one
    std::string purchase(const JavaArguments &);
    // The latest ones that were paid, product by number. The receipts in a save tell which have arrived
    // there.
    std::map<std::string, std::string> orders() const;
    std::string lastOrder() const;
    std::string products(const JavaArguments &);      // pay maps
    std::string product(const JavaArguments &);       // id
    std::string subscriptions(const JavaArguments &); // pay maps
    std::string membership(const JavaArguments &);
    std::string paidTotal(const JavaArguments &); // first and last day, yyyyMMdd

    // The play money that the store takes, in cents: more with each day. What it sells would carry a new
    // player through the first chapters, so there is none on the first.
    static inline int firstMoney = 0;
    int purse();
    void fillPurse(int cents);

    std::string adConfig(const JavaArguments &);
    static constexpr int never = 1'000'000;
    static inline int screenAdsAfterDays = 3; // the first ad between two screens
    // Between free videos: on Mondays, and from new players. For these the events begin later, too.
    static inline bool wantsPauses = true;
    std::int64_t daysKnown(); // since the player's first visit

    // The private key of the signed login, as XML. Without it that login fails.
    std::string loginKey;

    // A service that needs the game's tables lives apart, and makes its methods known with these.
    struct Service {
        using Answer = std::string (*)(Servers &, const JavaArguments &);
        Service(const char *method, Answer answer);
        static Answer of(std::string_view method); // none when no service has it
    };
    static constexpr const char *uid = "100001"; // the player's
    static constexpr const char *token =
        "token-of-the-stand-in"; // proves nothing here, but is to be kept as a secret
    static std::string argument(const JavaArguments &arguments, size_t index);
    static std::string ok(Json data);
    static std::string refused(const char *reason);
    Json &stateOf(const char *part);
    void save() const;
    void sendMail(const std::string &title, const std::string &content, const Json &rewards);

private:
    void tellNewsOfTheDay();
    std::string toldNewsOn; // none before the game has asked for them

    Json allMails() const;
    bool hasRunOut(const std::string &charge) const;

    std::string file;
    const std::shared_ptr<Json> stored; // apart, so that this header does without the dear one of JSON
    Json &state = *stored;
};

} // namespace stand_in
