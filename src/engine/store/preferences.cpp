#include "engine/store/preferences.h"

#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/store/files.h"
#include "engine/store/new_entries.h"
#include "engine/store/places.h"
#include "engine/store/seal.h"
#include "engine/text/encodings.h"
#include "engine/text/numbers.h"

#include <cstring>
#include <pugixml.hpp>
#include <system_error>
#include <utility>

Preferences::Preferences(std::string path) : file(std::move(path))
{
    reload();
}

Preferences::~Preferences()
{
    endFrame();
}

template<class T> T Preferences::get(const std::string &name, const T &otherwise) const
{
    const Entry *entry = entries.find(name);
    if (!entry)
        return otherwise;
    const T *fitting = std::get_if<T>(&entry->value);
    return fitting ? *fitting : T();
}

int Preferences::getInt(const std::string &name, int otherwise) const
{
    return get(name, otherwise);
}
float Preferences::getFloat(const std::string &name, float otherwise) const
{
    return get(name, otherwise);
}
std::string Preferences::getString(const std::string &name, const std::string &otherwise) const
{
    return get(name, otherwise);
}

std::string Preferences::asText(const std::string &name) const
{
    const Entry *entry = entries.find(name);
    return entry ? std::visit([](const auto &held) { return toText(held); }, entry->value) : "";
}

template<class T> void Preferences::set(const std::string &name, const T &value)
{
    if (handedOver)
        return;
    if (onNewPreference && !has(name))
        onNewPreference(name);
    Entry &entry = entries[name];
    if (const T *held = std::get_if<T>(&entry.value); !held || *held != value) // else its text can stay
        entry = {value, {}};
}

void Preferences::setInt(const std::string &name, int value)
{
    set(name, value);
}
void Preferences::setFloat(const std::string &name, float value)
{
    set(name, value);
}
void Preferences::setString(const std::string &name, const std::string &value)
{
    set(name, value);
}

void Preferences::leaveText(const std::string &name, const std::string &value)
{
    entries[name] = {value, {}};
}

void Preferences::erase(const std::string &name)
{
    if (!handedOver)
        entries.erase(name);
}
void Preferences::clear()
{
    if (!handedOver)
        entries.clear();
}

void Preferences::endFrame()
{
    if (std::exchange(saveDue, false) && trouble.empty())
        replaceFileSoon(file, nextXml());
}

bool Preferences::flush()
{
    const bool written = trouble.empty() && replaceFile(file, nextXml());
    saveDue = !written;
    return written;
}

bool Preferences::changeAsWhole(const std::function<void()> &change)
{
    auto before = entries;
    change();
    if (flush())
        return true;
    entries = std::move(before);
    return false;
}

void Preferences::reload()
{
    try {
        const NewestVersion newest = readNewest(file, generationOf);
        entries.clear();
        readXml(newest.content);
        generation = newest.generation;
        fellBack = newest.isFallback;
        trouble.clear();
    } catch (const std::system_error &error) {
        if (std::exchange(trouble, error.what()) != error.what())
            Log::error(trouble);
    }
}

// <preferences generation="412" checksum="5d1c09e2a7b3f480">
//     <int name="readold" value="1" />
//     <string name="own">5001_5003</string>
// </preferences>
// Written by hand: escaped names and values hold nothing that XML would need to quote.
static std::string toXml(const std::string &name, const std::variant<int, float, std::string> &value)
{
    const std::string quoted = " name=\"" + toUrlText(name) + '"';
    if (const int *whole = std::get_if<int>(&value))
        return "    <int" + quoted + " value=\"" + toText(*whole) + "\" />\n";
    if (const float *decimal = std::get_if<float>(&value))
        return "    <float" + quoted + " value=\"" + toText(*decimal) + "\" />\n";
    return "    <string" + quoted + '>' + toUrlText(std::get<std::string>(value)) + "</string>\n";
}

std::string Preferences::nextXml()
{
    const std::string head =
        "<?xml version=\"1.0\" encoding=\"utf-8\"?>\n<preferences" + openSeal(++generation) + ">\n";
    constexpr std::string_view tail = "</preferences>\n";
    size_t size = head.size() + tail.size();
    for (auto &[name, entry] : entries) {
        if (entry.xml.empty())
            entry.xml = toXml(name, entry.value);
        size += entry.xml.size();
    }
    std::string xml;
    xml.reserve(size);
    xml += head;
    for (const auto &[name, entry] : entries)
        xml += entry.xml;
    xml += tail;
    closeSeal(xml);
    return xml;
}

void Preferences::readXml(const std::string &xml)
{
    const auto heard = std::exchange(onNewPreference, nullptr);
    pugi::xml_document document;
    document.load_buffer(xml.data(), xml.size());
    for (const pugi::xml_node entry : document.document_element()) {
        const std::string name = fromUrlText(entry.attribute("name").value());
        const char *value = entry.attribute("value").value();
        if (!std::strcmp(entry.name(), "int"))
            setInt(name, toInt(value).value_or(0));
        else if (!std::strcmp(entry.name(), "float"))
            setFloat(name, toFloat(value).value_or(0));
        else if (!std::strcmp(entry.name(), "string"))
            setString(name, fromUrlText(entry.child_value()));
    }
    onNewPreference = heard;
}

static bool isOpen = false;

Preferences &preferences()
{
    static Preferences store(Places::preferencesFile());
    isOpen = true;
    return store;
}

bool finishSaving()
{
    preferences().endFrame();
    return finishWriting() && preferences().readingTrouble().empty();
}

static const Loop::Turn turn(Loop::Screen, [] {
    if (isOpen)
        preferences().endFrame();
});
