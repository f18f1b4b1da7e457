#pragma once
#include "engine/core/component.h"
#include "engine/core/routine.h"
#include <functional>

// Finds out how far the network reaches: to a public name server, and from there to the publisher's service.
class KilnPing final : public Component {
public:
    enum Status { STATUS_UNKOWN = -1, STATUS_SUCCESS = 0, STATUS_TIMEOUT = 1, STATUS_ERROR = 2 };

    std::string nameServer, service; // their addresses
    FIELDS(nameServer, service)

    // Gets an empty text when both answer, else "70001-" or "70002-" with the status of the one that did not.
    using Answer = std::function<void(const std::string &)>;
    void StartPing(Answer answer);

private:
    Routine run(Answer answer);
};
