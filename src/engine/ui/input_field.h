#pragma once
#include "engine/screen/input.h"
#include "engine/ui/selectable.h"

class Text;

// A line that the player types. It is shown as it stands, never as markup.
class InputField : public Selectable {
public:
    Event<const std::string &> changed;
    Event<const std::string &> ended; // enter, or the player went elsewhere
    Event<> entered;                  // enter alone, after `ended`
    std::vector<Call> onEnded;
    Ref<Text> label;       // shows the text
    Ref<Text> placeholder; // while there is none
    Ref<Text> fault;       // below the field
    // How many bytes at the beginning the caret passes, a key erases and the eye sees as one. 0: a character.
    std::function<size_t(std::string_view rest)> wholeAt;

    const std::string &text() const { return text_; }
    void set(std::string text);
    void complain(const std::string &words);               // of what stands there, until that changes
    void setLimit(int characters) { limit_ = characters; } // 0: none

    bool isTyping() const { return typing; }
    void startTyping();
    void endTyping();
    void type(std::string_view characters); // at the caret
    bool key(Key key);                      // true when it has used it

    void created() override;
    void hidden() override;
    void submit() override { startTyping(); }
    void pointer(Pointer::Kind kind, const Pointer &pointer) override;
    void paintOver(Painter &painter) const override;

    COMMON_FIELDS(interactable_, text_, limit_, secret_, digits_, lines_, label, placeholder, fault, onEnded)

private:
    void put(std::string text, size_t caretThen);
    void refresh();
    void showPart();
    std::vector<size_t> edges() const; // where the caret may stand
    std::string text_;
    int limit_ = 0;
    bool secret_ = false; // shown as dots
    bool digits_ = false; // takes nothing else
    bool lines_ = false;  // shows all of it, on as many lines as that takes
    bool typing = false;
    size_t caret = 0; // in bytes
    size_t first = 0; // the byte that is shown at the left end, when there is no room for all
};
