// The chat window at 1280 x 720, with a server that floods it, drips, or keeps silent.
#include "bench.h"

#include "engine/stage/stage.h"
#include "engine/steps/steps.h"
#include "net/chat/chat_manager.h"
#include "net/chat/chat_settings.h"
#include "net/chat/socket_manager.h"
#include "stand_in/chat/chat_server.h"

#include <malloc.h>

namespace {
// Blocks that malloc maps on their own are missing from uordblks, so hblkhd is added.
double heapMiB()
{
    return double(mallinfo2().uordblks + mallinfo2().hblkhd) / (1 << 20);
}

ChatMsg chatLine(int number)
{
    ChatMsg line;
    line.srcUserId = uint64_t(number + 1);
    line.srcName = "Sailor " + std::to_string(number);
    line.msg = std::to_string(number) + " <t=1," + std::to_string(number % 18 + 1) + ">";
    // One to five repeats: number 7 starts at 2 and adds the words three times.
    for (int words = number % 5; words >= 0; --words)
        line.msg += " and a bottle of tea";
    return line;
}

// The server's own work is not counted.
struct ChatWatch {
    stand_in::ChatServer server;
    Screen screen;
    Stage stage{screen};

    // The address is set before the steps that open the chat. The server lives in this process, so
    // it has to be stepped by hand between frames, at least 120 times and then until the chat has
    // been entered.
    ChatWatch()
    {
        keepToTwoCores();
        ChatSettings::ESB_SERVER_ADDR = server.address();
        Steps::play("menu");
        Steps::play("open Chat_Window");
        for (int i = 0; i < 120 || !SocketManager::Instance().EnterChatServer; ++i)
            server.step(), stage.frame();
    }

    // `goesOn` is called outside the timed work, so callers step or feed the server in it. It must
    // agree at least once, since the figures below need a frame.
    void measure(const std::string &name, const std::function<bool(int frame)> &goesOn)
    {
        std::vector<double> spent;
        // Reserved before the heap is first read, so that up to 20000 entries add nothing to the
        // growth reported.
        spent.reserve(20000);
        const double heap = heapMiB();
        double mostHeap = heap;
        while (goesOn(int(spent.size()))) {
            spent.push_back(cpuMilliseconds([&] { stage.frame(); }));
            mostHeap = std::max(mostHeap, heapMiB());
        }
        std::ranges::sort(spent);
        report(name + "_frame_cpu", median(spent), "ms");
        report(name + "_frame_99_of_100_cpu", spent[spent.size() * 99 / 100], "ms");
        report(name + "_worst_frame_cpu", spent.back(), "ms");
        report(name + "_heap_growth", mostHeap - heap, "MiB");
    }
};

void chatFlood()
{
    ChatWatch chat;
    constexpr int lines = 10000;
    for (int number = 0; number < lines; ++number)
        chat.server.sayToWorld(chatLine(number));
    const auto &world = ChatManager::Instance().WorldMsgDatas;
    chat.measure("chat_flood", [&](int frame) {
        // Two frames for each line are the limit; without it a lost last line would keep the loop
        // going for ever.
        if (frame > 2 * lines)
            throw StepFailed("the last line never came");
        chat.server.step();
        return world.empty() || world.back().srcUserId != lines;
    });
}

void chatDrip()
{
    ChatWatch chat;
    const RAZid::Bytes bytes = stand_in::ChatServer::worldFrame(chatLine(0));
    chat.measure("chat_drip", [&](int frame) {
        // One byte every 60 frames: frame 120 sends the byte at index 2. The message is whole only
        // with its last byte.
        if (frame % 60 == 0)
            chat.server.sendToWorld(bytes.substr(size_t(frame / 60), 1));
        return frame < 60 * int(bytes.size());
    });
}

// Through four heartbeats without an answer, and some attempts that hang.
void chatSilence()
{
    // Nothing steps the server after the constructor, hence the silence: 16800 frames.
    ChatWatch().measure("chat_silence", [](int frame) { return frame < 60 * 280; });
}
} // namespace

static const Workload chats[] = {{"chat_flood", [] { playAsVeteran(chatFlood); }},
                                 {"chat_drip", [] { playAsVeteran(chatDrip); }},
                                 {"chat_silence", [] { playAsVeteran(chatSilence); }}};
