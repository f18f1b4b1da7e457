#pragma once
#include "economy/shop/summons.h"
#include "engine/core/component.h"
#include "ui/kit/fwd.h"

// One kind of stone, with the summons that it pays and the video that gives one.
class SummonAltar final : public Component {
public:
    int single = 0; // its pack; the one for ten follows
    Ref<ModelStand> stand;
    Ref<Cost> stones, one, ten;
    Ref<Object> hintPoint, chest, closedFace, openFace, video;
    Ref<Countdown> freeColdDown;
    Ref<Text> videoText;
    FIELDS(single, stand, stones, one, ten, hintPoint, chest, closedFace, openFace, video, freeColdDown,
           videoText)

    void shown() override;
    void frame() override;
    void ClickChect(); // turns it over: its back tells the odds
    void ReSetChectBox();
    OPERATIONS(ClickChect, ReSetChectBox)

private:
    std::optional<bool> wasFree;
};

// The shop's first page, where heroes are summoned.
class AllChectManager final : public Component, public Summons {
public:
    Ref<Text> remainTimesText;
    Ref<Object> lesson;
    std::string teach;
    FIELDS(remainTimesText, lesson, teach)

    void frame() override { RefreshUI(); }
    void shown() override { RefreshUI(); }

    void BtnOfMeridianCall(int typeId);
    void BtnOfPreview(int id);
    void BtfofGzsAD() { watch(StoneVideo::light); }
    void BtfofSyAD() { watch(StoneVideo::shining); }
    void RecordTeach20();
    void BtnOfTeach();
    OPERATIONS(BtnOfMeridianCall, BtnOfPreview, BtfofGzsAD, BtfofSyAD, RecordTeach20, BtnOfTeach)

private:
    void RefreshUI();
    static void watch(const StoneVideo &video);
};
