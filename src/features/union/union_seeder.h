#pragma once
#include "engine/core/component.h"
#include "features/union/union_manager.h"

// Founds made-up unions on the service without the SDK, and only while the developers' operations are
// allowed. No shipped scene holds one.
class UnionSeeder final : public Component {
public:
    using Text = UnionManager::Text;

    std::string address; // of the service: scheme and host
    std::string singing; // the secret by which it knows this client
    std::string uidFile = "D:\\UID.txt";
    FIELDS(address, singing, uidFile)

    void CreatUnion(Text UnionName, Text icon, Text uid, UnionManager::Action action);
    void ReadFile(const std::string &path);
    void TestUnion();
    void Create100Union(); // spare
    OPERATIONS(ReadFile, TestUnion, Create100Union)

private:
    std::vector<std::string> str; // the lines of the file
};
