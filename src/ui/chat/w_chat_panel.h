#pragma once
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

class PlayerHead;
struct ChatMsg;
namespace EmojiText {
class NewEmojiText;
}

namespace WCP {
enum class ChatType { World, Family, System, Nono };

// A line of the chat: a bubble at the left or, for the player's own, at the right; or a notice.
class ChatElement final : public Component {
public:
    struct Side {
        Ref<PlayerHead> photo;
        Ref<Text> crew, speaker; // the union's name and the player's
        Ref<EmojiText::NewEmojiText> words;
        FIELDS(photo, crew, speaker, words)
    };
    Side theirs, mine;
    Ref<Text> notice;
    FIELDS(theirs, mine, notice)

    void ScrollCellContent(const ChatMsg &record);
    void ShowInfo(); // the speaker's card
    OPERATIONS(ShowInfo)

private:
    uint64_t speakerId = 0;
};

// Where the player reads and writes the lines of the world and of the union. Opened by the main menu and the
// union.
class WChatPanel final : public BasePanel<WChatPanel> {
public:
    float cd = 3; // seconds between two lines
    int isHorn = 0;
    Ref<Tabs> channels;
    Ref<CellList> lines, faces;
    Ref<Object> tips, EmojiUI, labaUI, talkUI, Send;
    Ref<InputField> InputBox, labaInput;
    Ref<Text> Cdshow, worldmsgcountTex, emojiTx;
    FIELDS(cd, isHorn, channels, lines, faces, tips, EmojiUI, labaUI, talkUI, InputBox, labaInput, Send,
           Cdshow, worldmsgcountTex, emojiTx)

    void _Awake() override;
    void _OnEnable() override;
    void _OnDisable() override;
    void frame() override;

    void ChooseChannel(int tab);
    void EnterServer();
    void EnterFamily();
    void EnterSystem();
    void SendMsg();
    void ShowEmoji();
    void HideEmoji() { EmojiUI->setActive(false); }
    void InoutEmoji(int cell);
    void ShowLaba() { showHorn(true); }
    void CloseLaba() { showHorn(false); }
    void LabaSendMsg();
    void BuyWdmsg(); // spare
    void ExitChat(); // leaves the room, too
    void ShowWorldMsg();
    void Rebuild(int type) { list(type == 0 ? ChatType::World : ChatType::Family); }
    void Clear() { Rebuild(0); }

    // For developers: nothing of this is sent.
    void Addmsg() { addLocalLine("TheQuickBrownFoxJumpsOverTheLazyDogAndRunsAllTheWayToTheShore"); } // spare
    void SendInput();                                                                                // spare
    void Test();
    void LogMsg(); // spare

    OPERATIONS(ChooseChannel, EnterServer, EnterFamily, EnterSystem, SendMsg, ShowEmoji, HideEmoji,
               InoutEmoji, ShowLaba, CloseLaba, LabaSendMsg, BuyWdmsg, ExitChat, Rebuild, Clear, Addmsg,
               SendInput, Test, LogMsg)

private:
    bool enter(ChatType channel); // false when there is no connection, or the player is there already
    ChatMsg send(const std::string &words, uint32_t code) const;
    void addLocalLine(const std::string &words);
    void typeOn();
    void showHorn(bool on);
    void list(ChatType channel) { listed = channel, hasNews = true; }
    const std::vector<ChatMsg> &listedLines() const;
    void showNewest(size_t count);
    void scrollToNewest();
    void followScrolling();
    void refresh();

    ChatType chatType = ChatType::Nono; // where the player's lines go
    ChatType listed = ChatType::World;  // whose lines are shown; it outlasts a drop
    float coolDown = 0;
    double drawnAt = 0;
    bool hasNews = false, returnsToUnion = false;
};
} // namespace WCP
