#pragma once
#include <optional>
#include <string>
#include <vector>

struct LResModelItem {
    std::string name, version, url;
};

// Which versions of the game's resources the servers have.
struct LResModel {
    int status = 0;
    std::string jsonData; // the whole answer
    std::vector<LResModelItem> models;

    static std::optional<LResModel> parse(const std::string &answer);
};
