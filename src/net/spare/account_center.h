#pragma once
#include "engine/core/component.h"
#include "net/json/json_node.h"

#include <optional>

namespace WYKilnPlugin {
struct Account {
    std::string Username, Password, Server;

    static Account from(const IJsonNode &entry);
    IJsonNode ToJson() const;
    std::string ToString() const; // holds the password: not for logs
};

// The framework's own accounts: a list on the device, login and quick registration at the account server, and
// then the way to the gateway.
class AccountCenter final : public Component {
public:
    enum Key {
        BI_ACTION_REG_SUCCESS = 8880,
        BI_ACTION_REG_FAIL,
        BI_ACTION_QUICKREG_SUCCESS,
        BI_ACTION_QUICKREG_FAIL,
        BI_ACTION_LOGIN_SUCCESS,
        BI_ACTION_LOGIN_FAIL,
    };
    static constexpr uint32_t ServerInstanceId = 0x1002;
    // "https://HOST/user/": the server wants the password in the address of a request.
    static inline std::string ACCOUNT_SERVER_ADDR;
    static inline std::string ESB_SERVER_ADDR; // "HOST:60000"
    static std::string LocalAccountFile();

    static AccountCenter &Instance();
    std::string QorId, Token; // of the last login that succeeded

    void Init(); // a damaged file is put aside as "NAME.damaged", and its sound entries are kept
    size_t Count() const { return accounts.size(); }
    const Account &Item(size_t index) const { return accounts.at(Count() - 1 - index); } // 0 is the newest
    void Add(const std::string &user, const std::string &pass, const std::string &ser);
    void Del(const std::string &user);
    static std::optional<IJsonNode> Read();
    void Save() const;

    void Login(); // with the newest account, or with one that the server makes up
    void Login(std::string use, std::string pwd);
    void QuickReg();
    void Loginn(); // connects to the gateway
    void AccountCallback(const std::string &jsonstr);

    // "" when all is well, else what to tell the player.
    static std::string CheckLoginAccount(std::string_view usename, std::string_view password);
    static std::string IsNetworkSuccess(std::string_view data);
    // 1: it is; 2: it starts with '_'; 0: it has a foreign letter.
    static int IsAccountName(std::string_view account);
    static bool NumAndchar(std::string_view password);

private:
    bool take(const IJsonNode &entry); // false when its password can't be unsealed
    bool forget(const std::string &user);
    void readLate(); // what could not be read before
    void request(const std::string &query, Key success, Key failure);
    void report(Key code, const std::string &info, const std::string &data = "");

    std::vector<Account> accounts; // the oldest first
    bool isUnread = false;
};
} // namespace WYKilnPlugin
