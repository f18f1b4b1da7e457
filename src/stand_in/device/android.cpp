/*
 * Answers the game's Java calls from a table of methods, the servers' state and the scripts that
 * steps files set. call() records the call, finds its row, picks its script and then either
 * returns a value, or hands a text to deliver(), which sends it to a named object now, later,
 * twice or not at all. Purchases and ads take their own paths, as they may involve the player and
 * send more than one message. The step words at the end act on the one device that ofThisRun()
 * makes at its first use.
 */
#include "stand_in/device/android.h"
#include "engine/core/loop.h"
#include "engine/core/messages.h"
#include "engine/steps/steps.h"
#include "engine/store/places.h"
#include "engine/text/delimited.h"
#include "engine/text/numbers.h"
#include "stand_in/device/methods.h"
#include "stand_in/device/screens.h"
#include "stand_in/device/store_deliveries.h"
#include <algorithm>
#include <nlohmann/json.hpp>

namespace stand_in {

Android &Android::ofThisRun()
{
    static Android device(Places::dataFolder() + "/servers.json");
    device.asksPlayer = true;
    return device;
}

Android::Android(std::string serverFile) : servers(std::move(serverFile))
{
    JavaClass::connect(this);
}

Android::~Android()
{
    // The bridge was given this object's address, so it has to let go before the object does.
    JavaClass::connect(nullptr);
}

bool Android::hasClass(const std::string &name) const
{
    return findAndroidClass(name) != nullptr;
}

// --- The record of calls

static std::string shown(const JavaValue &value)
{
    return std::visit(
        [](const auto &held) -> std::string {
            using Held = std::decay_t<decltype(held)>;
            // The order matters: bool is an integral type too, so asked later it would show as 1
            // instead of true. Strings get quotes, which tells "50" from 50 in the record.
            if constexpr (std::is_same_v<Held, std::string>)
                return '"' + held + '"';
            else if constexpr (std::is_same_v<Held, bool>)
                return held ? "true" : "false";
            else if constexpr (std::is_floating_point_v<Held>)
                return toText(held) + 'f';
            else if constexpr (std::is_integral_v<Held>)
                return toText(held);
            else if constexpr (std::is_same_v<Held, std::vector<std::string>>)
                return textOf(Json(held));
            else
                return std::is_same_v<Held, JavaActivity> ? "activity" : "object";
        },
        value);
}

// --- Answers

// The text as a value of the type that the method returns.
static JavaValue returned(const JavaValue &type, const std::string &text)
{
    // The value in the method's row serves only to show the type. The row of getNeverReadMailNum
    // holds the int 0, so a scripted answer of 3 comes back as the int 3; text that is no number
    // gives 0.
    if (std::holds_alternative<bool>(type))
        return toBool(text).value_or(false);
    if (std::holds_alternative<int>(type))
        return toInt(text).value_or(0);
    if (std::holds_alternative<std::int64_t>(type))
        return toLong(text).value_or(0);
    if (std::holds_alternative<double>(type))
        return toDouble(text).value_or(0);
    return text;
}

static std::string textAt(const JavaArguments &arguments, size_t fromEnd)
{
    // Counted from the end, starting at 1, because the receivers' names come last. Of ("a", 5,
    // "b"), 1 gives b and 2 gives an empty text, as a number is no string.
    const auto *text = fromEnd <= arguments.size()
                           ? std::get_if<std::string>(&arguments[arguments.size() - fromEnd])
                           : nullptr;
    return text ? *text : "";
}

std::string Android::answerOf(const AndroidMethod &method, const Script &script,
                              const JavaArguments &arguments)
{
    // A scripted answer wins over a refusal, and both keep the servers from being asked.
    if (script.answer)
        return *script.answer;
    if (script.refuses)
        return R"({"status":0,"msg":"refused"})";
    if (const auto service = Servers::Service::of(method.name))
        return service(servers, arguments);
    const auto *constant = std::get_if<std::string>(&method.answer);
    return method.made ? (servers.*method.made)(arguments) : constant ? *constant : "";
}

// The object and its operation that hear the answer.
static std::pair<std::string, std::string> listener(AnswerTo to, const JavaArguments &arguments, bool refuses)
{
    switch (to) {
    case AnswerTo::Facade:
        return {"SDKManager", textAt(arguments, 1)};
    case AnswerTo::Link:
        return {"SDKLinkUI", textAt(arguments, 1)};
    case AnswerTo::Callback:
        return {"JavaCallback11", "onGotCDKey"};
    case AnswerTo::First:
        return {textAt(arguments, arguments.size()), "OnResult"};
    case AnswerTo::Target:
        return {textAt(arguments, 2), textAt(arguments, 1)};
    case AnswerTo::Store:
        return {textAt(arguments, 1), refuses ? "OnFail" : "OnSuccess"};
    default:
        return {textAt(arguments, 1), "OnResult"};
    }
}

void Android::record(const std::string &method, const JavaArguments &arguments)
{
    constexpr size_t remembered = 500;
    std::string call = method + '(';
    for (const JavaValue &argument : arguments)
        call += (&argument == arguments.data() ? "" : ", ") + shown(argument);
    calls.push_back(call + ')');
    if (calls.size() > remembered)
        calls.pop_front();
}

JavaValue Android::call(const std::string &className, const std::string &methodName, JavaArguments arguments)
{
    // Recorded before anything can throw, so calls that fail are in the record, too.
    record(methodName, arguments);
    const AndroidClass *in = findAndroidClass(className);
    const AndroidMethod *method = in ? in->find(methodName) : nullptr;
    if (!method)
        throw JavaError(className + " has no method " + methodName);
    // A method's own script replaces the one for * as a whole. After "late * 2" and "refuse Buy",
    // Buy is refused without delay.
    const auto told = scripts.find(scripts.contains(methodName) ? methodName : "*");
    const Script script = told == scripts.end() ? Script() : told->second;
    if (script.fails)
        throw JavaError("failed as it was told to");

    if (asksPlayer && method->page)
        DevicePage::show(method->page);

    switch (method->to) {
    // A constant goes back as it stands in its row, so refusing such a method changes nothing;
    // only a scripted answer does.
    case AnswerTo::Caller:
        return script.answer || method->made ? returned(method->answer, answerOf(*method, script, arguments))
                                             : method->answer;
    case AnswerTo::Buyer:
        buy(*method, script, arguments);
        break;
    case AnswerTo::Opener:
        StoreDeliveries::open(servers);
        break;
    case AnswerTo::Viewer:
        showAd(script, methodName, arguments);
        break;
    case AnswerTo::Quit:
        // Other methods that quit leave this false, and the game just ends.
        isToStartAgain = methodName == "doRestart";
        Loop::quit();
        break;
    default:
        // The answer is worked out now, not when it is delivered. So the servers do their part
        // once, even if the answer comes twice or never, and a late answer tells how things stood
        // at the call.
        deliver(script, [=, this, hears = listener(method->to, arguments, script.refuses),
                         answer = answerOf(*method, script, arguments)] {
            Messages::send(hears.first, hears.second, answer);
            if (method->made == &Servers::redeem) // the game hears of it first
                Loop::post([this, arguments] { servers.codeHeard(arguments); });
        });
    }
    return {};
}

void Android::send(const Script &script, const std::string &object, const std::string &operation,
                   const std::string &text)
{
    deliver(script, [=] { Messages::send(object, operation, text); });
}

void Android::deliver(const Script &script, const std::function<void()> &answer)
{
    for (int i = 0; i < script.times; ++i)
        if (script.late > 0)
            Loop::postAfter(script.late, answer);
        else
            answer();
}

// Nothing is paid before the player has said yes.
void Android::buy(const AndroidMethod &method, const Script &script, const JavaArguments &arguments)
{
    // The player may decide after call() has returned, so the script and arguments are copied. The
    // method can stay a reference, since its row lives as long as the program.
    const auto decide = [=, this, &method](bool confirmed) {
        const std::string receiver = textAt(arguments, 1);
        if (!confirmed)
            return send(script, receiver, "OnFail", R"({"goodsId":"","msg":""})");
        // Refused before answerOf() runs, so the servers make no purchase.
        if (script.refuses)
            return send(script, receiver, "OnFail", R"({"goodsId":"","msg":"refused"})");
        StoreDeliveries::open(servers); // sells also when its set-up has failed
        // The purchase has to come first: lastOrder() is read after it, for the receipt.
        const std::string answer = answerOf(method, script, arguments), order = servers.lastOrder();
        deliver(script, [=] {
            Messages::send(receiver, "OnSuccess", answer);
            StoreDeliveries::sendReceipt(order);
        });
    };
    const Servers::Purchase wanted = Servers::wanted(arguments);
    if (asksPlayer)
        StoreQuestion::ask(wanted.name, wanted.cents(), servers.purse(), decide);
    else
        decide(true);
}

void Android::showAd(const Script &script, const std::string &method, const JavaArguments &arguments)
{
    if (method == "setEventObjName") {
        adEvents = textAt(arguments, 1);
        return;
    }
    const auto tell = [&](const Json &unit, const char *event, float after) {
        Script timed = script;
        // Adds to the scripted delay: with "late ShowAd 2" and an ad of 3 seconds, onStartShow
        // comes after 2 seconds, onPlaySuccess and onClose after 5.
        timed.late += after;
        const Json &revert = optJson(unit, "revert");
        const Json news = {
            {"revert", revert}, {"code", 0}, {"ecpm", optFloat(revert, "ecpm", 0)}, {"msg", ""}};
        send(timed, adEvents, event, script.answer.value_or(textOf(news)));
    };
    if (method == "LoadAd") {
        for (const Json &unit : ParseToJsonList(textAt(arguments, 1)))
            tell(unit, script.refuses ? "onLoadFail" : "onLoadSuccess", 0);
        return;
    }
    const Json unit = ParseToJson(textAt(arguments, 1));
    // Type 2 is a banner, which has no playing time and no onClose. A refused ad starts, fails
    // and, unless it is a banner, closes without playing time between.
    const bool isBanner = optInt(unit, "type", 0) == 2, plays = !script.refuses;
    const float seconds = plays && !isBanner ? adSeconds : 0;
    if (asksPlayer && seconds > 0)
        AdScreen::show(seconds);
    tell(unit, "onStartShow", 0);
    tell(unit, plays ? "onPlaySuccess" : "onPlayFail", seconds);
    if (!isBanner)
        tell(unit, "onClose", seconds);
}

// --- Scripts

static std::string_view nextWord(std::string_view &text)
{
    // Takes one blank along with the word: "late Buy 2" gives "late" and leaves "Buy 2". Without a
    // blank the whole text is the word, and nothing is left.
    const size_t end = std::min(text.find(' '), text.size());
    const std::string_view word = text.substr(0, end);
    text.remove_prefix(std::min(end + 1, text.size()));
    return word;
}

bool Android::script(std::string_view command)
{
    const std::string_view verb = nextWord(command);
    const std::string name(nextWord(command));
    // Comes before the check of names, because the name here is an object's, not a method's.
    if (verb == "send") {
        const std::string operation(nextWord(command));
        Messages::send(name, operation, std::string(command));
        return true;
    }
    if (name != "*" &&
        std::ranges::none_of(androidClasses(), [&](const AndroidClass &in) { return in.find(name); }))
        return false;

    // Commands for one method add up, so "twice" and "late" can hold together, until "normal"
    // removes the entry.
    Script &script = scripts[name];
    if (verb == "answer")
        script.answer = command;
    else if (verb == "refuse")
        script.refuses = true;
    else if (verb == "fail")
        script.fails = true;
    else if (verb == "never")
        script.times = 0;
    else if (verb == "twice")
        script.times = 2;
    else if (verb == "late")
        script.late = toFloat(command).value_or(0);
    else if (verb == "normal")
        scripts.erase(name);
    else
        return false;
    return true;
}

static void scriptDevice(const StepWords &given)
{
    if (!Android::ofThisRun().script(join(given, " ")))
        throw StepFailed("the device does not understand this");
}

static void expectCall(const StepWords &given)
{
    const auto &calls = Android::ofThisRun().calls;
    if (std::ranges::none_of(calls,
                             [&](const std::string &call) { return call.find(given[0]) != call.npos; }))
        throw StepFailed(calls.empty() ? "nothing was called" : "the last call was " + calls.back());
}

static void fillPurse(const StepWords &given)
{
    // Adding a half before the cut rounds to whole cents: 1.15 * 100 falls just short of 115 as a
    // double, and would otherwise become 114.
    Android::ofThisRun().servers.fillPurse(int(toDouble(given[0]).value_or(0) * 100 + 0.5));
}

static const StepWord words[] = {
    {"purse", "DOLLARS", fillPurse},
    {"adverts", "YES-OR-NO",
     [](const StepWords &given) { Servers::screenAdsAfterDays = given[0] == "yes" ? 0 : Servers::never; },
     StepWord::Outside},
    {"pauses", "YES-OR-NO", [](const StepWords &given) { Servers::wantsPauses = given[0] == "yes"; },
     StepWord::Outside},
    {"device", "COMMAND METHOD [TEXT...]", scriptDevice, StepWord::Outside},
    {"called", "TEXT", expectCall, StepWord::Check},
};

} // namespace stand_in
