// What is read from a text must be the same when it is written and read again.
#include "engine/text/dates.h"
#include "engine/text/delimited.h"
#include "engine/text/encodings.h"
#include "engine/text/utf8.h"

#include <cstdlib>

// Aborts by itself instead of using assert, which would vanish in a build with NDEBUG.
static void expect(bool holds)
{
    if (!holds)
        std::abort();
}

extern "C" int LLVMFuzzerTestOneInput(const unsigned char *bytes, size_t size)
{
    const std::string text(reinterpret_cast<const char *>(bytes), size);
    expect(join(split(text, "_"), "_") == text);
    // A plain text has to fit into one field, so no separator may be left in it.
    expect(split(plain(text), "_").size() == 1);
    expect(fromBase64(toBase64(text)) == text);
    expect(fromHex(toHex(text)) == text);
    expect(fromUrlText(toUrlText(text)) == text);
    // Code points are compared, not bytes: malformed UTF-8 need not come back byte for byte, but
    // what was decoded from it must.
    const std::u32string codePoints = toCodePoints(text);
    expect(toCodePoints(toUtf8(codePoints)) == codePoints);

    if (const auto time = DateTime::parse(text))
        expect(DateTime::parse(time->text()) == time);
    if (const auto span = TimeSpan::parse(text))
        expect(TimeSpan::parse(span->text()) == span);
    if (const auto number = toFloat(text)) {
        // A NaN would fail here, as it never equals itself.
        expect(toFloat(toText(*number)) == number);
        fixedText(*number, 2);
        generalText(*number);
    }
    return 0;
}
