#pragma once
#include "features/stages/sweeps.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

// What a button's sweeps take.
class SweepPrice final : public Component {
public:
    Ref<Text> caption;
    Ref<Cost> energy, tickets;
    FIELDS(caption, energy, tickets)

    void show(const std::string &words, int sweeps);
    void showRun(); // as many as there are tries
};

// Asks whether to sweep once or ten times. Opened by the stage entry window.
class WarningSweepmanager final : public BasePanel<WarningSweepmanager> {
public:
    static void OnShow(std::shared_ptr<const MapData> mapData) { Sweeps::SweepMapData = std::move(mapData); }
    static void ask(std::shared_ptr<const MapData> stage); // behind the spinner

    Ref<Text> sweepNumTxt, stageName;
    Ref<SweepPrice> One, Ten;
    Ref<CellList> finds;
    FIELDS(sweepNumTxt, stageName, One, Ten, finds)

    void _OnEnable() override;
    void ClickOneSweep();
    void ClickTenSweep();
    void ClickClose() { HidePanelSelf(); }
    OPERATIONS(ClickOneSweep, ClickTenSweep, ClickClose)
};

// What one sweep gave.
class SweepRow final : public Component {
public:
    Ref<Text> number;
    Ref<CellList> goods;
    FIELDS(number, goods)

    void show(const Sweeps::Loot &loot);
};

// Shows what a sweep gave, or a run of them row by row, and then their sum. The run lasts only while the
// player sees it.
class SweepResultsManager final : public BasePanel<SweepResultsManager>, public Sweeps {
public:
    // Of SweepMapData: behind the spinner, and then in this window. False, after telling the player what
    // lacks.
    static bool sweep(SweepKind wanted);
    // Its answer may come so late that the player is in a fight or at another sweep: then nothing is shown.
    static void sweepForVideo(const std::shared_ptr<const MapData> &stage, TOLLGATE_MODE of);

    Ref<Text> sweepNumTxt, SweepChapterName;
    Ref<SweepRow> SweepOneParents;
    Ref<CellList> SweepTenPatents;
    Ref<Cost> ticketsLeft;
    Ref<Tabs> views;               // of a run: the sum, or each sweep
    Ref<Object> LoadMask, further; // further: what a video's sweep doesn't offer
    Ref<SweepPrice> sweepOneButton, sweepTenButton;
    FIELDS(sweepNumTxt, SweepChapterName, SweepOneParents, SweepTenPatents, ticketsLeft, views, LoadMask,
           further, sweepOneButton, sweepTenButton)

    void _OnEnable() override;
    void _OnDisable() override;
    void ClickOneSweep() { again(SweepKind::One); }
    void ClickTenSweep() { again(SweepKind::Ten); }
    void ClickClose() { HidePanelSelf(); }
    void ChooseView() { refresh(); }
    void OnPointDown(int cell); // spare, as the next one: a find that is held tells its name
    void OnPointUp(int cell);   // spare
    OPERATIONS(ClickOneSweep, ClickTenSweep, ClickClose, ChooseView, OnPointDown, OnPointUp)

private:
    void refresh();
    void again(SweepKind wanted);
    Routine run();
    bool ClickSweepTen(); // a step of the run; false when the next sweep can't be paid
};
