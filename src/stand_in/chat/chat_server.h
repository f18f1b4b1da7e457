#pragma once
#include "net/chat/chat_msg.h"
#include "net/socket/net_socket.h"

#include <deque>
#include <list>

namespace stand_in {

// A gateway and a game server on two loopback ports that the system chooses. Its owner calls step().
class ChatServer {
public:
    explicit ChatServer(std::string file = ""); // keeps what was said in the unions there
    ChatServer(const ChatServer &) = delete;

    std::string address() const; // of the gateway
    void step();
    void sayToWorld(const ChatMsg &line) { sendToWorld(worldFrame(line)); }
    bool hasListeners() const;

    // For those who try the client.
    uint32_t module = RAZid::RequestStless::firstModId; // which it assigns
    int hangsUpIn = 0;                                  // at so many requests from now; 0: never
    static RAZid::Bytes worldFrame(const ChatMsg &line);
    void sendToWorld(std::string_view bytes);
    void hangUp() { guests.clear(); }

private:
    struct Door {
        Door();
        ~Door();
        int accept() const; // below 0: nobody knocks
        int handle, port = 0;
    };
    struct Guest {
        explicit Guest(int accepted) : socket(accepted) {}
        RAZid::NetSocket socket;
        RAZid::DataHolder received;
        uint64_t id = 0; // 0 before the login
        int unionId = 0;
        bool isInWorld = false;
    };

    struct History {
        std::string unionName;
        std::deque<RAZid::Bytes> lines; // as they are sent: so they take a third
    };

    void serve(Guest &guest);
    void hear(Guest &guest, RAZid::DataStream request);
    void hearLogic(Guest &guest, RAZid::DataStream &request);
    void sayToUnion(int unionId, const ChatMsg &line);
    void readHistories();
    void saveHistories() const;

    const std::string file;
    Door gateway, game;
    std::list<Guest> guests;
    std::map<int, History> unions;
};

} // namespace stand_in
