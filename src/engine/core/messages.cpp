#include "engine/core/messages.h"
#include "engine/core/loop.h"
#include "engine/core/scene.h"
#include <mutex>

namespace {
struct Message {
    std::string object, operation, text;
};
}

static std::mutex queueGuard;
static std::vector<Message> sent;

void Messages::send(std::string object, std::string operation, std::string text)
{
    const std::lock_guard lock(queueGuard);
    sent.push_back({std::move(object), std::move(operation), std::move(text)});
}

static void deliver()
{
    std::vector<Message> all;
    {
        const std::lock_guard lock(queueGuard);
        all.swap(sent);
    }
    for (const Message &message : all)
        if (Object *object = Scene::find(message.object))
            object->send(message.operation, message.text);
}
static const Loop::Turn turn(Loop::Input, deliver);
