#pragma once
#include "engine/core/component.h"
#include "engine/store/places.h"
#include "stand_in/chat/chat_server.h"

namespace stand_in {

// Runs a chat server inside the game, and lets the islanders say a line there now and then.
class SmallTalk final : public Component {
public:
    static std::string gateway(); // starts it when first asked
    static inline std::string (*unionOf)(const std::string &uid) =
        nullptr; // its name, where somebody knows it

    void created() override { start(talk()); }
    void frame() override { server.step(); }

private:
    Routine talk();

    ChatServer server{Places::dataFolder() + "/union_talk"};
};

} // namespace stand_in
