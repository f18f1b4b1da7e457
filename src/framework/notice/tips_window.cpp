/*
 * Shows toasts, a question window and pop-ups for achievements and equipment. A toast that is no
 * longer active is used again, and a new one is copied only when all are busy. Just one question
 * is open at a time: CreatPopWindow shows it or puts it in waiting, and BtnSure closes it, runs
 * the chosen answer and then asks the next. The queue is shared by the whole file, not held by the
 * window.
 */
#include "framework/notice/tips_window.h"
#include "engine/core/stepping.h"
#include "engine/stage/crossing.h"
#include "engine/ui/image.h"
#include "engine/ui/key_steering.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"
#include "framework/text/language_manager.h"

#include <deque>

COMPONENT(TipsWindow)

static void setText(const Ref<Object> &object, const char *path, const std::string &text)
{
    const Ref<Object> child = object->find(path);
    const Ref<Text> label = child->get<Text>();
    label->set(text);
}

// --- Toasts

// As wide as its words, until they take a second line.
static void fitToast(const Object &toast)
{
    constexpr float widest = 860;
    constexpr Vec2 around{44, 18};
    const Ref<Text> words = toast.find("tip")->get<Text>();
    const Vec2 size = words->preferredSize(widest);
    // Words of 200.4 by 30 give a toast of 245 by 48. Rounding up keeps a lost fraction from
    // forcing another line.
    toast.get<RectTransform>()->setSize(Vec2{std::ceil(size.x), std::ceil(size.y)} + around);
}

void TipsWindow::CreatTips(const std::string &s)
{
    Ref<Object> toast = JudgeActive();
    if (!toast)
        toast = newToast();
    setText(toast, "tip", s);
    // Must follow the new words, as the size is taken from them.
    fitToast(*toast);
    toast->setActive(true);
}

Ref<Object> TipsWindow::JudgeActive() const
{
    for (const Ref<Object> &toast : tipsList)
        if (!toast->isActive())
            return toast;
    return nullptr;
}

Ref<Object> TipsWindow::newToast()
{
    // Kept in the list, so that JudgeActive can give it out again once it is inactive.
    return tipsList.emplace_back(gameTips->copy(&object()));
}

// --- The question

// Asked while another was open. Each comes to its answer.
struct WaitingQuestion {
    // Kept beside the action so that a repeated message can be recognised.
    std::string words;
    TipsWindow::Action ask;
};
static std::deque<WaitingQuestion> waiting;

void TipsWindow::CreatPopWindow(const std::string &content, Action Sure, Action Cancel, bool closePopPanel)
{
    // The fifth argument leads to the next overload, which takes the words as they are and ignores
    // both flags.
    CreatPopWindow(withLineBreaks(content), std::move(Sure), std::move(Cancel), closePopPanel, false);
}

void TipsWindow::CreatPopWindow(const std::string &content, Action Sure, Action Cancel, bool, bool)
{
    CreatPopWindow(content, LanguageManager::GetText("kqe_53"), LanguageManager::GetText("kqe_52"),
                   std::move(Sure), std::move(Cancel));
}

void TipsWindow::CreatPopWindow(const std::string &content, const std::string &rightName,
                                const std::string &leftName, Action Sure, Action Cancel)
{
    const bool isQuestion = Sure || Cancel; // else it only tells the player something
    const Ref<Text> words = GameWindow->find("Content")->get<Text>();
    if (GameWindow->isActive()) {
        // A mere message that is already open or waiting is not queued again. A question always
        // is, even with the same words, because its answers are its own.
        const bool isToldAnyway =
            words->text() == content || std::ranges::count(waiting, content, &WaitingQuestion::words);
        if (isQuestion || !isToldAnyway)
            waiting.push_back(
                {content, [=, this] { CreatPopWindow(content, rightName, leftName, Sure, Cancel); }});
        return;
    }
    words->set(content);
    // The height depends on the words, so they are set first.
    fitQuestion();
    rightButton->set(rightName);
    leftButton->set(leftName);
    // Enter alone never says yes.
    rightButton->object().parent()->getOrAdd<DearButton>().setEnabled(isQuestion);
    // The parameters hide the members of the same name, hence the class name in front.
    TipsWindow::Sure = std::move(Sure);
    TipsWindow::Cancel = std::move(Cancel);
    Crossing::begin();
    GameWindow->setActive(true);
    isHaveWindow = true;
}

// Most are short. The goods of several orders make a long list.
void TipsWindow::fitQuestion()
{
    constexpr float least = 190, most = 490, around = 160;
    const Ref<Text> words = GameWindow->find("Content")->get<Text>();
    // Words 100 high get 190 and a box of 350; words 600 high get 490 and a box of 650.
    const float height = std::clamp(words->preferredHeight(words->rect().size().x), least, most);
    words->rect().setHeight(height);
    GameWindow->find("Box")->get<RectTransform>()->setHeight(height + around);
}

void TipsWindow::BtnSure(bool isSure)
{
    // A second press after the window has closed does nothing, so no answer runs twice.
    if (!GameWindow || !GameWindow->isActive())
        return;
    Crossing::begin();
    // Closed before the answer runs: a question asked by the answer then finds the window free and
    // opens at once instead of joining the queue.
    GameWindow->setActive(false);
    isHaveWindow = false;
    if (const Action chosen = isSure ? Sure : Cancel) // a copy: it may ask the next question
        guarded(*this, chosen);
    // If the answer opened a question, those waiting stay until that one is answered too.
    if (GameWindow->isActive() || waiting.empty()) // what follows from an answer comes first
        return;
    // Moved out and removed before it runs, so the queue no longer holds this question when it
    // opens.
    const Action ask = std::move(waiting.front().ask);
    waiting.pop_front();
    ask();
}

// --- The other pop-ups

void TipsWindow::CreatAchievementWindow(const std::string &content)
{
    setText(AchievementWindow, "Parent/Title", content);
    AchievementWindow->setActive(true);
    AchievementWindow->find("Parent")->setActive(true);
    isHaveWindow = true;
}

void TipsWindow::BtnASure(bool isOpenAchieve)
{
    AchievementWindow->setActive(false);
    isHaveWindow = false;
    // Told last, so a listener that opens another window does not have isHaveWindow cleared after
    // it.
    achievementAnswered(isOpenAchieve);
}

void TipsWindow::OpenEquWindow(bool IsOpen, const std::shared_ptr<EquipmentData> &NewEqu)
{
    EquWindow->setActive(IsOpen);
    // Closing, or opening without equipment, leaves newEqu as it was and tells no listener.
    if (!IsOpen || !NewEqu)
        return;
    newEqu = NewEqu;
    equipmentShown(*newEqu);
}

void TipsWindow::hidden()
{
    // The icon is emptied on hiding, so it needs its sprite set anew before it is next seen.
    if (equipIcon)
        equipIcon->setSprite({});
}
