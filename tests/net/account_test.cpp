/*
 * Checks how accounts are kept on the device and how a login runs, with an eye on where passwords
 * and tokens may appear. The account centre is a single shared instance, so the file tests write
 * its file and initialise it again. The login tests switch logging on, drive the main loop by hand
 * until a reply has been dealt with, and search the captured log for "secret", which the passwords
 * and tokens used there contain.
 */
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/store/files.h"
#include "engine/web/http.h"
#include "framework/core/m_debug.h"
#include "net/chat/network_manager.h"
#include "net/json/simple_my_json.h"
#include "net/spare/account_center.h"
#include "net/spare/key_store.h"
#include "support/local_server.h"

#include <filesystem>

using namespace WYKilnPlugin;

static AccountCenter &centreWithFile(const std::string &content)
{
    // Init comes after the file is written, as it is what reads the content; whatever an earlier
    // test left in the centre should not count.
    AccountCenter &centre = AccountCenter::Instance();
    replaceFile(AccountCenter::LocalAccountFile(), content);
    centre.Init();
    return centre;
}

TEST(Accounts, AnOlderFileLeavesNoClearPasswordAndTheNewestComesFirst)
{
    // These entries lack the pwdSealed mark, so their passwords are taken as clear text and have
    // to be sealed during Init.
    AccountCenter &centre = centreWithFile(SimpleMyJsonBinary::Write(*SimpleMyJson::Parse(
        R"({"accounts":[{"user":"ann","pwd":"secret1","server":"1"},{"user":"bo","pwd":"secret2","server":"1"}]})")));
    // Looks through the whole folder, so that a copy left beside the account file would be found
    // too.
    for (const auto &file : std::filesystem::directory_iterator(
             std::filesystem::path(AccountCenter::LocalAccountFile()).parent_path()))
        EXPECT_EQ(readFile(file.path())->find("secret"), std::string::npos) << file.path();

    // A known name gets its new password and server in place of a second entry, and deleting an
    // unknown one changes nothing. The second Init shows that this was saved and not merely held
    // in memory.
    centre.Add("ann", "secret3", "2");
    centre.Del("nobody");
    centre.Init();
    ASSERT_EQ(centre.Count(), 2u);
    EXPECT_EQ(centre.Item(0).ToString(), R"({"user":"ann","pwd":"secret3","server":"2"})");
    EXPECT_EQ(centre.Item(1).Password, "secret2");
}

TEST(Accounts, ADamagedFileIsPutAside)
{
    const Log::Capture quiet;
    EXPECT_EQ(centreWithFile("\xFF").Count(), 0u);
    EXPECT_EQ(readFile(AccountCenter::LocalAccountFile() + ".damaged"), "\xFF");
}

TEST(Accounts, AnEntryThatCannotBeUnsealedCostsNoOther)
{
    const Log::Capture quiet;
    const auto entry = [](const char *user, const std::string &sealed) {
        // The mark makes Init unseal the password, which fails for "AAAA".
        return JsonNodeObject{{"user", user}, {"pwd", sealed}, {"server", "1"}, {"pwdSealed", true}};
    };
    AccountCenter &centre = centreWithFile(SimpleMyJsonBinary::Write(JsonNodeObject{
        {"accounts", JsonNodeArray{entry("ann", "AAAA"), entry("bo", KeyStore::seal("secret"))}}}));
    ASSERT_EQ(centre.Count(), 1u);
    EXPECT_EQ(centre.Item(0).Password, "secret");
    // The file is put aside even though one of its entries could be used, so the lost one is not
    // gone for good.
    EXPECT_TRUE(readFile(AccountCenter::LocalAccountFile() + ".damaged"));
}

TEST(Accounts, ALoginThatFailsLeavesNoSecretInTheLog)
{
    MDebug::AllowLog = true;
    AccountCenter::ACCOUNT_SERVER_ADDR = "https://accounts.invalid/user/";
    // In turn: no answer, an error that repeats the password, a refusal that carries a token, a
    // success without a uid, and broken JSON. None of them may set the token.
    for (const Http::Answer &answer : {Http::Answer{0, ""},
                                       {500, "login?password=secret1"},
                                       {200, R"({"status":0,"msg":"no","content":{"token":"secret2"}})"},
                                       {200, R"({"status":1,"content":{"token":"secret2"}})"},
                                       {200, R"({"token":"secret2","status":broken})"}}) {
        const Log::Capture log;
        Http::standIn = [&](auto &, auto &) { return answer; };
        AccountCenter::Instance().Login("ann", "secret1");
        // The reply is handled in later frames, not inside Login.
        for (int frame = 0; frame < 5; ++frame)
            Loop::frame(0.02f);
        // Without this a login that logged nothing would pass the search for secrets.
        EXPECT_NE(log.text.find("888"), std::string::npos) << "no result for " << answer.body;
        EXPECT_EQ(log.text.find("secret"), std::string::npos) << log.text;
        EXPECT_EQ(AccountCenter::Instance().Token, "");
    }
    // The function refers to variables of the loop above and must not outlive them.
    Http::standIn = nullptr;
    MDebug::AllowLog = false;
}

TEST(Accounts, NamesPasswordsAndRepliesAreChecked)
{
    // An empty objection means accepted. An underscore may stand inside a name but not at its
    // start, and not in the password "x_". The first row spells out the array type for the others.
    for (const auto &[name, password, objection] : {std::array{"a_b1", "x1", ""},
                                                    {"a", "", "账户密码不能为空!"},
                                                    {"_a", "x", "账户无效!"},
                                                    {"a&b", "x", "账户无效!"},
                                                    {"a", "x_", "密码无效!"}})
        EXPECT_EQ(AccountCenter::CheckLoginAccount(name, password), objection);
    EXPECT_EQ(AccountCenter::IsNetworkSuccess(R"({"status":0,"msg":"no"})"), "no");
    // Success is the empty string, so a refusal with an empty message still needs some text of its
    // own.
    for (const char *reply : {R"({"status":0,"msg":""})", "<html>", "[1]", ""})
        EXPECT_NE(AccountCenter::IsNetworkSuccess(reply), "") << reply;
}

TEST(Accounts, AQuickRegistrationLogsInAndGoesToTheGatewayWithNoSecretInTheLog)
{
    // Keeps a proxy set in the environment from coming between the client and the local server.
    setenv("no_proxy", "*", 1);
    const Log::Capture log;
    MDebug::AllowLog = true;
    // One reply serves both requests: registration takes the name and password from it, login the
    // uid and token.
    LocalServer server(
        "200", "/",
        R"({"status":1,"content":{"uname":"u7","password":"secret1","uid":"7","token":"secret2"}})");
    AccountCenter::ACCOUNT_SERVER_ADDR = server.address + "user/";
    AccountCenter::ESB_SERVER_ADDR = server.host;
    AccountCenter &centre = centreWithFile("");
    centre.Login();
    const auto limit = std::chrono::steady_clock::now() + std::chrono::seconds(30);
    // A line with "Connection" ends the wait whether it tells of success or not; which it was is
    // checked below. The limit counts real time, as a true socket is involved.
    for (; log.text.find("Connection") == std::string::npos && std::chrono::steady_clock::now() < limit;
         usleep(1000))
        Loop::frame(0.001f);
    if (WYGame::NetworkManager::Connector)
        WYGame::NetworkManager::Connector->Disconnect();
    server.stopAndTellMethods();
    MDebug::AllowLog = false;

    EXPECT_TRUE(server.requests.starts_with("GET /user/quickReg "));
    EXPECT_NE(server.requests.find("GET /user/login?uname=u7&password=secret1 "), std::string::npos);
    // Joins the uid "7" and the token "secret2" to check both at once.
    EXPECT_EQ(centre.QorId + centre.Token, "7secret2");
    EXPECT_EQ(centre.Item(0).Server, "4098");
    EXPECT_NE(log.text.find("Connection successfully"), std::string::npos) << log.text;
    EXPECT_EQ(log.text.find("secret"), std::string::npos);
}
