#pragma once
#include "data/stages/dialogue_data_manager.h"
#include "framework/core/back_hold.h"
#include "framework/core/state.h"
#include "ui/kit/fwd.h"

// Tells the story of a stage, a line for each press, with its speaker at the left or at the right. Meanwhile
// the game stands still.
class DialogueSystem final : public Component {
public:
    enum Point { BeforeFight = 0, AfterFight = 1 };
    static inline Ref<DialogueSystem> Instance;
    static inline bool isPlayingDialogue = false;

    // A stage's lines, above all windows. Then `end` runs: at once, when there are none.
    static void PlayDialougue(int point, std::function<void()> end = nullptr,
                              int stage = HubState::CurrentLevel);
    static std::string getRoleName(const std::string &key); // empty for one who has none

    void BeginDialogue(int id, int point, std::function<void()> end);
    void BtnOfNextDialoge();

    struct Speaker {
        Ref<Object> Self;
        Ref<ModelStand> Model;
        Ref<Text> ModelName;
        FIELDS(Self, Model, ModelName)

        void show(const DialogueData &line) const;
    };
    Speaker ModelLeft, ModelRight;
    Ref<Text> DialogueContext;
    Ref<Object> BG; // takes the presses

    void created() override { Instance = this; }
    void frame() override;
    FIELDS(ModelLeft, ModelRight, DialogueContext, BG)
    OPERATIONS(BtnOfNextDialoge)

private:
    void StartDialogue();
    void finish();

    DialogueDataManager::Lines diaList;
    size_t CurrentDialogue = 0;
    std::function<void()> DiaOver;
    TimeHold time;
    BackHold backKey;
};
