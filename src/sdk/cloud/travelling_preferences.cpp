#include "sdk/cloud/travelling_preferences.h"
#include "engine/core/log.h"
#include "engine/store/files.h"
#include "engine/store/preferences.h"
#include "engine/store/seal.h"
#include "engine/text/encodings.h"
#include "engine/text/numbers.h"
#include "sdk/common/blanks.h"
#include "sdk/common/open_requests.h"
#include "sdk/common/scrambler.h"
#include "sdk/common/today.h"
#include <algorithm>
#include <pugixml.hpp>
#include <sstream>

static std::string nameOf(const pugi::xml_node &entry)
{
    return fromUrlText(entry.attribute("name").value());
}

// The SDK's own records have scrambled names that end with the device's identifier.
static bool isDeviceRecord(std::string name, const std::string &device)
{
    static constexpr std::string_view kinds[] = {"itemNum",         "itemLevel",      "highestScore",
                                                 "highestDistance", "L_Pay_TotalPay", "pay_success_times_"};
    if (!name.ends_with(device))
        return false;
    name.resize(name.size() - device.size());
    const std::string paidOn = "L_Pay_TodayPay_";
    if (name.starts_with(paidOn)) // what was paid today still counts on the other device
        return name != paidOn + todaysName();
    return std::ranges::any_of(kinds, [&](std::string_view kind) { return name.starts_with(kind); });
}

static bool staysBehind(const pugi::xml_node &entry, const std::string &device)
{
    const std::string name = nameOf(entry), type = entry.name();
    const auto holds = [&](const char *part) { return name.find(part) != std::string::npos; };
    if (name.starts_with("Screenmanager") || OpenRequests::isEntry(name))
        return true;
    if (type == "int")
        return holds("_pushitem_") || name.starts_with("position_") || name == uploadUnderWay;
    return type == "string" && (holds("pushitem") || isDeviceRecord(LMD5Code::Decode(name), device));
}

static std::string deviceOf(const pugi::xml_node &store)
{
    return withoutBlanks(fromUrlText(store.find_child_by_attribute("string", "name", "imei").child_value()));
}

bool checkIsXmlFile(const std::string &text)
{
    constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";
    const size_t begin = text.find_first_not_of(" \t\r\n", text.starts_with(byteOrderMark) ? 3 : 0);
    Log::info("checkIsXmlFile 1>> " + std::to_string(text.size()));
    const bool isSound = begin != text.npos && text[begin] == '<' && generationOf(text);
    Log::info(isSound ? "checkIsXmlFile 5>> success" : "checkIsXmlFile 666: it is no whole document");
    return isSound;
}

std::string rmInvalidKeys(const std::string &text)
{
    pugi::xml_document document;
    if (preferences().getInt("FixLocalArchivesUpload", 1) != 1 || !document.load_string(text.c_str()))
        return text;
    pugi::xml_node store = document.document_element();
    const std::string device = deviceOf(store);
    for (pugi::xml_node entry = store.first_child(), next; entry; entry = next) {
        next = entry.next_sibling();
        if (staysBehind(entry, device))
            store.remove_child(entry);
    }
    std::ostringstream cleaned;
    document.save(cleaned);
    std::string xml = cleaned.str();
    closeSeal(xml);
    return xml;
}

// The other save takes the place of this one. A record that only this one has would stay, and what was paid
// for it would come back. The device's own entries go only once: later they are those that came with the
// save.
static void rmInvalidKeysByApi(const std::string &ownFile)
{
    static const char *const done = "__fix_cloud_archives__";
    const bool keepsDevice =
        preferences().getInt(done) == 1 || preferences().getInt("FixLocalArchivesDownload", 1) != 1;
    pugi::xml_document own;
    own.load_string(ownFile.c_str());
    const std::string device = deviceOf(own.document_element());
    for (const pugi::xml_node entry : own.document_element())
        if (const std::string name = nameOf(entry);
            name != done && !OpenRequests::isEntry(name) && !(keepsDevice && staysBehind(entry, device)))
            preferences().erase(name);
    if (!keepsDevice)
        preferences().setInt(done, 1);
}

static void takeEntry(const pugi::xml_node &entry)
{
    const std::string name = nameOf(entry), type = entry.name();
    const std::string value = fromUrlText(entry.attribute("value").value());
    if (type == "string")
        preferences().setString(name, fromUrlText(entry.child_value()));
    else if (const auto number = toInt(value); type == "int" && number)
        preferences().setInt(name, *number);
    else if (const auto decimal = toFloat(value); type == "float" && decimal)
        preferences().setFloat(name, *decimal);
}

bool rewriteArchiveAnd(const std::string &text)
{
    Log::info("saveArchiveJson source>>" + toText(text.size()) + " bytes");
    pugi::xml_document document;
    if (!document.load_string(text.c_str()) || !document.document_element().first_child())
        return false;
    const auto own = preferences().flush() ? readFile(preferences().path()) : std::nullopt;
    if (!own || !replaceFile(preferences().path() + ".replaced", *own))
        return false;
    return preferences().changeAsWhole([&] {
        rmInvalidKeysByApi(*own);
        for (const pugi::xml_node entry : document.document_element())
            takeEntry(entry);
    });
}
