/*
 * Plays the game's side against a simulated Android: calls go out through JavaClass, and answers
 * come back to a receiver found by its name once frames have run. The fixture gathers what
 * receivers hear in one string, each answer closed by a semicolon. Script lines change how a
 * method answers. What an Android keeps in its file is there for the next one built on that file,
 * which is how a second run is played within one test.
 */
#include "engine/core/loop.h"
#include "engine/core/object.h"
#include "engine/core/scene.h"
#include "engine/store/files.h"
#include "engine/store/places.h"
#include "engine/ui/selectable.h"
#include "sdk/bridge/common_api.h"
#include "sdk/bridge/result_receiver.h"
#include "sdk/overseas/pay_receiver.h"
#include "stand_in/device/android.h"
#include "stand_in/device/methods.h"
#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

namespace {

const std::string account = "com.qorv.gamecenter.sdk.acc.AccInterface";
const std::string sdkApi = "com.qorv.gamecenter.sdk.offline.api.SdkAPI";

struct AndroidSide : testing::Test {
    const std::string file = Places::dataFolder() + "/android.json";
    std::string heard;

    // Without this, archives, names or deleted mails of an earlier test could be read from the
    // file. It happens once for each test, so a second Android in the same test still finds what
    // the first one wrote.
    AndroidSide() { std::remove(file.c_str()); }
    ResultReceiver::Action hear()
    {
        return [this](const std::string &answer) { heard += answer + ';'; };
    }
    static void frames(int count = 2)
    {
        while (count--)
            Loop::frame(0.1f);
    }
};

TEST_F(AndroidSide, KnowsWhatToAnswerToEveryCall)
{
    stand_in::Android android(file);
    for (const stand_in::AndroidClass &in : stand_in::androidClasses())
        for (const stand_in::AndroidMethod &method : in.methods) {
            // A method that quits has no answer to wait for, so it is left out of the round.
            if (method.to == stand_in::AnswerTo::Quit)
                continue;
            const std::string receiver = ResultReceiver::createCallback(method.name, hear());
            EXPECT_NO_THROW(JavaClass(in.name).call(method.name, "1", "2", receiver, "OnResult"))
                << method.name;
        }
    // A missing method throws when it is called, while a missing class only gives a JavaClass that
    // tests as false.
    EXPECT_THROW(JavaClass(account).call("unheardOf"), JavaError);
    EXPECT_FALSE(JavaClass("no.such.Class"));
    frames();
    EXPECT_NE(heard, "");
}

TEST_F(AndroidSide, AnswersAsItIsTold)
{
    stand_in::Android android(file);
    // A frame lasts 0.1 s. "late doPlatLogin 1" is therefore still silent after 8 frames (0.8 s)
    // and has answered after 13 (1.3 s).
    const std::tuple<const char *, int, const char *> scripts[] = {
        // command, frames to wait, heard
        {"normal doPlatLogin", 2, R"({"status":1};)"},
        {"answer doPlatLogin what I say", 2, "what I say;"},
        {"refuse doPlatLogin", 2, R"({"status":0,"msg":"refused"};)"},
        {"never doPlatLogin", 2, ""},
        {"late doPlatLogin 1", 8, ""},
        {"late doPlatLogin 1", 13, R"({"status":1};)"},
        {"twice doPlatLogin", 2, R"({"status":1};{"status":1};)"},
    };
    for (const auto &[command, wait, expected] : scripts) {
        // Scripts stay in force until the next one for that method, so each row starts from the
        // normal answer.
        android.script("normal doPlatLogin");
        EXPECT_TRUE(android.script(command));
        heard.clear();
        // This receiver outlives its first answer, or the row with "twice" could not hear two. For
        // that reason the loop destroys it by hand at its end.
        const std::string receiver = ResultReceiver::createCallbackWithoutNoDestory("login", hear());
        JavaClass(account).call("doPlatLogin", 1, receiver);
        EXPECT_EQ(android.calls.back(), "doPlatLogin(1, \"" + receiver + "\")");
        frames(wait);
        EXPECT_EQ(heard, expected) << command;
        Scene::find(receiver)->destroyNow();
    }
    // The call itself throws here, so no receiver has to exist under the name that is passed.
    EXPECT_TRUE(android.script("fail doPlatLogin"));
    EXPECT_THROW(JavaClass(account).call("doPlatLogin", 1, "nobody"), JavaError);
    EXPECT_FALSE(android.script("never unheardOf"));
    EXPECT_FALSE(android.script("maybe doPlatLogin"));
}

TEST_F(AndroidSide, KeepsArchivesAndNamesForTheNextRun)
{
    {
        // The block ends this Android before the next one opens the same file, and finishWriting()
        // has the data on disk by then.
        stand_in::Android android(file);
        android.servers.saveArchive({std::string(R"({"1":"me+icon+0","5001":"hero"})")});
        android.servers.saveArchive({std::string(R"({"5001":"better hero"})")});
        android.servers.rename({std::string("Ann"), std::string()});
        finishWriting();
    }
    stand_in::Android android(file);
    // The second save replaced 5001 and left 1 alone, so saving merges by key. 5002 was never
    // saved and is left out of the answer instead of making it fail.
    EXPECT_EQ(android.servers.readArchive({std::string("5001|5002|1")}),
              R"({"status":1,"msg":"ok","data":{"5001":"better hero","1":"me+icon+0"}})");
    EXPECT_EQ(JavaClass(sdkApi).call<std::string>("getNickNameT"), "Ann");
}

TEST_F(AndroidSide, MailStaysDeletedAndAGiftCodeWorksOnce)
{
    int asked = 0;
    stand_in::Android android(file);
    EXPECT_EQ(JavaClass(sdkApi).call<int>("getNeverReadMailNum"), 2);
    android.servers.deleteMails({std::string("1|2")});
    EXPECT_EQ(JavaClass(sdkApi).call<int>("getNeverReadMailNum"), 0);
    const JavaArguments code{std::string("WELCOME")};
    // Redeeming alone does not use up the code: the second try still gets "1". Only after
    // codeHeard(), called once that try is counted, does the third get "0".
    for (const char *status : {"1", "1", "0"}) { // until its answer was heard
        EXPECT_EQ(optString(ParseToJson(android.servers.redeem(code)), "status", ""), status);
        if (++asked == 2)
            android.servers.codeHeard(code);
    }
}

TEST_F(AndroidSide, AReceiverIsAnsweredOnce)
{
    const std::string name = ResultReceiver::createCallback("GetGameParam", hear());
    EXPECT_TRUE(name.starts_with("GetGameParam_Result_Callback_6"));
    // Two receivers for the same method need different names, since an answer finds its receiver
    // by name alone.
    EXPECT_NE(name, ResultReceiver::createCallback("GetGameParam", hear()));
    stand_in::Android android(file);
    // All words after the method's name arrive as one text, "a b". The first answer uses up the
    // receiver, so the second send finds nobody and is not heard.
    android.script("send " + name + " OnResult a b");
    android.script("send " + name + " OnResult again");
    frames();
    EXPECT_EQ(heard, "a b;");
    EXPECT_FALSE(Scene::find(name));
}

TEST_F(AndroidSide, StatusAnswersSucceedWithOneAlone)
{
    // The number 1 and the text "1" both count as success. Other values, other kinds of JSON and
    // text that is no JSON have to come out as false, not as an exception.
    const std::pair<const char *, bool> answers[] = {{R"({"status":1})", true},
                                                     {R"({"status":"1"})", true},
                                                     {R"({"status":2})", false},
                                                     {"{}", false},
                                                     {"[1]", false},
                                                     {"word", false},
                                                     {"", false}};
    stand_in::Android android(file);
    for (const auto &[answer, expected] : answers) {
        android.script(std::string("answer AccountLogout ") + answer);
        // Empty until the callback runs, so a callback that never came differs from one that
        // reported false.
        std::optional<bool> cancelled;
        LCommonAPI::AccountCancellation([&](bool done) { cancelled = done; });
        frames();
        EXPECT_EQ(cancelled, expected) << answer;
    }
    // Without a callback no receiver is made, and the empty name says so.
    EXPECT_EQ(ResultReceiver::createStatusCallback("nobody", {}), "");
}

TEST_F(AndroidSide, TheStoreAsksThePlayerAndAnAdTakesItsTime)
{
    stand_in::Android android(file);
    android.asksPlayer = true;
    android.servers.fillPurse(500);
    const JavaClass store("dad.ozeza.va.zero.pay.Payment"), ads("did.aduva.re.rizu.RuDURO2");
    for (const auto &[button, answer] : {std::pair("Buy", "gems;"), std::pair("Cancel", "none;")}) {
        heard.clear();
        auto &receiver = KLDPayCallback::createPayCallback(
            "Buy", [&](const StoreAnswer &answer) { heard += (answer.isGood ? answer.text : "none") + ";"; });
        store.call("Buy", R"({"code":"gems","price":"4.99","name":"60 diamonds"})", false, receiver.name());
        // With asksPlayer set, the purchase waits for a button: frames alone bring no answer.
        frames();
        EXPECT_EQ(heard, "");
        Scene::find(std::string("StoreQuestion/Box/") + button)->get<Button>()->click();
        frames();
        EXPECT_EQ(heard, answer);
        EXPECT_FALSE(Scene::find("StoreQuestion"));
    }
    ads.call("ShowAd", -41, R"({"pool":1})");
    // The ad is up after 0.2 s and has closed by itself after 4 s more.
    frames();
    EXPECT_TRUE(Scene::find("AdScreen"));
    frames(40);
    EXPECT_FALSE(Scene::find("AdScreen"));
}

}
