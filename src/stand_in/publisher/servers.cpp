/*
 * Answers what the game asks of its publisher about account, mail, gift codes and copies of the
 * save, from one JSON document. The constructor lays the kept file over a set of defaults; from
 * then on the methods read and change the document in memory and call save() to write it whole.
 * Purchases and the league work on the same document, so a save by one also stores the changes of
 * the others. Operations that live elsewhere enter themselves in a map by method name, from which
 * Service::of() hands them out.
 */
#include "stand_in/publisher/servers.h"
#include "engine/core/time.h"
#include "engine/device/device.h"
#include "engine/steps/steps.h"
#include "engine/store/files.h"
#include "engine/store/places.h"
#include "engine/store/preferences.h"
#include "engine/text/dates.h"
#include "engine/text/delimited.h"
#include "engine/text/encodings.h"
#include "engine/text/numbers.h"
#include "sdk/common/crypto.h"
#include "sdk/common/service_dates.h"
#include "stand_in/publisher/calendar.h"
#include <algorithm>
#include <nlohmann/json.hpp>

namespace stand_in {

Servers::Servers(std::string storedIn) : file(std::move(storedIn)), stored(std::make_shared<Json>())
{
    state = {{"nickname", ""},
             {"opened", serviceTime(DateTime::fromUnix(Clock::seconds())).substr(0, 10)},
             {"archive", Json::object()},
             {"deletedMails", Json::array()},
             {"codes", Json::array()},
             {"unheardCodes", Json::object()}, // as they were typed: their answers may be lost
             {"products", Json::object()},
             {"subscriptions", Json::array()},
             {"lastDays", Json::object()},
             {"orders", Json::object()},
             {"lastOrder", 0},
             {"paid", Json::object()},
             {"letters", Json::array()},
             {"league", Json::object()},
             {"uploaded", ""}};
    // A key in the file replaces its default as a whole, and one that the file lacks keeps it, so
    // a new part needs an entry in the list above. Without a readable object the defaults stand.
    if (const Json kept = ParseToJson(readKeptFile(file).value_or("")); kept.is_object())
        state.update(kept);
}

void Servers::save() const
{
    replaceFileSoon(file, textOf(state));
}

// Static inside the function, so that it exists before the first Service enters itself, whichever
// source file is initialised first. The transparent comparison lets a string_view be looked up
// without a copy.
static std::map<std::string, Servers::Service::Answer, std::less<>> &services()
{
    static std::map<std::string, Servers::Service::Answer, std::less<>> byMethod;
    return byMethod;
}

Servers::Service::Service(const char *method, Answer answer)
{
    services()[method] = answer;
}

Servers::Service::Answer Servers::Service::of(std::string_view method)
{
    const auto found = services().find(method);
    return found == services().end() ? nullptr : found->second;
}

// Throws for a part that the state does not have, instead of adding it.
Json &Servers::stateOf(const char *part)
{
    return state.at(part);
}

// An argument that is missing or is not text reads as empty, so callers need no check of their
// own.
std::string Servers::argument(const JavaArguments &arguments, size_t index)
{
    const auto *text = index < arguments.size() ? std::get_if<std::string>(&arguments[index]) : nullptr;
    return text ? *text : "";
}

std::string Servers::ok(Json data)
{
    return textOf({{"status", 1}, {"msg", "ok"}, {"data", std::move(data)}});
}

std::string Servers::refused(const char *reason)
{
    return textOf({{"status", 0}, {"msg", reason}});
}

// "begin/end" of an event that begins anew whenever it has run for so many days.
static std::string period(int days)
{
    // Counted from 1970 and so the same for every player: on day 20000, a period of 14 days began
    // on day 19992 and ends on day 20006, where the next begins.
    const std::int64_t length = days * TimeSpan::day;
    const DateTime begin = DateTime::fromUnix(Clock::seconds() / length * length);
    return serviceTime(begin) + '/' + serviceTime(begin.addDays(days));
}

// --- The account

static Json &scriptedParameters()
{
    static Json byName = Json::object();
    return byName;
}
static const StepWord parameterWord(
    "parameter", "NAME VALUE", [](const StepWords &given) { scriptedParameters()[given[0]] = given[1]; },
    StepWord::Outside);

std::string Servers::packages(const JavaArguments &)
{
    const DateTime now = DateTime::fromUnix(Clock::seconds());
    constexpr int daysInPeace = 3;
    const bool needsPauses = wantsPauses && (now.dayOfWeek() == 1 || daysKnown() < daysInPeace);
    Json parameters = {{"IsCorrectionTime", 0},
                       {"datetimes", serverTime()},
                       {"is_black", 0},
                       {"openArchive", 1},
                       {"Vellora", period(14)},
                       {"Quenadra", period(21)},
                       {"AdsLevels", needsPauses ? 0 : 2},
                       {"closeVideoAdsCD", needsPauses ? "0" : "1"},
                       {"subscribe", "1"},
                       {"group_address", "https://group.lantern-isles.invalid"}};
    // With pauses switched off the player counts as known for a million days, so no event waits
    // for a newcomer.
    addEventPeriods(parameters, now, wantsPauses ? daysKnown() : never);
    // Scripted values come last, so that they win over those worked out above.
    parameters.update(scriptedParameters());
    return textOf({{"status", 1}, {"param", parameters}});
}

std::string Servers::heartbeat(const JavaArguments &)
{
    if (!Device::isOnline())
        return "";
    tellNewsOfTheDay();
    return ok({{"date", serverTime()}, {"token_code", token}, {"mail", allMails()}});
}

std::string Servers::account(const JavaArguments &)
{
    return textOf({{"uid", uid}, {"nickname", state["nickname"]}, {"userType", 1}, {"is_black", 0}});
}

std::string Servers::nickname(const JavaArguments &)
{
    return textOf(state["nickname"]);
}

std::string Servers::rename(const JavaArguments &arguments)
{
    state["nickname"] = argument(arguments, 0);
    save();
    return textOf({{"status", 1}, {"nickname", state["nickname"]}});
}

std::string Servers::renameOverseas(const JavaArguments &arguments)
{
    // Swaps the two into the order of rename(). Unlike argument(), at() throws when one is
    // missing.
    return rename({arguments.at(1), arguments.at(0)});
}

std::string Servers::gameInfo(const JavaArguments &)
{
    return textOf(
        {{"appId", 100100}, {"channel_id", "0001000"}, {"version", 1}, {"device", Device::identifier()}});
}

std::string Servers::screenInfo(const JavaArguments &)
{
    return textOf({{"width", Device::screenWidth()},
                   {"height", Device::screenHeight()},
                   {"densityDpi", int(Device::screenDpi())},
                   {"density", 1.0}});
}

std::string Servers::deviceId(const JavaArguments &)
{
    return Device::identifier();
}

std::string Servers::webParams(const JavaArguments &)
{
    return textOf({{"language", Device::language()},
                   {"country", Device::country()},
                   {"versionCode", 1},
                   {"token", token}});
}

// For the address of a web page. Here nobody reads on the way.
std::string Servers::sealed(const JavaArguments &arguments)
{
    // Base64 may hold '+', '/' and '=', which mean something else in an address, hence the second
    // encoding.
    return toUrlText(toBase64(argument(arguments, 0)));
}

// The client sends a word of its own, locked with the public key, and takes only an answer signed with it.
std::string Servers::signedLogin(const JavaArguments &arguments)
{
    if (loginKey.empty())
        return refused("no key");
    const std::string nonce =
        RSAUtils::RsaDecrypt(loginKey, optString(ParseToJson(argument(arguments, 0)), "_n", ""));
    const std::string seed = "seed", host = "127.0.0.1";
    const std::int64_t time = Clock::seconds();
    // The order of these pieces belongs to the signature, whose checksum also covers their length.
    // Time, seed and host come from the same variables as in the answer, so the two agree. The
    // nonce is signed but not sent back.
    const std::string text = std::string(uid) + '1' + '1' + '0' + toText(time) + seed + host + '0' + nonce;
    return ok(
        {{"user", {{"uid", uid}, {"nickname", state["nickname"]}, {"regTime", 0}, {"server_id", 1}}},
         {"time", time},
         {"addr", {{"ip", host}, {"port", 0}}},
         {"account", {{"aid", 1}}},
         {"_s", seed},
         {"ext", {{"sig", VOZAInterfaceUtils::GenerateChecksum(toText(int(text.size())) + text) + "00"}}}});
}

// --- Mail and gift codes. A reward is "type_id_count"; type 1 gives goods.

static bool holds(const Json &list, const std::string &text)
{
    return std::ranges::find(list, Json(text)) != list.end();
}

// An underscore parts the title from its date, so the key has none.
static Json letter(const char *id, const std::string &key, const Json &day, int type,
                   const std::string &value)
{
    return {{"id", id},
            {"title", Servers::translate(key) + '_' + textOf(day)},
            {"content", Servers::translate(key + "Text")},
            {"type", type},
            {"value", value},
            {"icon", ""}};
}

// The first two letters are built at each call, in the language of the moment, so their deletion
// can only be remembered by id. Those from sendMail() lie in the state.
Json Servers::allMails() const
{
    const Json gift = {{"status", 1}, {"data", {"1_1_100", "1_2_10000"}}};
    const Json &day = state["opened"];
    const Json sent[] = {letter("1", "letterWelcome", day, 2, textOf(gift)),
                         letter("2", "letterCloud", day, 1, "")};
    Json left = Json::array();
    for (const Json &mail : sent)
        if (!holds(state["deletedMails"], mail["id"]))
            left.push_back(mail);
    for (const Json &mail : state["letters"])
        if (!holds(state["deletedMails"], mail["id"]))
            left.push_back(mail);
    return left;
}

void Servers::sendMail(const std::string &title, const std::string &content, const Json &rewards)
{
    // The counter starts above 1000, clear of the built-in ids 1 and 2: the first letter gets
    // 1001. It only rises, so the id of a deleted letter does not come back.
    state["lastLetter"] = optInt(state, "lastLetter", 1000 + int(state["letters"].size())) + 1;
    const Json mail = {{"id", optString(state, "lastLetter", "")},
                       {"title", title},
                       {"content", content},
                       {"type", 2},
                       {"value", ok(rewards)},
                       {"icon", ""}};
    state["letters"].push_back(mail);
    save();
}

std::string Servers::mails(const JavaArguments &)
{
    return ok(allMails());
}

std::string Servers::mailCount(const JavaArguments &)
{
    return toText(int(allMails().size()));
}

std::string Servers::deleteMails(const JavaArguments &arguments)
{
    // When nothing was erased, the id is no stored letter and is noted as deleted instead:
    // "1|1001" drops letter 1001 and remembers 1.
    for (const std::string &id : split(argument(arguments, 0), "|"))
        if (!std::erase_if(state["letters"].get_ref<Json::array_t &>(),
                           [&](const Json &mail) { return mail["id"] == id; }))
            state["deletedMails"].push_back(id);
    save();
    return ok({});
}

static std::string inCapitals(std::string code)
{
    // toupper() is undefined for a negative char, hence the unsigned one.
    std::ranges::transform(code, code.begin(), [](unsigned char letter) { return std::toupper(letter); });
    return code;
}

// It lies with the player's save, so that it reaches the disk together with the goods.
static constexpr const char *heardCodes = "heard_codes";

// Ends the time in which a code may be asked for again: from here on redeem() refuses it. Codes
// that were not redeemed are ignored. The space parts one code from the next.
void Servers::codeHeard(const JavaArguments &arguments)
{
    const std::string code = inCapitals(argument(arguments, 0));
    if (!holds(state["codes"], code))
        return;
    preferences().leaveText(heardCodes, preferences().getString(heardCodes) + ' ' + code);
    preferences().save();
}

std::string Servers::redeem(const JavaArguments &arguments)
{
    static const std::map<std::string, std::vector<std::string>> gifts = {
        {"WELCOME", {"1_1_200"}},
        {"LANTERN", {"1_2_20000", "1_5_10"}},
        {"TEATIME", {"1_9_3", "1_10_1"}},
    };
    const std::string typed = argument(arguments, 0), code = inCapitals(typed);
    const auto gift = gifts.find(code);
    // The first request marks the code as used and keeps it as typed. Until it is heard, the same
    // spelling gets the goods again, in case the answer was lost: after "lantern", "lantern" works
    // once more and "LANTERN" is refused. Heard codes are read from the player's save, so they are
    // refused even if the servers' file is gone.
    const bool isUsed = holds(state["codes"], code),
               isHeard = std::ranges::count(split(preferences().getString(heardCodes), " "), code) > 0;
    if (gift == gifts.end() || isHeard || (isUsed && optString(state["unheardCodes"], code, "") != typed))
        return refused("unknown or used");
    if (!isUsed)
        state["codes"].push_back(code);
    state["unheardCodes"][code] = typed;
    save();
    return ok(gift->second);
}

// --- Copies of the save

std::string Servers::saveArchive(const JavaArguments &arguments)
{
    const Json entries = ParseToJson(argument(arguments, 0));
    if (!entries.is_object())
        return refused("no archive");
    // Merges: keys that this upload does not name keep their entries.
    state["archive"].update(entries);
    save();
    return ok({});
}

std::string Servers::readArchive(const JavaArguments &arguments)
{
    const Json &archive = state["archive"];
    Json found = Json::object();
    for (const std::string &key : split(argument(arguments, 0), "|"))
        if (archive.contains(key))
            found[key] = archive[key];
    return ok(found);
}

// Empties the entries only; the file that cloudUpload() wrote and its time stay.
std::string Servers::clearArchive(const JavaArguments &)
{
    state["archive"] = Json::object();
    save();
    return ok({});
}

// The upload time doubles as the mark that there is a copy; empty means none.
std::string Servers::cloudStatus(const JavaArguments &)
{
    const std::string uploaded = textOf(state["uploaded"]);
    if (uploaded.empty())
        return textOf({{"status", -3}, {"upload_time", "0"}});
    return textOf(
        {{"status", 1}, {"upload_time", uploaded}, {"data", {{"secret_key", token}, {"code", ""}}}});
}

std::string Servers::cloudUpload(const JavaArguments &arguments)
{
    // The path is the second argument. The time is set after the copy was written, so a failure
    // leaves the earlier time in place.
    const auto content = readFile(argument(arguments, 1));
    if (!content || !replaceFile(file + ".cloud", *content))
        return refused("nothing to store");
    state["uploaded"] = serverTime();
    save();
    return textOf({{"status", 1}, {"upload_time", state["uploaded"]}});
}

std::string Servers::cloudDownload(const JavaArguments &)
{
    // The answer names the path of the copy, not its content, and gives the same key as
    // cloudStatus().
    const bool stored = !textOf(state["uploaded"]).empty();
    return textOf(
        {{"status", int(stored)}, {"path", stored ? file + ".cloud" : ""}, {"key", stored ? token : ""}});
}

std::string Servers::preferencePath(const JavaArguments &)
{
    return Places::preferencesFile();
}

std::string Servers::archivePaths(const JavaArguments &)
{
    return textOf({{"game_archive", Places::preferencesFile()}});
}

} // namespace stand_in
