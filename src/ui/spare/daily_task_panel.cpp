// The older form of the daily tasks, with five rows. No window name stands for it.
#include "engine/ui/toggle.h"
#include "framework/core/m_debug.h"
#include "ui/events/daily_ways.h"
#include "ui/events/event_kit.h"
#include "ui/kit/kit.h"
#include "windows/ui_manager_base.h"

// Draws one row: the name, sign and window come from the mode's way, progress and permission from
// the row. A mode that may not be joined shows the reason in place of the button.
static void showDailyMode(EventCard &card, DailyMode mode, const DailyTasks::Row &row)
{
    card.show(text(wayTo(mode).name), {}, row.progress);
    Image &sign = *card.object().find("Middle/Sign")->get<Image>();
    sign.setSprite(wayTo(mode).sign);
    sign.setMaterial(DailyTasks::isOpen(mode) ? "" : "grey");
    row.mayJoin ? card.showAction(text("kit_go")) : card.showWaiting(whyNotToday(mode));
}

// shown() draws the rows from a fixed list of modes, and a press finds its mode in that same list
// by the row's index.
class DailyTaskPanelManager final : public Component, public DailyTasks {
public:
    Ref<CellList> rows;
    Ref<Text> infoText;
    FIELDS(rows, infoText)

    void shown() override
    {
        rows->fill<EventCard>(
            five, [](EventCard &card, DailyMode mode) { showDailyMode(card, mode, olderRowOf(mode)); });
        ShowTaskInfo();
    }
    void ButtonOfClickJoin(int flag)
    {
        // The cast turns a negative index into a huge one, so one comparison covers both ends: -1
        // and 5 are both refused. Permission is asked for afresh, since it may have changed after
        // the row was drawn; a refusal redraws the panel.
        if (size_t(flag) >= std::size(five) || !olderRowOf(five[flag]).mayJoin)
            return shown();
        MDebug::Log("daily task: " + std::string(toText(wayTo(five[flag]).window)));
        Close();
        UIManagerBase::Instances->OpenPanel(wayTo(five[flag]).window);
    }
    void Close() { object().setActive(false); }
    void CheckIsRefreshInfo() { ShowTaskInfo(); }
    OPERATIONS(ButtonOfClickJoin, Close, CheckIsRefreshInfo)

private:
    using enum DailyMode;
    // The order is that of the rows on screen: row 1 is Guard for the drawing, the press and the
    // info text alike.
    static constexpr DailyMode five[] = {Tower, Guard, Airport, Prison, HeroTrial};

    void ShowTaskInfo()
    {
        // If several toggles are on, the last one decides the text; if none is, the old text
        // stays.
        for (int row = 0; row < rows->count(); ++row)
            if (rows->cell<Object>(row).find("Middle/Info")->get<Toggle>()->isOn())
                infoText->set(text(wayTo(five[row]).name));
    }
};
COMPONENT(DailyTaskPanelManager)
