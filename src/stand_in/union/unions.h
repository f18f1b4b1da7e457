#pragma once
#include "engine/text/dates.h"
#include "sdk/alliance/l_alliance.h"
#include "sdk/common/lenient_json.h"

namespace stand_in {

struct Islander;

// The union service: five unions of the islanders, those of the islands around, and the one that the player
// founds. It lives for one request; all that lasts is in `kept`.
class Unions {
public:
    static std::string answer(Json &kept, const std::string &operation,
                              const LAllianceInf::Arguments &arguments);

private:
    Unions(Json &kept, const LAllianceInf::Arguments &arguments);

    // Each gives the "data" of its answer, or throws a refusal.
    Json create(), all(), byName(), byId(), ownId(), join(), leave();
    Json members(), requests(), accept(), refuse(), changePost(), applyForPresidency(), applicant();
    Json upgrade(), addAsset(), modify(), enter(), exit(), avatars();
    Json news(), messages(), addMessage(), packets(), grab(), card(), like(), chatServer();

    void bringStampsBack(Json &record);
    void settleIslanders();
    Json &settleNeighbours(int id); // once somebody looks closer
    void passDay(Json &alliance);
    void fillPosts(Json &alliance);
    void dropOldPackets(Json &alliance);
    void publishPacket(Json &alliance, const Json &sender);
    void decideApplications();
    Json &found(const std::string &name, const std::string &icon, const std::string &founder);
    void admit(Json &alliance, const std::string &uid);
    void handOver(Json &alliance, Json &heir);
    void note(Json &alliance, const char *list, const std::string &message);

    Json *unionOf(const std::string &uid);
    Json *named(const std::string &name);
    Json &asked(); // by the first argument
    Json &own(int lowestPost);
    int number(size_t index) const;

    Json &kept;
    const LAllianceInf::Arguments &arguments;
    const DateTime now;
};

} // namespace stand_in
