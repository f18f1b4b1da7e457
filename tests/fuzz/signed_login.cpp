/*
 * Reads arbitrary bytes as a login reply and traps if the result still counts as a success once
 * Valid has run.
 */
#include "sdk/domestic/game_login.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t *data, size_t size)
{
    const std::string text(reinterpret_cast<const char *>(data), size);
    ServerResultCall::Call<LoginResult>(text, [](LoginResult result) {
        result.Valid("abc123");
        // Nobody signed anything here.
        if (result.Success())
            __builtin_trap();
    });
    return 0;
}
