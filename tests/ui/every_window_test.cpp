#include "data/tables/load_datas.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/core/scene.h"
#include "engine/store/places.h"
#include "framework/core/state.h"
#include "stand_in/device/android.h"
#include "ui/main_menu/main_panel_manager.h"
#include "windows/ui_manager_base.h"
#include <gtest/gtest.h>

// A window is covered from the day on which its class exists.
TEST(EveryWindow, OpensAndCloses)
{
    stand_in::Android android(Places::dataFolder() + "/servers.json");
    Scene::load("first");
    const auto isReady = [] {
        return UIManagerBase::Instances && UIManagerBase::Instances->find(PanelName::Cover);
    };
    for (int frame = 0; frame < 3000 && !isReady(); ++frame)
        Loop::frame(1.f / 60);
    ASSERT_TRUE(isReady());

    TutorialState::TutorialPlaying = true; // or some would not open, or close since their event is over
    int opened = 0;
    for (const PanelName name : allPanelNames()) {
        if (!ClassInfo::find(toText(name)))
            continue;
        ++opened;
        MainPanelManager::IsExistence = true; // or the journey would not stay
        const Log::Capture log;
        UIManagerBase::Instances->OpenPanel(name);
        Loop::frame(1.f / 60);
        const Object *window = UIManagerBase::Instances->find(name);
        EXPECT_TRUE(window && window->isShown()) << toText(name) << '\n' << log.text;
        // Gaps of its template, and errors of its hooks, which name its place.
        for (const std::string &fault : {std::string("gaps"), "Root/" + std::string(toText(name))})
            EXPECT_EQ(log.text.find(fault), std::string::npos) << toText(name) << '\n' << log.text;
        UIManagerBase::Instances->HidePanel(name);
    }
    EXPECT_GT(opened, 3);
}
