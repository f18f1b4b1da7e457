// Puts the unions in the place of the publisher's union service.
#include "engine/device/device.h"
#include "engine/steps/steps.h"
#include "engine/store/files.h"
#include "engine/store/places.h"
#include "features/union/membership.h"
#include "framework/core/single_mono.h"
#include "stand_in/islanders/small_talk.h"
#include "stand_in/union/unions.h"
#include <nlohmann/json.hpp>
#include <set>

namespace stand_in {

// These are given in place of doing what was asked.
static const std::map<std::string, std::string> badAnswers = {
    {"empty", ""},
    {"garbled", R"({"status":1,"data":[{"uid)"},
    {"hollow", R"({"status":1})"},
    {"refused", R"({"status":4001,"msg":"Busy","data":[]})"}};

// Tags, separators and a thousand letters, wherever somebody could have typed them.
static Json withRudeTexts(Json reply)
{
    static const std::set<std::string> typed = {"name", "role_name", "allianceName", "notice", "redPackName",
                                                "icon", "1"};
    const std::string rude = "<size=99>{0};=|_," + std::string(1000, 'm');
    if (reply.is_structured())
        for (auto entry : reply.items()) {
            // Code 3 is followed by two names, as leave writes it, so the line keeps its form
            // while both names are rude.
            if (entry.key() == "message")
                entry.value() = "3-" + rude + '-' + rude;
            else if (entry.value().is_string() && typed.contains(entry.key()))
                entry.value() = rude;
            else
                entry.value() = withRudeTexts(entry.value());
        }
    return reply;
}

// Keeps the unions' file, and delivers their answers on a later frame.
class UnionCourier final : public SingleMono<UnionCourier> {
public:
    // Works out the reply at once but leaves its delivery to frame. A request without a callback
    // is still carried out.
    void send(const std::string &operation, const LAllianceInf::Arguments &arguments,
              LAllianceInf::Callback callback)
    {
        const bool isScripted = scripted == operation || scripted == "all";
        const std::string how = isScripted ? manner : "";
        heard += isScripted;
        std::string reply;
        // A scripted bad answer replaces the work itself: the unions are not asked and their state
        // stays as it was. Offline they are not asked either, and the reply stays empty.
        if (badAnswers.contains(how))
            reply = badAnswers.at(how);
        else if (Device::isOnline())
            reply = answer(operation, arguments);
        // Only the outgoing copy is altered, so no rude text gets into the kept unions.
        if (how == "rude")
            reply = textOf(withRudeTexts(ParseToJson(reply)));
        // A late answer has already changed the unions; only its delivery waits for deliverTwice.
        if (callback)
            (how == "late" ? held : due).emplace_back(callback, reply);
    }

    // What a test may ask for.
    void script(const std::string &how, const std::string &operation)
    {
        if (!badAnswers.contains(how) && how != "late" && how != "rude")
            throw StepFailed("the unions do not understand this");
        manner = how, scripted = operation, heard = 0;
    }
    void expectRequest()
    {
        // The count starts again at 0, so a second check needs a new request.
        if (std::exchange(heard, 0) == 0)
            throw StepFailed("nobody asked for " + scripted);
    }
    void deliverTwice()
    {
        // Each held answer is queued twice in a row. Clearing scripted afterwards lets later
        // requests be answered as usual, though manner keeps its value.
        for (const auto &late : std::exchange(held, {}))
            due.insert(due.end(), 2, late);
        scripted.clear();
    }

    // Without a question to the unions, which would begin their day.
    std::string unionOf(const std::string &uid) const
    {
        for (const Json &alliance : optArray(unions, "unions"))
            for (const Json &member : optArray(alliance, "members"))
                if (optString(member, "uid", "") == uid)
                    return optString(alliance, "name", "");
        return "";
    }

    void frame() override
    {
        // The queue is emptied before the first callback runs. A callback may send again, which
        // appends to due: that reply waits for the next frame, and the list being walked does not
        // change.
        for (const auto &[callback, reply] : std::exchange(due, {}))
            callback(reply);
    }

private:
    std::string answer(const std::string &operation, const LAllianceInf::Arguments &arguments)
    {
        std::string reply;
        try {
            reply = Unions::answer(unions, operation, arguments);
        } catch (const Json::exception &) { // a damaged file: the unions begin anew
            // The last text is put aside before a new state can overwrite it. The request that met
            // the damage gets an empty reply, and the next one starts from an empty object.
            replaceFile(file + ".damaged", kept);
            unions = Json::object();
        }
        // Writes only when the text has changed, so requests that just read leave the file alone.
        if (const std::string now = textOf(unions); now != kept)
            replaceFileSoon(file, kept = now);
        return reply;
    }

    // The order of these three matters, as members are initialised in the order of declaration:
    // file names what kept reads, and unions is parsed from kept.
    const std::string file = Places::dataFolder() + "/unions.json";
    std::string kept = readKeptFile(file).value_or(""); // as they stand in the file
    Json unions = ParseToJson(kept);
    std::vector<std::pair<LAllianceInf::Callback, std::string>> due, held;
    std::string manner, scripted; // how which operation is answered
    int heard = 0;
};

class UnionService final : public LAllianceInf {
    void request(Text operation, const Arguments &arguments, Callback callback) override
    {
        UnionCourier::Instance().send(operation, arguments, callback);
    }
};

// Runs while statics are initialised, which puts the service in place without a call from
// elsewhere; the comma makes the value true.
static const bool servesUnions = (LAllianceAPI::mAllianceAPI = std::make_unique<UnionService>(), true);

static std::string unionOfIslander(const std::string &uid)
{
    return UnionCourier::Instance().unionOf(uid);
}
static const bool tellsUnions = (SmallTalk::unionOf = unionOfIslander, true);

static void contributeAtOnce(const StepWords &given)
{
    UnionManager::UpdateUnionData(UnionMembership::MyUnionID, UnionAssetType::contribution,
                                  int(Steps::number(given[0])), nullptr);
    UnionMembership::RefreshUnionUI();
}

// Together they can play an answer that comes late and twice: unions with late and an operation,
// then the action, unions-asked to see that it was sent, and unions-deliver.
static const StepWord unionWords[] = {
    {"unions", "MANNER OPERATION",
     [](const StepWords &given) { UnionCourier::Instance().script(given[0], given[1]); }},
    {"unions-asked", "", [](const StepWords &) { UnionCourier::Instance().expectRequest(); },
     StepWord::Check},
    {"unions-deliver", "", [](const StepWords &) { UnionCourier::Instance().deliverTwice(); }},
    {"contribute", "AMOUNT", contributeAtOnce},
};

} // namespace stand_in
