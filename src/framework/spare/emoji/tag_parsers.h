#pragma once
#include <memory>
#include <string>
#include <vector>

namespace EmojiUI {
class InlineText;

// "[1#smile]". No number means atlas 0, and one that can't be read is -1.
struct TagMatch {
    int atlasId;
    std::string name;
};

// Appends to `textfiller` what stands in the place of a tag. False when the tag is none of its business.
struct IParser {
    virtual ~IParser() = default;
    virtual bool ParsetContent(InlineText &text, std::string &textfiller, const TagMatch &tag) = 0;
    int Hot = 0; // tags that it has handled in the running parse
};

// Keeps the place of a sprite free with placeholders. A tag that names no sprite leaves nothing.
struct EmojiParser final : IParser {
    static constexpr char palceholder = '1';
    bool ParsetContent(InlineText &text, std::string &textfiller, const TagMatch &tag) override;

private:
    static void FillSpriteTag(InlineText &text, std::string &textfiller, const TagMatch &tag);
};

// Finds the tags of a text and offers each to all parsers.
class ParserTransmit {
public:
    static ParserTransmit &mIns();
    void AddParser(std::shared_ptr<IParser> parser) { _parsers.push_back(std::move(parser)); }
    bool RemoveParser(const std::shared_ptr<IParser> &parser) { return std::erase(_parsers, parser); }
    std::string DoParse(InlineText &text, std::string_view content);

private:
    void SortList();
    std::vector<std::shared_ptr<IParser>> _parsers{std::make_shared<EmojiParser>()};
};
} // namespace EmojiUI
