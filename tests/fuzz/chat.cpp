#include "net/chat/chat_manager.h"
#include "net/chat/network_manager.h"

// Frames, the messages in them, lines in their text form and history files.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t *data, size_t size)
{
    const std::string_view bytes(reinterpret_cast<const char *>(data), size);
    WYGame::NetworkManager::RegisterAll();
    RAZid::DataHolder holder;
    holder.PushData(RAZid::framed(bytes));
    holder.PushData(bytes);
    while (holder.PopMessage()) {
    }

    ChatMsg::Parse(bytes);
    if (const auto talk = ChatMsgData::parse(bytes);
        talk && ChatMsgData::parse(talk->MakeChatDataStr())->msgs.size() != talk->msgs.size())
        __builtin_trap();
    return 0;
}
