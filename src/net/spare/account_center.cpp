#include "net/spare/account_center.h"
#include "engine/core/log.h"
#include "engine/store/files.h"
#include "engine/store/places.h"
#include "engine/text/delimited.h"
#include "engine/text/encodings.h"
#include "engine/text/numbers.h"
#include "engine/web/http.h"
#include "framework/core/m_debug.h"
#include "net/chat/network_manager.h"
#include "net/chat/socket_manager.h"
#include "net/json/simple_my_json.h"
#include "net/spare/key_store.h"

#include <filesystem>

namespace WYKilnPlugin {
// The parser's complaint quotes the text, credentials and all, so it goes no further than here.
static IJsonNode parsedOrNull(std::string_view text)
{
    try {
        return SimpleMyJson::Parse(text).value_or(IJsonNode());
    } catch (const std::runtime_error &) {
        return {};
    }
}

static std::string textAt(const IJsonNode &node, std::string_view path)
{
    const IJsonNode *found = node.Get(path);
    return found && !found->IsNull() ? found->ToString() : "";
}

static bool isSealed(const IJsonNode &entry)
{
    return textAt(entry, "pwdSealed") == "true";
}

Account Account::from(const IJsonNode &entry)
{
    return {textAt(entry, "user"), textAt(entry, "pwd"), textAt(entry, "server")};
}

IJsonNode Account::ToJson() const
{
    return JsonNodeObject{{"user", Username}, {"pwd", Password}, {"server", Server}};
}

std::string Account::ToString() const
{
    return ToJson().ToString();
}

AccountCenter &AccountCenter::Instance()
{
    static Ref<AccountCenter> instance;
    if (!instance) {
        MDebug::Log("AccountCenter AccountCenter");
        Object &holder = Object::make("NetWorkCtrl");
        holder.keepAcrossScenes();
        instance = holder.add<AccountCenter>();
        instance->Init();
    }
    return *instance;
}

// --- The list

std::string AccountCenter::LocalAccountFile()
{
    return Places::privateFolder() + "/Account/Account.txt";
}

std::optional<IJsonNode> AccountCenter::Read()
{
    IJsonNode root = SimpleMyJsonBinary::Read(readKeptFile(LocalAccountFile()).value_or(""));
    if (root.type() != jsontype::Object)
        return {};
    return root;
}

bool AccountCenter::take(const IJsonNode &entry)
try {
    Account account = Account::from(entry);
    if (isSealed(entry))
        account.Password = KeyStore::unseal(account.Password);
    if (!account.Username.empty() && !account.Password.empty())
        accounts.push_back(std::move(account));
    return true;
} catch (const std::system_error &) {
    throw;
} catch (const std::runtime_error &) {
    return false;
}

void AccountCenter::Init()
{
    const std::filesystem::path file = LocalAccountFile();
    std::error_code ignored; // Save() tells
    accounts.clear();
    isUnread = false;
    if (!exists(file, ignored)) {
        create_directories(file.parent_path(), ignored);
        return Save();
    }
    try {
        const JsonNodeArray list = Read().value_or(IJsonNode()).GetDictItem("accounts").AsList();
        bool allSound = true;
        for (const IJsonNode &entry : list)
            allSound &= take(entry);
        if (!allSound)
            throw std::runtime_error("a password cannot be unsealed");
        if (!std::ranges::all_of(list, isSealed))
            Save();
    } catch (const std::system_error &error) { // the list or its key is there, and will be read another time
        isUnread = true;
        Log::error(std::string("the account list waits: ") + error.what());
    } catch (const std::runtime_error &error) {
        Log::error(std::string("the account list is put aside: ") + error.what());
        rename(file, file.string() + ".damaged", ignored);
        Save();
    }
}

// Those of this run are the newest.
void AccountCenter::readLate()
{
    if (!isUnread)
        return;
    const auto fresh = std::exchange(accounts, {});
    Init();
    for (const Account &account : fresh) {
        forget(account.Username);
        accounts.push_back(account);
    }
}

void AccountCenter::Save() const
{
    if (isUnread)
        return Log::error("the account list is not saved before it can be read");
    try {
        JsonNodeArray list;
        for (Account account : accounts) {
            account.Password = KeyStore::seal(account.Password);
            list.push_back(account.ToJson());
            list.back().SetDictValue("pwdSealed", true);
        }
        if (!replaceFile(LocalAccountFile(), SimpleMyJsonBinary::Write(JsonNodeObject{{"accounts", list}})))
            throw std::runtime_error("the disk refused it");
        // The versions before may hold passwords in the clear.
        for (const char *ending : {".old", ".new"})
            std::filesystem::remove(LocalAccountFile() + ending);
    } catch (const std::runtime_error &error) {
        Log::error(std::string("the account list was not saved: ") + error.what());
    }
}

bool AccountCenter::forget(const std::string &user)
{
    const auto found = std::ranges::find(accounts, user, &Account::Username);
    if (found == accounts.end())
        return false;
    accounts.erase(found);
    return true;
}

void AccountCenter::Add(const std::string &user, const std::string &pass, const std::string &ser)
{
    if (user.empty() || pass.empty())
        return;
    Account account{user, pass, ser}; // the texts may be those of the entry that goes
    readLate();
    forget(account.Username);
    accounts.push_back(std::move(account));
    Save();
}

void AccountCenter::Del(const std::string &user)
{
    readLate();
    if (forget(user))
        Save();
}

// --- Checks

static bool isLetterOrDigit(char c)
{
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9');
}

int AccountCenter::IsAccountName(std::string_view account)
{
    if (account.starts_with('_'))
        return 2;
    return std::ranges::all_of(account, [](char c) { return isLetterOrDigit(c) || c == '_'; });
}

bool AccountCenter::NumAndchar(std::string_view password)
{
    return std::ranges::all_of(password, isLetterOrDigit);
}

std::string AccountCenter::CheckLoginAccount(std::string_view usename, std::string_view password)
{
    if (usename.empty() || password.empty())
        return "账户密码不能为空!";
    if (IsAccountName(usename) != 1)
        return "账户无效!";
    return NumAndchar(password) ? "" : "密码无效!";
}

std::string AccountCenter::IsNetworkSuccess(std::string_view data)
{
    const IJsonNode reply = parsedOrNull(data);
    if (toDouble(textAt(reply, "status")).value_or(0) >= 1)
        return "";
    const std::string message = textAt(reply, "msg");
    return message.empty() ? "the account server gave no reason" : message;
}

// --- The server

void AccountCenter::Login()
{
    if (accounts.empty())
        QuickReg();
    else
        Login(Item(0).Username, Item(0).Password);
}

void AccountCenter::Login(std::string use, std::string pwd)
{
    if (const std::string objection = CheckLoginAccount(use, pwd); !objection.empty())
        return report(BI_ACTION_LOGIN_FAIL, objection);
    Add(use, pwd, std::to_string(ServerInstanceId));
    request("login?uname=" + toUrlText(use) + "&password=" + toUrlText(pwd), BI_ACTION_LOGIN_SUCCESS,
            BI_ACTION_LOGIN_FAIL);
}

void AccountCenter::QuickReg()
{
    request("quickReg", BI_ACTION_QUICKREG_SUCCESS, BI_ACTION_QUICKREG_FAIL);
}

void AccountCenter::request(const std::string &query, Key success, Key failure)
{
    const auto heard = [self = Ref(*this), success, failure](const Http::Answer &answer) {
        if (!self)
            return;
        const std::string objection = answer.isGood() ? IsNetworkSuccess(answer.body)
                                      : answer.status ? "HTTP " + std::to_string(answer.status)
                                                      : "the account server did not answer";
        if (objection.empty())
            return self->report(success, "ok", answer.body);
        if (failure == BI_ACTION_LOGIN_FAIL)
            SocketManager::Instance().SetConnectResult(SocketManager::CON_FAIL_WEB_LOGIN);
        else if (!answer.isGood())
            SocketManager::Instance().SetConnectResult(SocketManager::CON_FAIL_QUICK_REG);
        self->report(failure, objection, answer.isGood() ? answer.body : "");
    };
    if (ACCOUNT_SERVER_ADDR.empty()) // the query alone would pass for the name of a host
        heard({});
    else
        Http::get(ACCOUNT_SERVER_ADDR + query, heard);
}

void AccountCenter::report(Key code, const std::string &info, const std::string &data)
{
    AccountCallback(
        IJsonNode(JsonNodeObject{{"code", int(code)}, {"info", info}, {"data", data}}).ToString());
}

void AccountCenter::AccountCallback(const std::string &jsonstr)
{
    const IJsonNode result = parsedOrNull(jsonstr);
    const int code = toInt(textAt(result, "code")).value_or(0);
    const std::string info = textAt(result, "info");
    MDebug::Log(code, info); // never the data: it carries credentials
    const IJsonNode reply = parsedOrNull(textAt(result, "data"));

    switch (code) {
    case BI_ACTION_REG_FAIL:
    case BI_ACTION_QUICKREG_FAIL:
    case BI_ACTION_LOGIN_FAIL:
        return Log::error(info);
    case BI_ACTION_REG_SUCCESS:
    case BI_ACTION_QUICKREG_SUCCESS:
        return Login(textAt(reply, "content.uname"), textAt(reply, "content.password"));
    case BI_ACTION_LOGIN_SUCCESS:
        const std::string uid = textAt(reply, "content.uid"), token = textAt(reply, "content.token");
        if (uid.empty() || token.empty())
            return Log::error("the account server's answer lacks the user id or the token");
        QorId = uid;
        Token = token;
        Loginn();
    }
}

void AccountCenter::Loginn()
{
    WYGame::NetworkManager::Instance(); // makes the connector
    RAZid::SocketConnector &connector = *WYGame::NetworkManager::Connector;
    const auto address = split(ESB_SERVER_ADDR, ":");
    connector.Disconnect();
    connector.BindSocket(
        std::make_unique<RAZid::NetSocket>(address.front(), toInt(address.back()).value_or(-1)));
    connector.UsingAsync = true;
    connector.UnRegisterAllConnectCallback();
    connector.RegisterConnectCallback([](RAZid::SocketConnector &tried) {
        if (tried.IsConnected())
            return MDebug::Log("Connection successfully");
        SocketManager::Instance().SetConnectResult(SocketManager::CON_FAIL_GATE);
        MDebug::Log("Connection failed");
    });
    connector.Connect();
}
} // namespace WYKilnPlugin
