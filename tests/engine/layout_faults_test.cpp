/*
 * Builds small windows from template text and compares the faults found in them with the expected
 * wording. The helpers put together the markup of one object, and a table pairs such markup with
 * its faults, where an empty string means none. Cases often come as near twins, so that a fault
 * and its harmless neighbour differ in one detail.
 */
#include "engine/steps/layout_faults.h"

#include "engine/core/loop.h"
#include "engine/core/template_reader.h"
#include "engine/text/delimited.h"
#include "engine/ui/canvas.h"

#include <gtest/gtest.h>

// The content is wrapped in an object named W, which is why the expected paths begin with "W/".
// One frame of zero length passes between building and looking. The faults are joined into a
// string before the canvas goes, so nothing returned refers to a destroyed object.
static std::string faultsOfWindow(const std::string &content)
{
    Object &canvas = Object::make("Canvas");
    canvas.add<Canvas>();
    const Object &window = readTemplate("test", "<object name='W'>" + content + "</object>")->copy(&canvas);
    Loop::frame(0);
    const std::string found = join(layoutFaults({&window}), "; ");
    canvas.destroyNow();
    return found;
}

// The inner markup follows the RectTransform, so children come after the object's own components.
static std::string placed(const char *name, const char *at, const char *size, const std::string &inside)
{
    return std::string("<object name='") + name + "' position='" + at + "'><RectTransform size='" + size +
           "'/>" + inside + "</object>";
}

TEST(LayoutFaults, areThoseThatAPlayerWouldSee)
{
    // The same words in the same box change their fault with the attributes: "Set sail now" in 60
    // by 30 overflows, but with cut='true' it is cut.
    const auto text = [](const char *size, const std::string &attributes, const char *at = "0,0") {
        return placed("T", at, size, "<Text " + attributes + "/>");
    };
    // Buttons are 100 wide unless told otherwise. Set 100 apart they just touch, which is no
    // fault; set 80 apart they share 20 and overlap. Info lies wholly inside Card, and that is
    // allowed too.
    const auto button = [](const char *name, const char *at, const char *size = "100,50") {
        return placed(name, at, size, "<Button/>");
    };
    // Order among siblings matters: the frame F comes after the text and lies over it. Moved 100
    // down it hides a part of the text, which is a fault; centred on the text it hides all of it,
    // which is not. The chest is a fault only when moved 60 sideways from its pedestal. In the
    // list, B at -900 is far outside the mask, yet a ScrollView can bring it into sight.
    const std::pair<std::string, const char *> cases[] = {
        {text("200,24", "text='Set sail'") + button("A", "0,100") + button("B", "100,100"), ""},
        {text("60,30", "text='Set sail now'"), "W/T overflows its box: \"Set sail now\""},
        {text("60,30", "text='Set sail now' cut='true'"), "W/T is cut: \"Set sail now\""},
        {text("60,90", "text='Lighthouse'"), "W/T breaks in the middle of a word: \"Lighthouse\""},
        {text("200,30", "text='Set sail'", "-600,0"),
         "W/T is cut by a mask or the screen's edge: \"Set sail\""},
        {text("60,20", "text='Set sail now' bestFit='true'"), "W/T is smaller than 17: \"Set sail now\""},
        {text("200,30", "text='shop_1'"), "W/T shows a bare key: \"shop_1\""},
        {text("200,30", "text='{0} left'"), "W/T shows a bare key: \"{0} left\""},

        {text("200,30", "text='Set sail'") + placed("F", "0,-100", "300,200", "<Image sprite='frame'/>"),
         "W/T lies below W/F: \"Set sail\""},
        {text("200,30", "text='Set sail'") + placed("F", "0,0", "300,200", "<Image sprite='frame'/>"), ""},
        {placed("P", "0,-60", "180,50", "<Image sprite='pedestal'/>") +
             placed("Chest", "60,20", "160,160", "<Image sprite='chest'/>"),
         "W/Chest stands beside its pedestal"},
        {placed("P", "0,-60", "180,50", "<Image sprite='pedestal'/>") +
             placed("Chest", "0,20", "160,160", "<Image sprite='chest'/>"),
         ""},

        {button("A", "0,0") + button("B", "80,0"), "W/A overlaps W/B"},
        {button("A", "620,0"), "W/A lies off the screen, or is cut by a mask"},
        {button("A", "0,0") + placed("Dot", "0,0", "10,10", "<Image/>"),
         "W/A is out of the keyboard's reach"},
        {placed("A", "0,60", "100,50", "<Image sprite='button-main'/><Button/><GoldButton/>") +
             placed("Other", "0,-60", "100,50",
                    "<Ambience/><Image sprite='button-main'/><Button/><GoldButton/>"),
         "W/A is gold, but enter presses another"},
        {button("Card", "0,0", "300,300") + button("Info", "90,110"), ""},
        {button("A", "0,0") + placed("Page", "0,0", "600,400", "<Image/>" + button("B", "20,0")), ""},
        {placed("List", "0,0", "200,100",
                "<ScrollView/><Mask/>" + button("A", "0,0") + button("B", "0,-900")),
         ""},
    };
    // The whole string is compared, so a surplus fault fails a case just as a lacking one does.
    for (const auto &[content, faults] : cases)
        EXPECT_EQ(faultsOfWindow(content), faults) << content;
}
