#pragma once
#include "engine/ui/text.h"

#include <map>

// Draws codes such as "[12]" as the emoji that assets/chat/emoji.txt gives them. Its text stays as it was
// set.
class MEmojiText final : public Text {
public:
    struct Emoji {
        size_t square, codeLength; // the first character of the free square; those of the code
        std::string icon;
    };
    struct Shown {
        std::string words; // with a square left free for each emoji
        std::vector<Emoji> emoji;
    };
    Shown withEmoji() const;
    static void ClearData() { EmojiIndex().clear(); } // for the rest of the run

    void fillMesh(TextMesh &mesh) const override;
    bool fillsMesh() const override { return !withEmoji().emoji.empty(); }
    void paint(Painter &painter) const override;
    float preferredWidth() const override;
    float preferredHeight(float width) const override;

private:
    static std::map<std::string, std::string, std::less<>> &EmojiIndex(); // icons by code
};
