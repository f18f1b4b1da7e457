// Refusals, notices and questions to the player: short toasts, and the pop-up with an OK and a cancel button.
// Stands in the UI scene, with its pop-ups below it.
#pragma once
#include "engine/core/event.h"
#include "framework/core/single_mono.h"
#include <functional>

class Image;
class Text;
struct EquipmentData;

class TipsWindow final : public SingleMono<TipsWindow> {
public:
    using Action = std::function<void()>;

    void CreatTips(const std::string &s);
    Ref<Object> JudgeActive() const; // a toast that has been read, or none

    // A question with the usual captions. "\n" written out in the text breaks the line.
    void CreatPopWindow(const std::string &content, Action Sure, Action Cancel = nullptr,
                        bool closePopPanel = true);
    // The same with the text as it stands.
    void CreatPopWindow(const std::string &content, Action Sure, Action Cancel, bool closePopPanel,
                        bool isPay);
    void CreatPopWindow(const std::string &content, const std::string &rightName, const std::string &leftName,
                        Action Sure, Action Cancel);
    // The answer: of the pop-up's buttons and of the back key. Nothing happens while no question is asked.
    void BtnSure(bool isSure);

    // An achievement was reached. The answer tells whether the player wants to see it.
    void CreatAchievementWindow(const std::string &content); // spare
    void BtnASure(bool isOpenAchieve);
    static inline Event<bool> achievementAnswered;

    // A new piece of equipment; without one, the piece that was shown last.
    void OpenEquWindow(bool IsOpen, const std::shared_ptr<EquipmentData> &NewEqu = nullptr);
    static inline Event<const EquipmentData &> equipmentShown; // for whoever knows its icon and its frame
    void BtnClick(bool IsSure) { equipmentAnswered(IsSure); }
    static inline Event<bool> equipmentAnswered;

    static inline bool isHaveWindow = false; // the 3D scene behind ignores taps meanwhile
    static inline Action Sure, Cancel;       // of the last question

    Ref<Object> gameTips; // the pattern of a toast, which hides itself when it has been read
    Ref<Object> GameWindow;
    Ref<Text> rightButton, leftButton;
    Ref<Object> AchievementWindow;
    Ref<Object> EquWindow;
    Ref<Image> equipIcon;
    std::shared_ptr<EquipmentData> newEqu;

    void hidden() override;

    FIELDS(gameTips, GameWindow, rightButton, leftButton, AchievementWindow, EquWindow, equipIcon)
    OPERATIONS(BtnSure, BtnASure, BtnClick)

private:
    Ref<Object> newToast();
    void fitQuestion();

    std::vector<Ref<Object>> tipsList;
};
