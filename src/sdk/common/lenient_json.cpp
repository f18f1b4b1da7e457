/*
 * Parses the answers of services with a builder of its own and reads single values from them, with
 * a default for what is missing. A text that does not parse or is nested too deeply becomes null,
 * and a lookup in null finds the shared null again, so lookups can be nested without a test
 * between them. The number readers all go through optString and parse its text, so 5 and "5" read
 * alike.
 */
#include "sdk/common/lenient_json.h"

#include "engine/text/numbers.h"

#include <nlohmann/json.hpp>
#include <unordered_map>

// Deep enough for every service; writing a value back recurses once a level.
static constexpr size_t maxDepth = 200;

// Lookups that find nothing return a reference to this one, so it has to outlive their callers and
// must stay null.
static const Json none;

static const Json &valueOf(const Json &object, std::string_view key)
{
    if (!object.is_object())
        return none;
    auto found = object.find(key);
    return found == object.end() ? none : *found;
}

namespace {
// Builds what the library would, but in a time that grows with the text alone: for each new member the
// library looks at all others of its object. Ends at what is nested too deeply.
class Builder {
public:
    Json built;

    bool null() { return add(nullptr); }
    bool boolean(bool value) { return add(value); }
    bool number_integer(std::int64_t value) { return add(value); }
    bool number_unsigned(std::uint64_t value) { return add(value); }
    bool number_float(double value, const std::string &) { return add(value); }
    bool string(std::string &value) { return add(std::move(value)); }
    bool binary(Json::binary_t &) { return false; }
    bool start_array(size_t) { return open(Json::array()); }
    bool start_object(size_t) { return open(Json::object()); }
    bool end_array() { return close(); }
    bool end_object()
    {
        // Twins are united once, when the object is complete, and before close() takes it off the
        // levels.
        uniteTwins(levels.back()->get_ref<Json::object_t &>());
        return close();
    }
    bool key(std::string &name)
    {
        // Appended without a search for the same name. The null holds the place until place()
        // hands it out for the member's value.
        levels.back()->get_ref<Json::object_t &>().emplace_back(std::move(name), nullptr);
        return true;
    }
    bool parse_error(size_t, const std::string &, const nlohmann::detail::exception &) { return false; }

private:
    Json &place()
    {
        if (levels.empty())
            return built;
        Json &around = *levels.back();
        // In a list the next value is a new element at the end; in an object it belongs to the
        // member whose key came last.
        return around.is_array() ? around.emplace_back() : around.get_ref<Json::object_t &>().back().second;
    }
    bool add(Json value)
    {
        place() = std::move(value);
        return true;
    }
    bool open(Json empty)
    {
        // The pointers stay valid because a list or object grows only while it is the innermost,
        // when no pointer to one of its elements is held.
        levels.push_back(&(place() = std::move(empty)));
        // The 200th level is still accepted; the 201st gives false, which ends the parsing, and
        // parse returns null.
        return levels.size() <= maxDepth;
    }
    bool close()
    {
        levels.pop_back();
        return true;
    }

    // Of members with the same name the last one counts, in the place of the first.
    static void uniteTwins(Json::object_t &members)
    {
        // For {"a":1,"b":2,"a":3} this holds two names for three members, with "a" pointing at 3,
        // and the result is {"a":3,"b":2}.
        std::unordered_map<std::string_view, Json *> latest;
        for (auto &[name, value] : members)
            latest[name] = &value;
        if (latest.size() == members.size())
            return;
        Json::object_t united;
        // extract takes the name out, so its second appearance finds nothing and is left out. The
        // names are copied and not moved, since the keys of latest are views of them.
        for (const auto &[name, value] : members)
            if (const auto found = latest.extract(name))
                united.emplace_back(name, std::move(*found.mapped()));
        members = std::move(united);
    }

    std::vector<Json *> levels; // the lists and objects around the next value
};
} // namespace

static Json parse(std::string_view text)
{
    Builder builder;
    return Json::sax_parse(text, &builder) ? std::move(builder.built) : Json();
}

Json JsonHelper::ParseToJson(std::string_view text)
{
    Json value = parse(text);
    return value.is_object() ? value : Json();
}

Json JsonHelper::ParseToJsonList(std::string_view text)
{
    Json value = parse(text);
    return value.is_array() ? value : Json();
}

int JsonExtension::optInt(const Json &object, std::string_view key, int otherwise)
{
    return toInt(optString(object, key, "")).value_or(otherwise);
}

std::int64_t JsonExtension::optLong(const Json &object, std::string_view key, std::int64_t otherwise)
{
    return toLong(optString(object, key, "")).value_or(otherwise);
}

float JsonExtension::optFloat(const Json &object, std::string_view key, float otherwise)
{
    return toFloat(optString(object, key, "")).value_or(otherwise);
}

std::string JsonExtension::optString(const Json &object, std::string_view key, const std::string &otherwise)
{
    const Json &value = valueOf(object, key);
    // A member that is there but null counts as missing.
    return value.is_null() ? otherwise : textOf(value);
}

int statusOf(std::string_view answer, int otherwise)
{
    return optInt(ParseToJson(answer), "status", otherwise);
}

const Json &JsonExtension::optJson(const Json &object, std::string_view key)
{
    const Json &value = valueOf(object, key);
    return value.is_object() ? value : none;
}

const Json &JsonExtension::optArray(const Json &object, std::string_view key)
{
    const Json &value = valueOf(object, key);
    return value.is_array() ? value : none;
}

double asWritten(float price)
{
    // The way through text drops the float's rounding error, which a plain conversion to double
    // would keep.
    return toDouble(shortestText(price)).value_or(0);
}

std::string textOf(const Json &value)
{
    if (value.is_string())
        return value.get<std::string>();
    if (value.is_number_float())
        return shortestText(value.get<double>());
    // Written on one line, with letters beyond ASCII left as they are. Bytes that are no valid
    // UTF-8 are replaced, where the library would otherwise throw.
    return value.dump(-1, ' ', false, Json::error_handler_t::replace);
}
