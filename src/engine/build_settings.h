// What was settled when the game was built. CMakeLists.txt tells what each is for.
#pragma once

namespace BuildSettings {
extern const char gameFolder[];    // holds the assets
extern const char packedTables[];  // a folder
extern const char16_t tableKey[5]; // four characters
extern const char version[];
extern const char applicationId[];
extern const char chatGateway[], chatGatewayAbroad[];
extern const int chatServer;
extern const bool isForOverseasStore;
extern const char loginKey[];
}
