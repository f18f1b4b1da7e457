// The open chat window, with a server that misbehaves.
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/store/places.h"
#include "engine/store/preferences.h"
#include "engine/ui/input_field.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/text.h"
#include "net/chat/chat_manager.h"
#include "net/chat/chat_settings.h"
#include "net/chat/socket_manager.h"
#include "shell/hub/ui_game_manager.h"
#include "stand_in/chat/chat_server.h"
#include "stand_in/device/android.h"
#include "ui/chat/w_chat_panel.h"
#include "ui/kit/cell_list.h"
#include "ui/kit/tabs.h"
#include "windows/ui_manager_base.h"
#include <gmock/gmock.h>
#include <thread>

struct ChatWindow : testing::Test {
    using Bytes = RAZid::Bytes;
    stand_in::Android android{Places::dataFolder() + "/servers.json"};
    stand_in::ChatServer server;
    Ref<WCP::WChatPanel> window;

    ChatWindow()
    {
        ChatSettings::ESB_SERVER_ADDR = server.address();
        Scene::load("first");
        comes([] { return Scene::name() == "start"; });
        Scene::load("0-0");
        comes([] { return Scene::name() == "0-0"; });
        UIGameManager::Instance().SkipTorialStep = true;
        UIManagerBase::Instances->OpenPanel(PanelName::Chat_Window);
        window = WCP::WChatPanel::Instance();
    }
    bool comes(const std::function<bool()> &holds)
    {
        for (int frame = 0; frame < 3000 && !holds(); ++frame) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1)); // for the system's sockets
            server.step();
            Loop::frame(0.05f);
        }
        return holds();
    }
    bool entersRoom()
    {
        return comes([&] {
            return server.hasListeners() && SocketManager::Instance().EnterChatServer &&
                   !window->tips->isActive();
        });
    }
    bool losesRoom()
    {
        return comes([&] { return window->tips->isActive(); });
    }
    WCP::ChatElement &cell(int index) const { return window->lines->cell<WCP::ChatElement>(index); }
    std::string wordsOf(int index) const
    {
        for (const Text *shown : cell(index).object().getAllBelow<Text>())
            if (shown->object().name() == "words")
                return shown->text();
        return "";
    }

    // The player's line goes to the server, and comes back as the newest bubble.
    bool isUsable()
    {
        static int said = 0;
        const std::string words = "line " + std::to_string(++said);
        if (!entersRoom())
            return false;
        window->cd = 0;
        window->InputBox->set(words);
        window->SendMsg();
        return comes([&] {
            const int count = window->lines->count();
            return count > 0 && wordsOf(count - 1) == words;
        });
    }
    static Bytes lineOf(std::string words, std::string name = "Ada", int type = ChatMsg::Ordinary)
    {
        ChatMsg line;
        line.srcUserId = 2;
        line.srcIcon = "../nowhere";
        line.allyLevel = 255;
        line.type = type;
        line.srcName = name;
        line.msg = words;
        return stand_in::ChatServer::worldFrame(line);
    }
};

TEST_F(ChatWindow, BadFramesEndInADroppedLineOrANewConnection)
{
    const Bytes body = lineOf("lost").substr(4);
    const auto spoiltAt = [&](size_t offset) {
        return RAZid::framed(Bytes(body).replace(offset, 1, "\x7E"));
    };
    const struct {
        const char *what;
        Bytes bytes;
        bool breaks = false;
    } cases[] = {{"a length of zero", Bytes(4, 0), true},
                 {"two gigabytes", "\x7F\xFF\xFF\xFF", true},
                 {"unknown protocol", spoiltAt(0)},
                 {"unknown message", spoiltAt(24)},
                 {"unknown module", spoiltAt(48)},
                 {"unknown mode", spoiltAt(50)},
                 {"cut in the header", RAZid::framed(body.substr(0, 30))},
                 {"cut in the words", RAZid::framed(body.substr(0, body.find("lost") + 2))}};
    ASSERT_TRUE(entersRoom());
    for (const auto &[what, bytes, breaks] : cases) {
        ChatManager::Instance().ClearChatData();
        server.sendToWorld(bytes);
        ASSERT_TRUE(!breaks || losesRoom()) << what;
        ASSERT_TRUE(isUsable()) << what;
        EXPECT_EQ(ChatManager::Instance().WorldMsgDatas.size(), 1u) << what;
    }
}

TEST_F(ChatWindow, WhatOthersWriteIsShownAsPlainWords)
{
    ASSERT_TRUE(entersRoom());
    server.sendToWorld(lineOf("a\xFF"
                              "b\n<size=99>",
                              "<b>A|B\n", ChatMsg::Notice) +
                       lineOf(Bytes(60000, 'x')));
    ASSERT_TRUE(comes([&] { return window->lines->count() == 2; }));
    EXPECT_FALSE(cell(0).notice->object().isActive());
    EXPECT_EQ(wordsOf(0), "a\uFFFDb " + withoutMarkup("<size=99>"));
    EXPECT_EQ(cell(0).theirs.speaker->text(), "<b>A|B ");
    EXPECT_FALSE(cell(0).theirs.speaker->style().rich);
    EXPECT_EQ(wordsOf(1).size(), 120u);
}

TEST_F(ChatWindow, ItComesBackFromADropAtEveryRequestAndLogsNoToken)
{
    const Log::Capture log;
    ASSERT_TRUE(entersRoom());
    for (const int request : {0, 1, 2, 3}) { // none, the login, the module, the room
        server.hangUp();
        server.hangsUpIn = request;
        ASSERT_TRUE(losesRoom());
        ASSERT_TRUE(isUsable()) << request;
        EXPECT_EQ(server.hangsUpIn, 0);
    }
    EXPECT_THAT(log.text, testing::Not(testing::HasSubstr("token")));
}

TEST_F(ChatWindow, AfterADropTheUnionsLinesStillGoToTheUnion)
{
    preferences().setInt("unionID", 5);
    ASSERT_TRUE(entersRoom());
    window->EnterFamily();
    server.hangUp();
    ASSERT_TRUE(losesRoom());
    EXPECT_TRUE(isUsable());
    EXPECT_TRUE(ChatManager::Instance().WorldMsgDatas.empty());
}

TEST_F(ChatWindow, ALineBegunForTheUnionWaitsForItInTheClosedWindow)
{
    const auto reopen = [&] {
        window->HidePanelSelf();
        UIManagerBase::Instances->OpenPanel(PanelName::Chat_Window);
    };
    preferences().setInt("unionID", 5);
    ASSERT_TRUE(entersRoom());
    window->EnterFamily();
    window->InputBox->set("ahoy");
    for (const bool drops : {false, true}) {
        if (drops)
            server.hangUp();
        ASSERT_TRUE(!drops || losesRoom());
        reopen();
        EXPECT_TRUE(comes([&] { return window->channels->chosen() == int(WCP::ChatType::Family); })) << drops;
    }
    window->InputBox->set(""); // the talk begins in the world, as ever
    reopen();
    EXPECT_TRUE(isUsable());
    EXPECT_EQ(ChatManager::Instance().WorldMsgDatas.size(), 1u);
}

TEST_F(ChatWindow, ItFollowsTheServerToAnotherModule)
{
    server.module = 0x3200;
    EXPECT_TRUE(isUsable());
    EXPECT_EQ(RAZid::RequestStless::sModId, 0x3200u);
}

TEST_F(ChatWindow, OlderLinesComeAsThePlayerScrollsUp)
{
    ASSERT_TRUE(entersRoom());
    for (int line = 0; line < 25; ++line)
        server.sendToWorld(lineOf("ahoy", std::to_string(line)));
    ASSERT_TRUE(isUsable());
    EXPECT_LT(window->lines->count(), 26);
    EXPECT_TRUE(comes([&] {
        window->lines->get<ScrollView>()->scrollBy({0, -200});
        return window->lines->count() == 26;
    }));
    EXPECT_EQ(cell(0).theirs.speaker->text(), "0");
}

TEST_F(ChatWindow, TheNewestLineStaysInViewAboveTheFaces)
{
    ASSERT_TRUE(entersRoom());
    for (int line = 0; line < 10; ++line)
        server.sendToWorld(lineOf("ahoy"));
    ASSERT_TRUE(comes([&] { return window->lines->count() == 10; }));
    window->ShowEmoji();
    Loop::frame(0.05f);
    EXPECT_NEAR(window->lines->get<ScrollView>()->position().y, 0, 0.01f);
}
