#include "data/save/m_player_prefs.h"
#include "data/save/careful_reading.h"
#include "data/save/save_key.h"
#include "engine/text/ordered_map.h"
#include "sdk/cloud/entry_owners.h"
#include "sdk/common/player_utils.h"

static std::optional<std::string> read(const std::string &text, std::string)
{
    return text;
}
static std::optional<int> read(const std::string &text, int)
{
    return toInt(text);
}
static std::optional<float> read(const std::string &text, float)
{
    return toFloat(text);
}

// There are no escapes: a separator in one text would damage all others.
static std::string withoutSeparators(const std::string &value)
{
    return plain(value, ";=");
}

static std::string onDevice(const std::string &key, const std::string &)
{
    return withoutSeparators(preferences().getString(key));
}
static int onDevice(const std::string &key, int)
{
    return preferences().getInt(key);
}
static float onDevice(const std::string &key, float)
{
    return preferences().getFloat(key);
}

static void leaveOnDevice(const std::string &key, const std::string &value)
{
    preferences().setString(key, value);
}
static void leaveOnDevice(const std::string &key, int value)
{
    preferences().setInt(key, value);
}
static void leaveOnDevice(const std::string &key, float value)
{
    preferences().setFloat(key, value);
}

// All values of one type, "name=value" between semicolons.
template<class T> struct Entry {
    const char *const key;
    OrderedMap<std::string, T> values;

    void load()
    {
        values.clear();
        for (auto &[name, value] : readRecords(key, ";", named))
            values[name] = std::move(value);
        dropIf([](const std::string &name, const T &value) {
            const Owner owner = EntryOwners::of(name, preferences().getString("imei"));
            const bool isDevices = owner == Owner::Device || owner == Owner::Installation;
            if (isDevices && !preferences().has(name)) // some versions kept it in the save
                leaveOnDevice(name, value);
            return isDevices;
        });
    }
    void dropIf(const auto &isOver)
    {
        std::vector<std::string> names;
        for (const auto &[name, value] : values)
            if (isOver(name, value))
                names.push_back(name);
        for (const std::string &name : names)
            values.erase(name);
        if (!names.empty())
            save();
    }
    static std::optional<std::pair<std::string, T>> named(const std::string &pair)
    {
        const size_t equals = pair.find('=');
        if (equals != pair.npos)
            if (auto value = read(pair.substr(equals + 1), T()))
                return std::pair(pair.substr(0, equals), std::move(*value));
        return {};
    }
    std::string text() const
    {
        std::vector<std::string> pairs;
        for (const auto &[name, value] : values)
            pairs.push_back(name + '=' + toText(value));
        return join(pairs, ";");
    }
    void save() const { SaveDataManager::SaveData(key, text()); }

    T get(const std::string &name, const T &otherwise)
    {
        if (const T *value = values.find(name))
            return *value;
        if (!preferences().has(name))
            return otherwise;
        values[name] = onDevice(name, T());
        preferences().erase(name);
        save();
        return values[name];
    }
    void set(const std::string &name, const T &value)
    {
        values[name] = value;
        save();
    }
};

struct Entries {
    Entry<std::string> texts{SaveKey::SAVE_PREFS_DATA[0], {}};
    Entry<int> numbers{SaveKey::SAVE_PREFS_DATA[1], {}};
    Entry<float> decimals{SaveKey::SAVE_PREFS_DATA[2], {}};
};

static bool yetRead = false;

static Entries &entries()
{
    static Entries all;
    if (!yetRead) {
        yetRead = true;
        all.texts.load();
        all.numbers.load();
        all.decimals.load();
    }
    return all;
}

std::string MPlayerPrefs::GetString(const std::string &key, const std::string &otherwise)
{
    return entries().texts.get(key, otherwise);
}

int MPlayerPrefs::GetInt(const std::string &key, int otherwise)
{
    return entries().numbers.get(key, otherwise);
}

float MPlayerPrefs::GetFloat(const std::string &key, float otherwise)
{
    return entries().decimals.get(key, otherwise);
}

void MPlayerPrefs::SetString(const std::string &key, const std::string &value, bool)
{
    entries().texts.set(key, withoutSeparators(value));
}

void MPlayerPrefs::SetInt(const std::string &key, int value)
{
    entries().numbers.set(key, value);
}
void MPlayerPrefs::SetFloat(const std::string &key, float value)
{
    entries().decimals.set(key, value);
}

bool MPlayerPrefs::HasKey(const std::string &key)
{
    const Entries &all = entries();
    return all.texts.values.contains(key) || all.numbers.values.contains(key) ||
           all.decimals.values.contains(key) || LPlayerUtils::HasKey(key) || preferences().has(key);
}

void MPlayerPrefs::DeleteKey(const std::string &key, bool)
{
    preferences().erase(key); // the first day's reset comes before an older version's values have moved
    Entries &all = entries();
    if (all.texts.values.erase(key))
        all.texts.save();
    else if (all.numbers.values.erase(key))
        all.numbers.save();
    else {
        all.decimals.values.erase(key);
        all.decimals.save();
    }
}

void MPlayerPrefs::DeleteKeys(const std::function<bool(const std::string &)> &areAmong)
{
    const auto isOver = [&](const std::string &name, const auto &) { return areAmong(name); };
    Entries &all = entries();
    all.texts.dropIf(isOver);
    all.numbers.dropIf(isOver);
    all.decimals.dropIf(isOver);
}

void MPlayerPrefs::ResetData()
{
    yetRead = false;
}

std::string MPlayerPrefs::get30String()
{
    return entries().texts.text();
}
std::string MPlayerPrefs::get31String()
{
    return entries().numbers.text();
}
std::string MPlayerPrefs::get32String()
{
    return entries().decimals.text();
}
