#include "features/union/union_seeder.h"
#include "engine/core/draws.h"
#include "engine/store/files.h"
#include "engine/text/delimited.h"
#include "engine/text/encodings.h"
#include "engine/text/numbers.h"
#include "engine/web/http.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "inventory/heroes/line_up.h"
#include "sdk/domestic/l_qorvane.h"
#include <algorithm>

COMPONENT(UnionSeeder)

static constexpr const char *seededIcon = "头像1";

void UnionSeeder::CreatUnion(Text UnionName, Text icon, Text uid, UnionManager::Action action)
{
    if (!HubState::AllowTestButton)
        return;
    const Http::Form query = {{"unlock", "1"},
                              {"singing", singing},
                              {"app_id", "307"},
                              {"versionCode", "30"},
                              {"name", UnionName},
                              {"icon", icon},
                              {"fighting", toText(LineUp::GetMaxTotalPower())},
                              {"guid", uid},
                              {"channel_id", LQorvane::Instance() ? LQorvane::Instance()->chanelId : ""}};
    std::vector<std::string> pairs;
    for (const auto &[name, value] : query)
        pairs.push_back(name + '=' + toUrlText(value));
    const std::string path = address + "/astalliance/createAlliance";
    MDebug::Log(path); // the query holds the secret
    Http::get(path + '?' + join(pairs, "&"), [action](const Http::Answer &answer) { action(answer.body); });
}

void UnionSeeder::ReadFile(const std::string &path)
{
    std::string lines = readFile(path).value_or("");
    std::erase(lines, '\r');
    str = split(lines, "\n");
    std::erase(str, "");
}

void UnionSeeder::TestUnion()
{
    ReadFile(uidFile);
    const std::string name = toText(Draws::below(8'000'000, 8'999'999));
    CreatUnion(name, seededIcon, toText(Draws::below(8'000'000, 8'999'999)), unions::logReply);
}

void UnionSeeder::Create100Union()
{
    TestUnion();
    for (int i = 0; i < 100 && !str.empty(); ++i) {
        const int line = Draws::below(0, std::min(int(str.size()), 1000));
        CreatUnion("uniont_" + toText(i), seededIcon, str[size_t(line)], unions::logReply);
    }
    MDebug::Log("finish");
}
