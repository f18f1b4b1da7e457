/*
 * Tests the window that shows short notices, questions and achievements. The window is a single
 * shared instance; the fixture destroys its object after each test, so no question or notice is
 * carried over. Tests open something through the window, answer it with a button or with BtnSure,
 * and compare the texts on show and the string in which the chosen answers leave their mark.
 * Questions are shown one at a time, and isHaveWindow stays true as long as one is open.
 */
#include "engine/ui/canvas.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "framework/notice/tips_window.h"
#include "framework/notice/toast.h"
#include "support/pass.h"
#include <gmock/gmock.h>

namespace {

class Notices : public testing::Test {
protected:
    TipsWindow &tips = TipsWindow::Instance();
    std::string answers;

    ~Notices() override { tips.object().destroyNow(); }

    TipsWindow::Action answer(const char *text)
    {
        // The answer appends to the fixture's string, so a test sees which answers ran, in what
        // order and how often. The pointer is kept, not the characters, so pass a literal.
        return [this, text] { answers += text; };
    }
    std::string textOf(const char *path) { return tips.object().find(path)->get<Text>()->text(); }
    void press(const char *path) { tips.object().find(path)->get<Button>()->click(); }
    std::vector<std::string> toasts()
    {
        std::vector<std::string> shown;
        // The window's children are not all notices. Hidden ones and those without a "tip" are
        // passed over, which leaves the texts a player can see.
        for (const Object *child : tips.object().children())
            if (const Object *tip = child->isShown() ? child->find("tip") : nullptr)
                shown.push_back(tip->get<Text>()->text());
        return shown;
    }
};

} // namespace

TEST_F(Notices, toastsAreSeenBesideEachOtherAndUsedAgain)
{
    for (const char *text : {"a", "b", "b", "c"})
        tips.CreatTips(text);
    EXPECT_THAT(toasts(), testing::UnorderedElementsAre("a", "b", "b", "c"));
    const int parts = tips.object().childCount();
    // The notices get a moment to move apart. Sorted by height, neighbours must then be at least
    // one notice's height from each other.
    pass(0.1f);
    std::vector<float> places;
    for (const Toast *toast : tips.object().getAllBelow<Toast>())
        places.push_back(toast->get<RectTransform>()->onCanvas().y);
    std::ranges::sort(places);
    const float high = tips.object().getBelow<Toast>()->get<RectTransform>()->size().y;
    for (size_t i = 1; i < places.size(); ++i)
        EXPECT_GE(places[i] - places[i - 1], high);

    pass(5);
    EXPECT_EQ(toasts(), std::vector<std::string>{});
    tips.CreatTips("d");
    EXPECT_EQ(toasts(), std::vector<std::string>{"d"});
    // The number of children has not grown, so the new notice uses one of the four that have run
    // out.
    EXPECT_EQ(tips.object().childCount(), parts);
}

TEST_F(Notices, questionRunsTheChosenAnswerOnce)
{
    // The source holds a backslash and an n, two characters. Called like this, the window turns
    // them into a line break; the variant with captions further down leaves them as they are.
    tips.CreatPopWindow("one\\ntwo", answer("ok "), answer("cancel "), true);
    EXPECT_EQ(textOf("Question/Content"), "one\ntwo");
    EXPECT_TRUE(TipsWindow::isHaveWindow);
    press("Question/Box/Answers/OK");
    EXPECT_EQ(answers, "ok ");
    EXPECT_FALSE(TipsWindow::isHaveWindow);

    tips.BtnSure(false); // the back key, with no question to answer
    EXPECT_EQ(answers, "ok ");

    // The first action is null because only the second button is pressed here. The earlier "ok "
    // stays in the string, so an answer that ran twice would show.
    tips.CreatPopWindow("one\\ntwo", "Buy", "Leave", nullptr, answer("left "));
    EXPECT_EQ(textOf("Question/Content"), "one\\ntwo");
    EXPECT_EQ(textOf("Question/Box/Answers/OK/Caption"), "Buy");
    press("Question/Box/Answers/Cancel");
    EXPECT_EQ(answers, "ok left ");
}

TEST_F(Notices, aLongQuestionGetsATallBox)
{
    const auto height = [&](const std::string &words) {
        tips.CreatPopWindow(words, nullptr);
        const float shown = tips.object().find("Question/Box")->get<RectTransform>()->size().y;
        // The question has to be answered before the next is measured, since a second one would
        // only wait behind it.
        tips.BtnSure(true);
        return shown;
    };
    const float usual = height("sure?");
    EXPECT_GT(height("1\n2\n3\n4\n5\n6\n7\n8\n9\n10"), usual + 60);
    // After a tall question the box must shrink back and not keep its size.
    EXPECT_EQ(height("sure?"), usual);
}

TEST_F(Notices, anAnswerMayAskTheNextQuestion)
{
    // The first answer opens a question while its own is still being closed. The closing must not
    // take the new one with it, so the window is still open and shows the new text.
    tips.CreatPopWindow(
        "sure?", [&] { tips.CreatPopWindow("really?", answer("yes"), nullptr, true); }, nullptr, true);
    tips.BtnSure(true);
    EXPECT_TRUE(TipsWindow::isHaveWindow);
    EXPECT_EQ(textOf("Question/Content"), "really?");
    tips.BtnSure(true);
    EXPECT_EQ(answers, "yes");
}

TEST_F(Notices, aQuestionWaitsForItsTurnAndKeepsItsAnswer)
{
    // The question asked from within an answer comes before those already waiting: "sure?" follows
    // "moved", and "news" and "buy?" come after it. The repeated "news" is dropped, and "buy?"
    // keeps its own answers although it was asked long before it is shown.
    tips.CreatPopWindow(
        "moved", [&] { tips.CreatPopWindow("sure?", answer("sure ")); }, answer("no "));
    tips.CreatPopWindow("news", nullptr);
    tips.CreatPopWindow("news", nullptr); // once is enough
    tips.CreatPopWindow("buy?", answer("bought "), answer("left "));
    std::string asked;
    // The text is read before BtnSure answers the question, and that brings up the next one. The
    // loop ends when none is left.
    for (; TipsWindow::isHaveWindow; tips.BtnSure(true))
        asked += textOf("Question/Content") + " ";
    EXPECT_EQ(asked, "moved sure? news buy? ");
    EXPECT_EQ(answers, "sure bought ");
}

TEST_F(Notices, achievementAsksWhereToGo)
{
    bool opens = false;
    // The flag starts out false, so it can only become true if the button sends that value through
    // the event.
    TipsWindow::achievementAnswered.listen(tips, [&](bool open) { opens = open; });
    tips.CreatAchievementWindow("First win");
    EXPECT_EQ(textOf("Achievement/Parent/Title"), "First win");
    press("Achievement/Parent/Go");
    EXPECT_TRUE(opens);
    EXPECT_FALSE(TipsWindow::isHaveWindow);
}
