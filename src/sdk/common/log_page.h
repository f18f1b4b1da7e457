#pragma once
#include "engine/core/component.h"

// Marks a page of the game for the logs.
class LLogPage final : public Component {
public:
    int pageId = 0;
    std::string CN_Name;

    FIELDS(pageId, CN_Name)
};

// Knows the topmost page that was logged.
class LLogPageManager final : public Component {
public:
    int curTopPage = -1;

    static LLogPageManager &Instance(); // made when the scenes hold none
    static LLogPageManager *existing();
    int TopPageId() const { return curTopPage; }

    void created() override;
};
