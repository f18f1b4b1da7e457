#include "shell/player_names.h"
#include "data/save/m_player_prefs.h"
#include "data/save/profile.h"
#include "engine/core/draws.h"
#include "engine/text/utf8.h"
#include "framework/text/text.h"
#include "inventory/pay.h"
#include "sdk/domestic/l_qorvane.h"
#include <algorithm>

static bool fitsInName(char32_t sign)
{
    const auto isIn = [sign](char32_t first, char32_t last) { return sign >= first && sign <= last; };
    return isIn(U'一', U'龥') || isIn('a', 'z') || isIn('A', 'Z') || isIn('0', '9') || sign == ',';
}

int PlayerNames::renamePrice()
{
    return MPlayerPrefs::GetInt(SAVE_CHANGE_NAME) == 0 ? 0 : 200;
}

std::string PlayerNames::refusalOf(const std::string &name)
{
    constexpr size_t fewestBytes = 6, mostBytes = 18;
    const std::u32string signs = toCodePoints(name);
    if (const auto bad = std::ranges::find_if_not(signs, fitsInName); bad != signs.end())
        return text("pvp_127") + toUtf8(std::u32string(bad, std::find_if(bad, signs.end(), fitsInName)));
    if (name.size() < fewestBytes)
        return text("pvp_128");
    if (name.size() > mostBytes)
        return text("pvp_129");
    return name == PlayerDataManager::Instance().Player.PlayerName ? text("pvp_130") : "";
}

bool PlayerNames::rename(const std::string &name)
{
    constexpr int renameService = 100008;
    if (renamePrice() > 0 && !pay({{Currencies::Diamond, renamePrice()}}, PayPurpose::buying(renameService)))
        return false;
    PlayerDataManager::Instance().SavePlayerName(name);
    MPlayerPrefs::SetInt(SAVE_CHANGE_NAME, 1);
    renamed();
    return true;
}

void PlayerNames::settleRequests()
{
    const std::string taken = LQorvane::Instance()->NickName();
    for (const OpenRequests::Note &name : asked.overdue())
        if (asked.strikeOff(name.id) && name.id == taken)
            rename(taken);
}

void PlayerNames::CheckName()
{
    PlayerDataManager &profile = PlayerDataManager::Instance();
    std::u32string signs = toCodePoints(profile.Player.PlayerName);
    std::erase_if(signs, std::not_fn(fitsInName));
    const std::string name = signs.empty() ? toText(Draws::upTo(100, 998)) : toUtf8(signs);
    if (name != profile.Player.PlayerName)
        profile.SavePlayerName(name);
}
