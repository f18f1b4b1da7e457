/*
 * Brings the game up to its running hub for the tests of the shell. The constructor of HubRun
 * builds an asset folder, fills it with blank windows where the real classes are not registered,
 * loads the first scene and passes frames until the hub reports its first run. Tests then drive
 * the game and use passUntil or finishLoading to wait for it. What is costly to read is registered
 * through readAhead at the end.
 */
#pragma once

#include "data/clock/time_data_manager.h"
#include "data/tables/data_manager.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "engine/draw/font.h"
#include "engine/media/clip.h"
#include "engine/store/places.h"
#include "framework/battle/game_manager.h"
#include "framework/text/language_manager.h"
#include "shell/hub/ui_game_manager.h"
#include "stand_in/device/android.h"
#include "support/pass.h"
#include "support/plain_assets.h"
#include "windows/panel.h"
#include "windows/ui_manager_base.h"

#include <fstream>

// One class serves under the name of every window that addBlanks adds, so it can hold nothing that
// belongs to a single window.
struct BlankWindow final : Panel {
    void BtnExit() { UIGameManager::ExitLevel(false); }
    OPERATIONS(BtnExit)
};

// The game from its first scene on. Tests below the floor of the real windows have blank ones.
struct HubRun {
    // Both members are built before the constructor's body, so the log catches the loading too and
    // the device is there before the first scene asks for it.
    Log::Capture log;
    stand_in::Android android{Places::dataFolder() + "/servers.json"};

    // Up to the frame in which the hub first runs.
    HubRun()
    {
        stand_in::Servers::wantsPauses = false; // as in files of steps: all videos, from the first day on
        const fs::path assets = Places::dataFolder() + "/assets";
        // Links cannot be made over existing ones, so the folder of an earlier run has to go
        // first.
        fs::remove_all(assets);
        fs::create_directories(assets / "windows");
        // The windows folder is made as a real one and not linked, because addBlanks writes files
        // into it, which would otherwise land in the shared assets.
        for (const auto &entry : fs::directory_iterator(plainAssets()))
            if (entry.path().filename() != "windows")
                fs::create_symlink(entry, assets / entry.path().filename());
        for (const auto &file : fs::directory_iterator(fs::absolute("assets/windows")))
            if (ClassInfo::find(file.path().stem().string()))
                fs::create_symlink(file, assets / "windows" / file.path().filename());
        // Must be set before addBlanks, which writes below this folder.
        Resources::folder = assets;
        using enum PanelName;
        addBlanks({Cover, MainPanel, TollgatePanel, FightPanel, SuccessPanel, NormalFailPanel, PVPEndPanel,
                   SelectDefaultRole, Setting_Window, DailyActivity_Window});

        // Being static, it can be set by a listener without captures and outlives the constructor.
        static bool runs = false;
        UIGameManager::firstRun.listen([] { runs = true; });
        Scene::load("first");
        passUntil([] { return runs; });
        // A Friday morning. It is set only after the hub runs, so tests start from the same moment
        // however long loading took.
        TimeDataManager::setNowTime({2024, 1, 5, 8, 0, 0});
    }

    static void addBlanks(std::initializer_list<PanelName> windows)
    {
        for (const PanelName window : windows) {
            const std::string name(toText(window));
            // A name that is already registered keeps its class.
            if (ClassInfo::find(name))
                continue;
            ClassInfo::add(classInfo<BlankWindow>(), toText(window));
            std::ofstream(Resources::folder + "/windows/" + name + ".xml")
                << "<object><RectTransform/><" << name << "/></object>";
        }
    }
    static void passUntil(const std::function<bool()> &holds)
    {
        // The condition is asked before the first frame, so nothing passes if it holds already.
        // After 5000 steps of 0.05 seconds, 250 seconds of game time, the wait throws instead of
        // hanging the test.
        for (int frame = 0; !holds(); ++frame)
            frame < 5000 ? pass(0.05f) : throw std::runtime_error("waited in vain");
    }
    static void finishLoading()
    {
        passUntil([] { return !GameManager::Instance().isLoading; });
    }
    static UIManagerBase &windows() { return *UIManagerBase::Instances; }
    static std::string fullWindow()
    {
        const Object *shown = windows().JudgeHaveNormalPanel();
        return shown ? shown->name() : "";
    }
    bool called(const std::string &text) const
    {
        return std::ranges::any_of(android.calls,
                                   [&](const auto &call) { return call.find(text) != call.npos; });
    }
};

// What each run begins with.
inline void readHub()
{
    LanguageManager::useRows(LanguageConfigType::林岚的表, &DataManager::LanguageXmlConfigdata.all());
    LanguageManager::useRows(LanguageConfigType::UI显示的文字, &DataManager::LanguageCommonConfigdata.all());
    Typeface::standard().advance(U'船', 1, false); // opens the font
    SoundClip::named("lanterns");
    std::vector<std::string> templates = {"scenes/first", "scenes/UIScene"};
    // A window without a registered class is left out of the templates.
    for (const std::string window : {"Cover", "MainPanel"})
        if (ClassInfo::find(window))
            templates.push_back("windows/" + window);
    readPlainAssets(templates);
}
// __BASE_FILE__ names the source being compiled and not this header, so each test file that
// includes it registers readHub under a key of its own while the program starts.
static const auto hubIsReadAhead = readAhead().emplace(__BASE_FILE__, readHub);
