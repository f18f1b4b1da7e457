#pragma once
#include "sdk/common/open_requests.h"

// What the servers have given for good, or taken: a letter's goods, a gift code's. An older copy of the save
// lacks what came after its upload, and nobody gives it again. So the device remembers the latest gifts, and
// each save which of them it has had.
class ReceivedGifts {
public:
    explicit ReceivedGifts(const char *kind);

    void add(const std::string &id, const std::string &gift); // in the frame that grants it
    std::vector<OpenRequests::Note> takeMissing(); // which this save lacks: to be granted like new ones

    // The save's own texts, which lie on a higher floor.
    static inline std::string (*readSave)(const std::string &name) = nullptr;
    static inline void (*writeSave)(const std::string &name, const std::string &text) = nullptr;

    static void leaveWithSave(); // that has moved to another device: a new game here gets none of them

private:
    std::vector<std::string> had() const;

    OpenRequests onDevice;
    const std::string inSave;
};
