/*
 * Keeps values in the preference store under encoded names, each made of the key and the saved
 * device identifier. Numbers pass through the text versions both when saved and when read.
 */
#include "sdk/common/player_utils.h"
#include "engine/device/device.h"
#include "engine/store/preferences.h"
#include "engine/text/numbers.h"
#include "sdk/common/scrambler.h"

std::string LPlayerUtils::GetSavedImei()
{
    std::string imei = preferences().getString("imei");
    // The identifier is stored at first use because every entry name is built from it: if it
    // changed later, older entries would no longer be found.
    if (imei.empty()) {
        imei = Device::identifier();
        preferences().setString("imei", imei);
        preferences().save();
    }
    return imei;
}

std::string LPlayerUtils::GetKey(const std::string &key)
{
    return LMD5Code::Encode(key + GetSavedImei());
}

bool LPlayerUtils::HasKey(const std::string &key)
{
    return preferences().has(GetKey(key));
}

void LPlayerUtils::Save(const std::string &key, const std::string &value)
{
    preferences().setString(GetKey(key), LMD5Code::Encode(value));
    preferences().save();
}

void LPlayerUtils::Save(const std::string &key, int value)
{
    Save(key, toText(value));
}

void LPlayerUtils::Save(const std::string &key, float value)
{
    Save(key, toText(value));
}

std::string LPlayerUtils::GetString(const std::string &key, const std::string &otherwise)
{
    const std::string own = GetKey(key);
    return preferences().has(own) ? LMD5Code::Decode(preferences().getString(own)) : otherwise;
}

int LPlayerUtils::GetInt(const std::string &key, int otherwise)
{
    // The default takes the same way through text as a stored value. A stored text that is no
    // number gives 0, not the default.
    return toInt(GetString(key, toText(otherwise))).value_or(0);
}

float LPlayerUtils::GetFloat(const std::string &key, float otherwise)
{
    return toFloat(GetString(key, toText(otherwise))).value_or(0);
}
