#pragma once
#include "engine/core/component.h"
#include "sdk/common/test_helper.h"

// In the editor: sends requests to a test server before the game knows how to make them.
class LServerTest final : public Component {
public:
    std::string address; // of the server; the path of a request follows it
    std::string version = "1";
    FIELDS(address, version)

    static Ref<LServerTest> Instance(); // none when the scenes hold none
    void created() override;

    void getFromServer_(const std::string &path, const TestHelper::Data &data,
                        const TestHelper::Answer &action);
};
