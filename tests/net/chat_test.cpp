/*
 * Tests the chat from the bytes of a frame up to whole conversations. The first part checks
 * requests, stored talks, settings and word filtering without a server. The Connection tests then
 * run the client against a small chat server in the same process: the client connects to the
 * gateway, is redirected to another port, logs in there and enters the room. Client and server
 * move forward only when a test steps them, so the tests decide how far a connection gets, when it
 * drops and which answers arrive late.
 */
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/core/outside.h"
#include "engine/device/device.h"
#include "engine/store/preferences.h"
#include "net/chat/chat_manager.h"
#include "net/chat/chat_settings.h"
#include "net/chat/filter_sensitive_words.h"
#include "net/chat/friend_info.h"
#include "net/chat/network_manager.h"
#include "net/chat/older_accounts.h"
#include "net/chat/requests.h"
#include "net/chat/socket_manager.h"
#include "net/spare/fm_message.h"
#include "stand_in/chat/chat_server.h"
#include <gtest/gtest.h>
#include <thread>

using namespace std::string_literals;
using namespace NetProtocols;
using namespace RAZid;
using namespace WYGame;

// Serialises the request into a body and puts the length in front, which gives the bytes a raw
// socket can send.
static Bytes frameOf(const IData &request)
{
    DataStream body(true);
    request.Serialize(body);
    return framed(body.ToByteArray());
}

TEST(Wire, ARequestIsExactToTheByte)
{
    // The length 0x1D is 29 and leaves out its own four bytes: 9 bytes, 16 zeros and 4 more follow
    // it. A request without fields therefore takes 33 bytes in all, which is where the next check
    // starts reading.
    EXPECT_EQ(frameOf(FmRequest(C_HEART_BEAT)),
              "\0\0\0\x1D\3\0\0\x31\0\0\0\4\x57"s + Bytes(16, 0) + "\x10\5\0\x14"s);
    // The letters give the width of the fields: b is one byte, h two, f four. A text under s has a
    // length of one byte, under w of two, and the length counts bytes, so "é" has 2.
    EXPECT_EQ(frameOf(FmRequest(1, "bhfsw", {-1, 0x1234, 1.f, "é", "ab"})).substr(33),
              "\xFF\x12\x34\x3F\x80\0\0\2\xC3\xA9\0\2ab"s);
}

TEST(Wire, FramesAreFoundWhereverTheyWereCut)
{
    DataHolder holder;
    std::vector<Bytes> bodies;
    // Feeding single bytes tries every possible cut. A body comes out once its last byte is in,
    // and the start of the next frame must not be lost.
    for (const char byte : framed("one") + framed("two")) {
        holder.PushData({&byte, 1});
        if (const auto body = holder.popFrame())
            bodies.push_back(*body);
    }
    EXPECT_EQ(bodies, (std::vector<Bytes>{"one", "two"}));
    // Zero, a huge length and a negative one are refused as soon as the four bytes are known,
    // without waiting for a body.
    for (const Bytes &length : {"\0\0\0\0"s, "\x7F\xFF\xFF\xFF"s, "\x80\0\0\0"s}) {
        holder.Reset();
        holder.PushData(length);
        EXPECT_TRUE(holder.isBroken());
    }
}

TEST(Chat, SeparatorsInTextsShiftNoHistory)
{
    const auto read =
        ChatMsgData::parse(ChatMsgData{7, "a|b", "", 3, 0, 0, 0, {{7, 0, "", "x|y", 1}}}.MakeChatDataStr());
    ASSERT_TRUE(read && read->msgs.size() == 1);
    EXPECT_EQ(read->level, 3);
    EXPECT_EQ(read->msgs[0].content, "x｜y");
}

TEST(Chat, APrivateFloodKeepsItsNewestLines)
{
    SocialNet::setUserID(1);
    ChatMsg line;
    line.srcUserId = 7;
    line.dstUserId = 1;
    for (char letter = 'a'; letter <= 'j'; ++letter) {
        // Each line takes a fifth of the limit, so of the ten lines from a to j five fit and the
        // earlier ones have to go.
        line.msg = std::string(Outside::talk / 5, letter);
        ChatManager::Instance().AddChat(line);
    }
    const auto talk = ChatManager::LoadFromFile(7).value();
    ASSERT_EQ(talk.msgs.size(), 5u);
    EXPECT_EQ(talk.msgs.back().content, line.msg);
}

TEST(Chat, BeyondTwoHundredPartnersOnlyStrangersAreNotHeard)
{
    SocialNet::setUserID(1);
    ChatManager &store = ChatManager::Instance();
    const auto say = [&](uint64_t from, uint64_t to) {
        ChatMsg line;
        line.srcUserId = from;
        line.dstUserId = to;
        store.AddChat(line);
    };
    // These are 201 strangers, one more than are kept, so number 300 finds no room.
    for (uint64_t stranger = 100; stranger <= 300; ++stranger)
        say(stranger, 1);
    EXPECT_EQ(store.ChatMsgDatas.size(), 200u);
    EXPECT_FALSE(store.GetMsgData(300));
    say(1, 300); // who was written to is no stranger
    say(300, 1);
    ASSERT_TRUE(store.GetMsgData(300));
    EXPECT_EQ(store.GetMsgData(300)->msgs.size(), 2u);
}

TEST(Chat, AUnionsNameStandsOnlyBeforeItsMembers)
{
    preferences().setString("unionname", "Lamplighters");
    preferences().setInt("unionID", 7);
    EXPECT_EQ(ChatSettings::unionName(), "Lamplighters");
    // The name is still stored; the id 0 alone hides it.
    preferences().setInt("unionID", 0);
    EXPECT_EQ(ChatSettings::unionName(), "");
}

TEST(Chat, TheGatewayFollowsTheBuildAndTheDevice)
{
    using enum ChatSettings::ChooseServer;
    ChatSettings::ESB_SERVER_ADDR = "home";
    ChatSettings::ESB_SERVER_ADDR_ABROAD = "abroad";
    // The store's build goes abroad when online but stays home on the test server, even on an
    // iPhone. Outside that build an iPhone goes abroad under debug and stays home online.
    const struct {
        ChatSettings::ChooseServer server;
        bool isGoogle, isIPhone;
        const char *gateway;
    } cases[] = {{Tarnwick_Online, true, false, "abroad"},
                 {Tarnwick_Test, true, true, "home"},
                 {Tarnwick_Debug, false, true, "abroad"},
                 {Tarnwick_Debug, false, false, "home"},
                 {Tarnwick_Online, false, true, "home"}};
    for (const auto &each : cases) {
        ChatSettings::Server = each.server;
        ChatSettings::isGoogle = each.isGoogle;
        Device::platform = each.isIPhone ? Device::IPhone : Device::Android;
        GameCenter::setiOSAboard(true);
        // Chooses from the values set above, so it has to come after them.
        ChatSettings::FitSocketServer();
        EXPECT_EQ(ChatSettings::gateway(), each.gateway) << &each - cases;
    }
}

TEST(Chat, TheOlderAccountKeepsItsIdAndAsksTheDeviceForPacks)
{
    // Plays the Java side: it claims to have any class, writes down the methods called and answers
    // each with "1.2".
    struct Phone : JavaSide {
        std::vector<std::string> calls;
        bool hasClass(const std::string &) const override { return true; }
        JavaValue call(const std::string &, const std::string &method, JavaArguments) override
        {
            return calls.push_back(method), "1.2"s;
        }
    } phone;
    JavaClass::connect(&phone);
    GameCenter::bridge = JavaClass("activity");
    EXPECT_FALSE(GameCenter::IsQorIdTokenValide());
    GameCenter::initCallback("77");
    EXPECT_TRUE(GameCenter::IsQorIdTokenValide());
    EXPECT_EQ(GameCenter::GetBundleVersion(), "1.2");

    GoogleSymble::isGoogle = true; // the store's build asks nothing
    // A text that is no number leaves the earlier id 77 in place.
    GameCenter::initCallback("no number");
    EXPECT_EQ(GameCenter::GetUid(), 77u);
    EXPECT_EQ(GameCenter::GetBundleVersion(), "");
    // Both calls date from before the switch to the store's build.
    EXPECT_EQ(phone.calls, (std::vector<std::string>{"getPacksListT", "getGamePackageVersion"}));
    // The phone is a local object, so the bridge must let go of it before it is destroyed.
    JavaClass::connect(nullptr);
}

TEST(Wire, OnlyAnIPhoneOutsideTheStoreBuildTakesAnIpv6Address)
{
    for (const auto &[platform, isGoogle, takesIt] : {std::tuple(Device::IPhone, false, true),
                                                      {Device::IPhone, true, false},
                                                      {Device::Android, false, false}}) {
        Device::platform = platform;
        GoogleSymble::isGoogle = isGoogle;
        const Log::Capture log;
        NetSocket socket("::1", 1);
        // The socket gets on only through advance(). Whether the connection succeeds does not
        // matter here; the log tells which address was taken.
        for (socket.Connect(); socket.Connecting(); socket.advance())
            std::this_thread::yield();
        EXPECT_EQ(log.text.find("Get ipv6 ipAddress: ::1") != log.text.npos, takesIt) << log.text;
    }
}

TEST(Wire, AddressesAreToldFromNames)
{
    EXPECT_EQ(Ipv6Util::GetIPAddress("::1").family, Ipv6Util::IPv6);
    EXPECT_EQ(Ipv6Util::GetIPAddress("127.0.0.1").ip, "127.0.0.1");
    EXPECT_TRUE(Ipv6Util::IsIPAddress("at 10.0.0.1:80"));
    // Too few parts, four digits in a part, a letter right before the address, and an empty part.
    // An address in the middle of other text is found, as above.
    for (const char *text : {"1.2.3", "1.2.3.4567", "a1.2.3.4", "1..2.3.4"})
        EXPECT_FALSE(Ipv6Util::IsIPAddress(text)) << text;
}

TEST(Chat, TheFirstListedWordIsMasked)
{
    FilterSensitiveWords::load("ab\r\nabc\n笨蛋\n");
    // "ab" is listed before "abc" and wins, which leaves the c. Stars count characters and not
    // bytes: the Chinese word has two.
    EXPECT_EQ(FilterSensitiveWords::CheckSensitiveWords("abc 笨蛋 a"), "**c ** a");
    EXPECT_FALSE(FilterSensitiveWords::isSensitiveWords("a b"));
    EXPECT_TRUE(FilterSensitiveWords::isSensitiveWords("a ab"));
    // A text that is not valid UTF-8 comes back as it was.
    EXPECT_EQ(FilterSensitiveWords::CheckSensitiveWords("a\xFF"), "a\xFF");
}

TEST(Chat, AFriendWithoutFieldsHasTheDefaults)
{
    FriendInfo stranger;
    // A field that is present but empty counts as missing, as the birthday shows.
    stranger.Load({{"level", "7"}, {"birthday", ""}});
    EXPECT_EQ(stranger.Uid(), 0u);
    EXPECT_EQ(stranger.birthday, "1900-1-1");
    EXPECT_EQ(stranger.CompareTo(FriendInfo::GetNPCInfo()), -1);
}

TEST(Chat, AMessageInTextFormNeedsFourFields)
{
    EXPECT_FALSE(FmMessage::Parse("1#2#3"));
    // The fifth field may be left out and is then written as 0.
    EXPECT_EQ(FmMessage::Parse("1#2#3#hi").value().ToString(), "1#2#3#hi#0");
}

// Gives each test a fresh server, while the client is the one shared instance. The server is
// optional so that a test can destroy it in the middle of a connection and open another.
struct Connection : testing::Test {
    std::optional<stand_in::ChatServer> server;
    SocketManager &client = SocketManager::Instance();

    Connection() { openServer(); }
    // The new address must be in the settings before the client connects.
    void openServer() { ChatSettings::ESB_SERVER_ADDR = server.emplace().address(); }

    // Frames outrun the system's sockets, so what is late is waited for in real time.
    template<class Condition> bool comes(Condition holds)
    {
        // The first 201 frames run without a pause; the other 299 sleep 30 ms each, so a condition
        // that never holds costs about nine seconds. The condition is asked once more at the end
        // and must bear being called again.
        for (int frame = 0; frame < 500 && !holds(); ++frame) {
            if (frame > 200)
                std::this_thread::sleep_for(std::chrono::milliseconds(30));
            // A test may have taken the server away while it waits for the client to notice.
            if (server)
                server->step();
            Loop::frame(1.f / 60);
        }
        return holds();
    }

    // Through at most so many steps of the way into the room; false when one of them fails.
    bool goOnline(int steps = 4)
    {
        // The gateway sends the client on to a second port, so being connected is not enough: the
        // port must differ from the gateway's.
        const auto isRedirected = [&] {
            return NetworkManager::Connector->IsConnected() &&
                   "127.0.0.1:" + std::to_string(NetworkManager::Connector->Socket()->Port()) !=
                       server->address();
        };
        // One step starts the attempt, two reach the second port and send the login without
        // waiting for its answer, three wait until the client is online, four until it is in the
        // room.
        client.Connect();
        if (steps < 2)
            return true;
        if (!comes(isRedirected))
            return false;
        NetworkManager::send(LoginRequest(1, "token1", 100)); // no SDK names a player here
        FmRequest::Send(C_CONNECT_SERVER, "i", {0});
        if (steps < 3)
            return true;
        if (!comes([&] { return client.IsOnline(); }))
            return false;
        FmRequest::Send(C_UI_ENTER_SERVER);
        return steps < 4 || comes([&] { return client.EnterChatServer; });
    }
};

TEST_F(Connection, AnAttemptThatHangsEnds)
{
    client.Connect();
    // Twelve seconds of game time have to exceed the client's own limit for an attempt.
    for (int second = 0; second < 12; ++second) // the server never steps
        Loop::frame(1);
    EXPECT_EQ(client.ConnectResult(), SocketManager::CON_FREE);
}

TEST_F(Connection, AGatewayThatSendsRoundInCirclesIsLeft)
{
    client.Connect();
    // Each call uses up one of the allowed redirects. The call after the last is refused and also
    // ends the attempt.
    for (int i = 0; i < Outside::redirects; ++i)
        EXPECT_TRUE(client.mayRedirect());
    EXPECT_FALSE(client.mayRedirect());
    EXPECT_EQ(client.ConnectResult(), SocketManager::CON_FREE);
}

TEST_F(Connection, TwoClientsReadEachOtherAndNoneSpeaksForTheSystem)
{
    ASSERT_TRUE(goOnline());
    // The second client is a bare socket on the port the first was redirected to. It has no
    // manager, so the test advances it by hand.
    NetSocket other("127.0.0.1", NetworkManager::Connector->Socket()->Port());
    other.Connect();
    ASSERT_TRUE(comes([&] { return other.advance(), other.Connected(); }));
    ChatMsg line;
    // The sender claims to be the system, but the line has to arrive as an ordinary one.
    line.type = ChatMsg::Notice;
    line.msg = "ahoy";
    // Three frames go out in one piece, so the server has to take them apart and handle them in
    // order.
    other.Send(frameOf(LoginRequest(2, "token2", 100)) + frameOf(FmRequest(C_UI_ENTER_SERVER)) +
               frameOf(FmChatRequest(line, C_UI_CHAT)));
    const auto &world = ChatManager::Instance().WorldMsgDatas;
    ASSERT_TRUE(comes([&] { return !world.empty(); }));
    EXPECT_EQ(world[0].msg, "ahoy");
    EXPECT_EQ(world[0].type, ChatMsg::Ordinary);

    line.msg = "welcome";
    NetworkManager::send(FmChatRequest(line, C_UI_CHAT));
    Bytes heard;
    // What was received is collected, as the line may come in several pieces.
    EXPECT_TRUE(comes([&] { return (heard += other.Receive(4096)).find("welcome") != Bytes::npos; }));

    // More lines than the world's list holds, which must stop at 100.
    for (int i = 0; i < 150; ++i)
        server->sayToWorld(line);
    EXPECT_TRUE(comes([&] { return world[0].msg == "welcome"; }));
    EXPECT_EQ(world.size(), 100u);
}

TEST_F(Connection, ADropAtAnyStepLeavesTheWayOpenForTheNextAttempt)
{
    // The server vanishes after each of the four steps in turn. The client must find its own way
    // back to a free state, without the room, or the next round could not connect.
    for (int steps = 1; steps <= 4; ++steps) {
        ASSERT_TRUE(goOnline(steps));
        server.reset();
        for (int second = 0; second < 12; ++second)
            Loop::frame(1);
        ASSERT_TRUE(comes([&] {
            return !client.IsOnline() && client.ConnectResult() == SocketManager::CON_FREE;
        })) << steps;
        EXPECT_FALSE(client.EnterChatServer);
        openServer();
    }
    EXPECT_TRUE(goOnline());
}

TEST_F(Connection, OnlyTheFourthUnansweredHeartbeatEndsIt)
{
    ASSERT_TRUE(goOnline());
    // Lets the start-up time pass before the heartbeats are counted.
    Loop::frame(SocketManager::startUpTime);
    const auto beatThrice = [&] {
        for (int beat = 0; beat < 3; ++beat)
            client.keepAlive(SocketManager::HEART_BEAT_TIME);
    };
    beatThrice();
    // Clearing the flag makes the next answer visible. Once it is set again, the three heartbeats
    // sent before have been answered too and the count starts afresh. Without that, the first beat
    // of the second round would be the fourth and end the connection.
    client.EnterChatServer = false;
    FmRequest::Send(C_UI_ENTER_SERVER); // its answer comes behind those to the heartbeats
    ASSERT_TRUE(comes([&] { return client.EnterChatServer; }));
    beatThrice();
    EXPECT_TRUE(client.IsOnline());
    client.keepAlive(SocketManager::HEART_BEAT_TIME);
    EXPECT_FALSE(client.IsOnline());
}

TEST_F(Connection, AUnionsLineComesBackToTheUnionAlone)
{
    ASSERT_TRUE(goOnline());
    ChatMsg line;
    line.msg = "ours";
    // Joins the union's talk first; the line then comes back to its own sender through the server.
    FmRequest::Send(C_UI_ALLY_CHAT_OPEN, "ii", {0, 5});
    NetworkManager::send(FmChatRequest(line, C_UI_ALLY_CHAT));
    const ChatManager &store = ChatManager::Instance();
    ASSERT_TRUE(comes([&] { return !store.FamilyMsgDatas.empty(); }));
    EXPECT_EQ(store.FamilyMsgDatas[0].msg, "ours");
    EXPECT_TRUE(store.WorldMsgDatas.empty());
}
