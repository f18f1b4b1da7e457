#pragma once
#include "engine/ui/text.h"

#include <map>

// Draws codes such as "[12]" as the emoji that assets/chat/emoji.txt gives them. Its text stays as it was
// set.
class MEmojiText final : public Text {
public:
    struct Shown {
        std::string words;                                 // with a square left free for each emoji
        std::vector<std::pair<size_t, std::string>> emoji; // the square's character, and the icon
    };
    Shown withEmoji() const;
    static void ClearData() { EmojiIndex().clear(); } // for the rest of the run

    void paint(Painter &painter) const override;
    float preferredWidth() const override;
    float preferredHeight(float width) const override;

private:
    static std::map<std::string, std::string, std::less<>> &EmojiIndex(); // icons by code
};
