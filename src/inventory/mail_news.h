#pragma once
#include "engine/core/event.h"

// What the cover and the top bar know of the mail. MailSystem inherits it.
struct MailNews {
    static inline Event<> onUpdateMail; // letters have come, were read or are gone
    static inline int (*countUnread)() = nullptr;
    static int GetNotReadMailNum() { return countUnread ? countUnread() : 0; }
};
