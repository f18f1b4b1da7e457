/*
 * Filters a preference store, held as an XML document with one element for each entry, by the
 * owner of the entry, and moves chosen entries between stores. On the way out rmInvalidKeys drops
 * what does not travel and seals the rest. On the way in rewriteArchiveAnd first erases the
 * travelling entries of this store and then writes those of the document. takeEntries and
 * eraseEntries do the same between two stores with the caller's choice of owners. A store is read
 * through the file it flushes to, but changed through its own methods.
 */
#include "sdk/cloud/travelling_preferences.h"
#include "engine/core/log.h"
#include "engine/store/files.h"
#include "engine/store/preferences.h"
#include "engine/store/seal.h"
#include "engine/text/encodings.h"
#include "engine/text/numbers.h"
#include "sdk/common/blanks.h"
#include <pugixml.hpp>
#include <sstream>

static std::string nameOf(const pugi::xml_node &entry)
{
    return fromUrlText(entry.attribute("name").value());
}

static bool travels(Owner owner)
{
    return owner == Owner::Save || owner == Owner::Installation;
}

// Whose an entry is depends on the device id, and that is taken from the same document as the
// entry. So another device's preferences are judged by the id of that device and not by the one of
// this.
static std::string deviceOf(const pugi::xml_node &store)
{
    return withoutBlanks(fromUrlText(store.find_child_by_attribute("string", "name", "imei").child_value()));
}

bool checkIsXmlFile(const std::string &text)
{
    constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";
    // The bytes of the mark are no blanks, so the search has to start behind them. A text of
    // blanks alone gives npos, which is why npos is tested before text[begin] is read.
    const size_t begin = text.find_first_not_of(" \t\r\n", text.starts_with(byteOrderMark) ? 3 : 0);
    Log::info("checkIsXmlFile 1>> " + std::to_string(text.size()));
    const bool isSound = begin != text.npos && text[begin] == '<' && generationOf(text);
    Log::info(isSound ? "checkIsXmlFile 5>> success" : "checkIsXmlFile 666: it is no whole document");
    return isSound;
}

std::string rmInvalidKeys(const std::string &text)
{
    pugi::xml_document document;
    // Unset counts as 1, so the filter runs unless the preference holds another number. A text
    // that does not parse goes back unchanged.
    if (preferences().getInt("FixLocalArchivesUpload", 1) != 1 || !document.load_string(text.c_str()))
        return text;
    pugi::xml_node store = document.document_element();
    const std::string device = deviceOf(store);
    for (pugi::xml_node entry = store.first_child(), next; entry; entry = next) {
        // Taken before the removal, after which the entry can no longer lead to its neighbour.
        next = entry.next_sibling();
        if (!travels(EntryOwners::of(nameOf(entry), device)))
            store.remove_child(entry);
    }
    std::ostringstream cleaned;
    document.save(cleaned);
    std::string xml = cleaned.str();
    // Comes after the serialising, which writes a new text from the filtered tree.
    closeSeal(xml);
    return xml;
}

static void takeEntry(const pugi::xml_node &entry, Preferences &store)
{
    const std::string name = nameOf(entry), type = entry.name();
    const std::string value = fromUrlText(entry.attribute("value").value());
    // A string is the text of its element, a number sits in the "value" attribute. An int whose
    // value is no number matches no branch and is skipped, as is an element of any other type.
    if (type == "string")
        store.setString(name, fromUrlText(entry.child_value()));
    else if (const auto number = toInt(value); type == "int" && number)
        store.setInt(name, *number);
    else if (const auto decimal = toFloat(value); type == "float" && decimal)
        store.setFloat(name, *decimal);
}

static void takeAll(const pugi::xml_document &from, Preferences &to, const Owners &areAmong)
{
    const std::string device = deviceOf(from.document_element());
    for (const pugi::xml_node entry : from.document_element())
        if (areAmong(EntryOwners::of(nameOf(entry), device)))
            takeEntry(entry, to);
}

static pugi::xml_document entriesOf(Preferences &store)
{
    // Brings the file up to date before it is read. When it cannot be read the document stays
    // empty, and the loops over it do nothing.
    store.flush();
    pugi::xml_document document;
    document.load_string(readFile(store.path()).value_or("").c_str());
    return document;
}

static void eraseAll(const pugi::xml_document &own, Preferences &store, const Owners &areAmong)
{
    const std::string device = deviceOf(own.document_element());
    // The names come from the parsed copy, so erasing from the store does not disturb the loop.
    for (const pugi::xml_node entry : own.document_element())
        if (const std::string name = nameOf(entry); areAmong(EntryOwners::of(name, device)))
            store.erase(name);
}

void eraseEntries(Preferences &store, const Owners &areAmong)
{
    eraseAll(entriesOf(store), store, areAmong);
}

void takeEntries(Preferences &from, Preferences &to, const Owners &areAmong)
{
    // Goes first, so that an entry which only the target has disappears too instead of mixing with
    // the new ones.
    eraseEntries(to, areAmong);
    takeAll(entriesOf(from), to, areAmong);
}

// The device's counters go only once: later they are those since the first save that came.
static void rmInvalidKeysByApi(const pugi::xml_document &own)
{
    static const char *const done = "__fix_cloud_archives__";
    // The mark is set at the end of the first run, and from then on the counters are left alone.
    if (preferences().getInt(done) == 1 || preferences().getInt("FixLocalArchivesDownload", 1) != 1)
        return;
    const std::string device = deviceOf(own.document_element());
    for (const pugi::xml_node entry : own.document_element())
        if (const std::string name = nameOf(entry); EntryOwners::isCounter(name, device))
            preferences().erase(name);
    preferences().setInt(done, 1);
}

// A record that only the replaced save has would stay, and what was paid for it would come back. Older
// versions sent more than what travels.
bool rewriteArchiveAnd(const std::string &text)
{
    Log::info("saveArchiveJson source>>" + toText(text.size()) + " bytes");
    pugi::xml_document document;
    // A document without entries is refused before anything is touched; otherwise the travelling
    // entries would be erased with nothing to take their place.
    if (!document.load_string(text.c_str()) || !document.document_element().first_child())
        return false;
    // The copy is made before the first change, and a failure to flush, read or write it ends the
    // whole attempt.
    const auto own = preferences().flush() ? readFile(preferences().path()) : std::nullopt;
    if (!own || !replaceFile(preferences().path() + ".replaced", *own))
        return false;
    pugi::xml_document replaced;
    replaced.load_string(own->c_str());
    // The erasing must come before the taking, or it would remove new entries that share a name
    // with old ones. What to erase is read from the snapshot, not from the store while it changes.
    return preferences().changeAsWhole([&] {
        rmInvalidKeysByApi(replaced);
        eraseAll(replaced, preferences(), travels);
        takeAll(document, preferences(), travels);
    });
}
