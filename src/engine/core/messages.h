#pragma once
#include <string>

// Calls from outside the game: (object, operation, one text). They arrive on the game thread with the next
// frame, in order, at every component of the object that has the operation. What has no such object is
// dropped.
struct Messages {
    static void send(std::string object, std::string operation, std::string text); // from any thread
};
