// How the union service reads and changes what it keeps of a union: an "alliance", as its protocol says.
#pragma once
#include "engine/text/dates.h"
#include "features/union/membership.h"
#include "sdk/common/lenient_json.h"
#include "stand_in/publisher/servers.h"
#include <nlohmann/json.hpp>

namespace stand_in::union_records {

using enum unions::Post;

struct Refusal {
    const char *reason; // the key of a text
    int status = UnionManager::STATE_CREAT_FAIL;
    Json data{};
};

inline const std::string player = Servers::uid;

void require(bool condition, const char *reason); // or throws a Refusal

Json *entryWith(Json &list, const char *key, const Json &value);
Json &memberOf(Json &alliance, const std::string &uid);
Json &presidentOf(Json &alliance);
void dropEntry(Json &list, const std::string &uid);
void raise(Json &record, const char *key, int more);
DateTime timeIn(const Json &record, const char *key);

const Islander *islanderOf(const std::string &uid); // also of the islands around; none: the player
std::string nameOf(const std::string &uid);
int powerOf(const std::string &uid);
void contribute(Json &alliance, Json &member, int amount);
int seatsOf(const Json &alliance);
Json described(const Json &alliance); // as the client reads it
Json describedAlone(const Json &alliance);

} // namespace stand_in::union_records
