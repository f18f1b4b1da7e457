// How templates write the enumerations of the records.
#include "engine/core/enum_names.h"
#include "combat/records/skills.h"

bool parseField(std::string_view text, AttackType &type)
{
    static constexpr std::string_view names[] = {"Phys", "Magic"};
    return parseName(names, text, type);
}

bool parseField(std::string_view text, HurtType &type)
{
    static constexpr std::string_view names[] = {"NormalHurt", "FlyHurt", "None", "OnlyEnemyHurt", "AllHurt"};
    return parseName(names, text, type);
}

bool parseField(std::string_view text, SkillType &type)
{
    static constexpr std::string_view names[] = {"", // they count from 1
                                                 "HurtSkill",  "BuffSkill",    "TeamSkill",     "DeadSkill",
                                                 "AddHpSkill", "PassiveSkill", "ConditionSkill"};
    return parseName(names, text, type);
}

bool parseField(std::string_view text, SharkType &type)
{
    static constexpr std::string_view names[] = {
        "NormalShark", "BlackSceen",     "CloseBlackSceen", "TimeScaleSlow",   "TimeRest",
        "ViewChange",  "MotionBlurOpen", "MotionBlurClose", "OpenUIeffectEmo", "OpenUIeffectTianshi",
        "Nothing0",    "Nothing1",       "SceneEffectOpen", "SceneEffectClose"};
    if (text == "OpenOrinthUIbackground" || text == "100")
        type = SharkType::OpenOrinthUIbackground;
    else if (text == "CloseOrinthUIbackground" || text == "101")
        type = SharkType::CloseOrinthUIbackground;
    else
        return parseName(names, text, type);
    return true;
}

void formatField(AttackType type, std::string &out)
{
    formatField(int(type), out);
}

void formatField(HurtType type, std::string &out)
{
    formatField(int(type), out);
}

void formatField(SkillType type, std::string &out)
{
    formatField(int(type), out);
}

void formatField(SharkType type, std::string &out)
{
    formatField(int(type), out);
}
