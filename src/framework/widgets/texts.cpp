#include "framework/widgets/texts.h"
#include "engine/text/utf8.h"
#include "engine/ui/input_field.h"

COMPONENT(InputFieldCharacterLitmit)

// --- What is typed

// The longest beginning that is not too heavy.
static std::string cutTo(int limit, const std::string &text)
{
    size_t end = 0;
    for (size_t next = 0; next < text.size(); end = next) {
        const char32_t character = nextCodePoint(text, next);
        limit -= character < 0x100 ? 1 : character < 0x10000 ? 2 : 4;
        if (limit < 0)
            break;
    }
    return text.substr(0, end);
}

void InputFieldCharacterLitmit::firstFrame()
{
    inputField->changed.listen(*this,
                               [this](const std::string &text) { inputField->set(cutTo(MaxLimit, text)); });
}
