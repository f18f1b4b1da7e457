/*
 * Shows the chat's lines as bubbles and sends what the player types. Arriving messages only raise
 * hasNews; frame() then redraws through refresh(), which lists the newest lines and scrolls to
 * them. Two channels are kept apart: chatType is where lines are sent and falls to Nono on a
 * disconnect, while listed is what is shown and survives it. Whenever chatType is Nono and the
 * login is through, frame() enters the world chat again, and then the union's if a line had been
 * begun there.
 */
#include "ui/chat/w_chat_panel.h"
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/save/profile.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/text/delimited.h"
#include "engine/text/utf8.h"
#include "engine/ui/event_system.h"
#include "engine/ui/input_field.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_view.h"
#include "framework/core/m_debug.h"
#include "framework/rich_text/new_emoji_text.h"
#include "inventory/pay.h"
#include "net/chat/chat_manager.h"
#include "net/chat/chat_settings.h"
#include "net/chat/filter_sensitive_words.h"
#include "net/chat/network_manager.h"
#include "net/chat/requests.h"
#include "net/chat/socket_manager.h"
#include "ui/kit/kit.h"
#include "ui/pvp/player_views.h"
#include "ui/union/chat_info_args.h"

namespace WCP {
using namespace NetProtocols;
using WYGame::FmRequest;

COMPONENT(ChatElement)
WINDOW(WChatPanel, Chat_Window)

constexpr size_t linesAtOnce = 10; // more bubbles than the view holds

// What others send is shown on one paragraph, and no longer than our own input allows.
static std::string clipped(std::string_view words, size_t most)
{
    // A character takes at most four bytes in UTF-8, so the first cut bounds the work and still
    // leaves enough of them. For 20 it keeps 80 bytes; if that splits a character, at least 77
    // whole bytes precede it, which hold 20 or more, so the second cut drops the broken one.
    return plain(toUtf8(toCodePoints(words.substr(0, 4 * most)).substr(0, most)), "");
}

void ChatElement::ScrollCellContent(const ChatMsg &record)
{
    const bool isNotice = record.type == ChatMsg::Notice, isOwn = record.srcUserId == ChatSettings::userId();
    // Cells are filled again with other lines, so all three parts are switched each time, not just
    // the one needed.
    object().find("theirs")->setActive(!isNotice && !isOwn);
    object().find("mine")->setActive(!isNotice && isOwn);
    notice->object().setActive(isNotice);
    if (isNotice)
        return notice->set(text("chat_notice") + clipped(record.msg, 200));

    speakerId = record.srcUserId;
    const Side &side = isOwn ? mine : theirs;
    // allyLevel carries the sender's VIP level here, as send() fills it in. It comes from outside,
    // so it is capped at the length of our own list.
    side.photo->show(record.srcIcon, std::min(record.allyLevel, int(VipTowerSys::VipList().size())));
    side.crew->set(clipped(record.allyName, 20));
    side.crew->setVisible(!record.allyName.empty());
    side.speaker->set(clipped(record.srcName, 20));
    side.words->Parse(clipped(record.msg, 120));
}

void ChatElement::ShowInfo()
{
    // The card window takes no argument; the id is left for it here before it opens.
    ChatInfoArgs::InfoUid = toText(speakerId);
    WChatPanel::Instance()->ShowPanel(PanelName::ChatInfo_Window);
}

static bool isConnected()
{
    return SocketManager::Instance().ConnectResult() == SocketManager::CON_SUCCESS_LOGIN;
}

void WChatPanel::_Awake()
{
    constexpr int Faces = 18;
    // Cells count from 0 and face ids from 1, here as in InoutEmoji().
    faces->fill<Object>(Faces, [](Object &cell, int face) {
        const EmojiText::TagData tag{EmojiText::TagType::icon, face + 1, ""};
        cell.find("Icon")->get<Image>()->setSprite(tag.GetIconPath());
    });
    PlayerDataManager::Instance().SavePlayerData(); // for the card that the others see
}

void WChatPanel::_OnEnable()
{
    whileShown(ChatManager::Instance().GetWorldMsgEvent, [this] { ShowWorldMsg(); });
    // The or keeps the wish to return through a second drop, when chatType is already Nono and
    // would say no.
    whileShown(SocketManager::OnDisconnect,
               [this] { returnsToUnion |= std::exchange(chatType, ChatType::Nono) == ChatType::Family; });
    whileShown(InputBox->entered, [this] { SendMsg(); });
    const auto judge = [this](const std::string &words) { setReady(*Send, !words.empty()); };
    whileShown(InputBox->changed, judge);
    // The input may still hold text from the last time, and no change is reported for that.
    judge(InputBox->text());
    whileShown(labaInput->entered, [this] { LabaSendMsg(); });
    ChatManager::noticesWanted();
    // A line that was begun for the union still waits for it.
    returnsToUnion = (returnsToUnion || chatType == ChatType::Family) && !InputBox->text().empty();
    // Must come after the line above, which still needs the old channel. Nono is what makes
    // frame() enter a room once the login is through.
    chatType = ChatType::Nono;
    listed = ChatType::World;
    coolDown = 0;
    HideEmoji();
    CloseLaba();
    SocketManager::Instance().SocketCollect();
    SocketManager::Instance().TrySendOnRegist();
    refresh();
}

// The connection stays: who only looks elsewhere comes back to the talk.
void WChatPanel::_OnDisable()
{
    lines->trim(linesAtOnce); // the window outlasts even scenes
    ChatManager::windowClosed();
}

// Unlike merely closing the window, this tells the server and clears the flag without which
// frame() keeps the input locked.
void WChatPanel::ExitChat()
{
    FmRequest::Send(C_EXIT_SERVER);
    SocketManager::Instance().EnterChatServer = false;
    HidePanelSelf();
}

void WChatPanel::frame()
{
    SocketManager &connection = SocketManager::Instance();
    connection.keepAlive(Time::delta);
    if (chatType == ChatType::Nono && isConnected()) {
        EnterServer();
        if (std::exchange(returnsToUnion, false)) // a line begun for the union must not go to the world
            EnterFamily();
    }
    const bool isInRoom = isConnected() && connection.EnterChatServer;
    tips->setActive(!isInRoom);
    InputBox->setInteractable(isInRoom);

    coolDown -= Time::delta;
    // Counts down in whole seconds that end at 1: with 2.4 left it shows 3, with 0.5 left it shows
    // 1.
    Cdshow->set(coolDown > 0 ? "(" + toText(int(coolDown + 1)) + " )" : "");

    if (hasNews && Time::sinceStart > drawnAt + 0.1) // a flood is drawn ten times a second
        refresh();
    else if (!hasNews)
        followScrolling();
}

void WChatPanel::ShowWorldMsg()
{
    MDebug::Log(chatType == ChatType::World ? "add ui msg world" : "add family ui update");
    // Only marked here; frame() draws, so many messages in a row cost one redraw.
    hasNews = true;
}

const std::vector<ChatMsg> &WChatPanel::listedLines() const
{
    // Static, because a reference to it is returned. The system channel and Nono have no lines to
    // list.
    static const std::vector<ChatMsg> none;
    const ChatManager &store = ChatManager::Instance();
    return listed == ChatType::World    ? store.WorldMsgDatas
           : listed == ChatType::Family ? store.FamilyMsgDatas
                                        : none;
}

void WChatPanel::showNewest(size_t count)
{
    const std::vector<ChatMsg> &all = listedLines();
    count = std::min(count, all.size());
    lines->fill<ChatElement>(
        count, [&](ChatElement &cell, size_t i) { cell.ScrollCellContent(all[all.size() - count + i]); });
}

// How much is seen of a line whose beginning lies above the view.
static float endOfCutLine(const CellList &lines, const RectTransform &view)
{
    const float top = view.rect().top();
    // Heights grow upwards, so the first line whose lower edge is under the view's top is the
    // uppermost one seen. With the top at 300 and a line from 320 down to 260, 40 of it is seen.
    // The last line is left out: if it alone overfills the view, its end should stay visible.
    for (int i = 0; i + 1 < lines.count(); ++i) {
        const Rect line = lines.cell<Object>(i).get<RectTransform>()->onCanvas();
        if (const float end = view.toLocal({line.x, line.y}).y; end < top)
            return view.toLocal({line.x, line.top()}).y > top ? top - end : 0;
    }
    return 0;
}

// The first line that is seen is whole: what is left of the one before makes room below the newest.
void WChatPanel::scrollToNewest()
{
    ScrollView &view = *lines->get<ScrollView>();
    Padding &margin = view.content->get<LayoutGroup>()->padding;
    const auto showEnd = [&](float room) {
        margin.bottom = margin.top + room;
        Object::rearranged();
        LayoutGroup::layOutAll(); // new lines have no height yet
        view.setPosition({0, 0});
    };
    // The room from the last time is removed before measuring, or it would shift the lines that
    // are measured. A cut of 40 then adds 40 below the newest line, which pushes the rest of the
    // cut one out at the top.
    showEnd(0);
    if (const float cut = endOfCutLine(*lines, view.rect()); cut > 0)
        showEnd(cut);
}

// Older lines get their cells only when the player scrolls up to them.
void WChatPanel::followScrolling()
{
    ScrollView &view = *lines->get<ScrollView>();
    // Position 0 is the newest end, as scrollToNewest() sets it, and 1 the oldest, where more
    // cells are wanted.
    if (size_t(lines->count()) >= listedLines().size() || view.position().y < 1)
        return;
    const float height = view.content->rect().h;
    showNewest(size_t(lines->count()) + linesAtOnce);
    LayoutGroup::layOutAll();
    // The new cells are added before the old ones, so the view moves by what the content grew.
    // From 600 to 1150 that is 550, and the player keeps looking at the same lines.
    view.scrollBy({0, view.content->rect().h - height});
}

void WChatPanel::refresh()
{
    channels->choose(int(listed));
    // The cells must be filled before scrollToNewest() measures them.
    showNewest(linesAtOnce);
    worldmsgcountTex->set(MPlayerPrefs::GetInt("WorldMsgCount"));
    scrollToNewest();
    hasNews = false;
    drawnAt = Time::sinceStart;
}

void WChatPanel::ChooseChannel(int tab)
{
    const ChatType wanted = ChatType(tab);
    // Tabs follow the order of ChatType: 0 is the world, 1 the union, and the rest goes to the
    // system channel.
    wanted == ChatType::World ? EnterServer() : wanted == ChatType::Family ? EnterFamily() : EnterSystem();
    refresh(); // takes back a choice that was refused
    typeOn();
}

bool WChatPanel::enter(ChatType channel)
{
    if (!isConnected() || chatType == channel)
        return false;
    // Sets both where lines go and what is listed, and asks for a redraw.
    list(chatType = channel);
    return true;
}

void WChatPanel::EnterServer()
{
    if (enter(ChatType::World))
        FmRequest::Send(C_UI_ENTER_SERVER, "wii",
                        {ChatSettings::languageName(), ChatSettings::serverId(), ChatSettings::channelId()});
}

void WChatPanel::EnterFamily()
{
    // Asked only when connected; without a connection enter() refuses quietly. The check comes
    // before enter(), so that a player without a union stays in the present channel.
    if (isConnected() && ChatSettings::unionId() < 1)
        return toast("kqe_361");
    if (!enter(ChatType::Family))
        return;
    ChatManager::Instance().restartFamilyChat();
    FmRequest::Send(C_UI_ALLY_CHAT_OPEN, "ii", {ChatSettings::serverId(), ChatSettings::unionId()});
}

void WChatPanel::EnterSystem()
{
    enter(ChatType::System);
}

// Builds a line from the player's data and sends it under the given code, which decides the
// channel. The line is returned for the caller's log and isn't added to the list here.
ChatMsg WChatPanel::send(const std::string &words, uint32_t code) const
{
    const PlayerData &player = PlayerDataManager::Instance().Player;
    ChatMsg line;
    line.type = isHorn;
    line.srcUserId = ChatSettings::userId().value_or(0);
    line.srcName = player.PlayerName;
    line.srcIcon = player.icon;
    line.srcLevel = player.Level;
    line.allyName = ChatSettings::unionName();
    line.allyLevel = VipTowerSys::VipLevel();
    line.msg = words;
    line.date = TimeDataManager::NowTime().text();
    WYGame::NetworkManager::send(WYGame::FmChatRequest(line, code));
    return line;
}

// Without a click, whatever was pressed.
void WChatPanel::typeOn()
{
    InputField &field = labaUI->isActive() ? *labaInput : *InputBox;
    EventSystem::select(&field.object());
    field.startTyping();
}

void WChatPanel::SendMsg()
{
    // First, so that the player can go on typing even when the line is refused below. A refusal
    // leaves the text in the input.
    typeOn();
    if (!isConnected())
        return;
    if (coolDown > 0)
        return toast("kqe_359");
    MDebug::Log("InputBox.text:" + InputBox->text());
    const std::string words = FilterSensitiveWords::CheckSensitiveWords(InputBox->text());
    if (words.empty())
        return toast("kqe_360");
    if (chatType == ChatType::World || chatType == ChatType::Family)
        send(words, chatType == ChatType::World ? C_UI_CHAT : C_UI_ALLY_CHAT);
    InputBox->set("");
    HideEmoji();
    coolDown = cd;
}

void WChatPanel::ShowEmoji()
{
    EmojiUI->setActive(!EmojiUI->isActive());
    scrollToNewest(); // the talk makes room
    typeOn();
}

void WChatPanel::InoutEmoji(int cell)
{
    const std::string before = InputBox->text(), wanted = before + "<t=1," + toText(cell + 1) + ">";
    InputBox->set(wanted);
    // The input may shorten what it is given. If the tag didn't fit whole, the text goes back to
    // what it was.
    if (InputBox->text() != wanted) // half a tag is no face
        InputBox->set(before);
    typeOn();
}

// The horn's input takes the place of the ordinary one.
void WChatPanel::showHorn(bool on)
{
    HideEmoji();
    // Switched before typeOn(), which picks the input by whether labaUI is active.
    labaUI->setActive(on);
    talkUI->setActive(!on);
    scrollToNewest();
    typeOn();
}

void WChatPanel::LabaSendMsg()
{
    const std::string words = FilterSensitiveWords::CheckSensitiveWords(labaInput->text());
    if (!words.empty()) {
        // A horn line goes out under the world's code, whichever channel the player is in, and
        // doesn't touch the cooldown.
        const ChatMsg line = send(words, C_UI_CHAT);
        MDebug::Log(words, line.ToString());
    }
    CloseLaba();
    labaInput->set("");
    ChatManager::hornBlown(PlayerDataManager::Instance().Player.PlayerName, words);
}

void WChatPanel::BuyWdmsg()
{
    // The count goes up only after pay() has agreed to the 100 diamonds.
    if (!pay({{Currencies::Diamond, 100}}, {}, [] { toast("kqe_358"); }))
        return;
    MPlayerPrefs::SetInt("WorldMsgCount", MPlayerPrefs::GetInt("WorldMsgCount") + 1);
    refresh();
}

void WChatPanel::addLocalLine(const std::string &words)
{
    ChatMsg line;
    line.msg = words;
    ChatManager::Instance().AddWorldChat(line, true, false);
}

void WChatPanel::SendInput()
{
    if (isConnected())
        addLocalLine(FilterSensitiveWords::CheckSensitiveWords(InputBox->text()));
}

void WChatPanel::Test()
{
    emojiTx->set("[face吐血] 哈哈[face吐血]");
}

void WChatPanel::LogMsg()
{
    Log::info("Input");
}
} // namespace WCP
