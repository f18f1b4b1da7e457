/*
 * Fills the frame around the running festival: its place, name, countdown and tab labels come from
 * the current look and activity list, and each tab shows one page template. _OnEnable rebuilds all
 * of it, and runs again on a new day if another festival has taken over. Labels, dots and Select
 * each fetch the activity list anew, so a tab number is only a position in that list. While
 * isPlaying is set, the shown page cannot change.
 */
#include "ui/events/festival_center.h"
#include "data/clock/time_data_manager.h"
#include "data/tables/table_text.h"
#include "engine/steps/steps.h"
#include "engine/text/delimited.h"
#include "engine/ui/ambience.h"
#include "features/events/festival.h"
#include "inventory/support_offer.h"
#include "ui/kit/kit.h"
#include "windows/ui_manager_base.h"

WINDOW(FestivalActivity_CenterManager, FestivalCenter_Window)

using events::Festivals;

// Rows are found by the number of CurActivity, so their order is part of the contract. A number
// past the end, or a negative one, which turns into a huge size_t, gets the row of 国庆. That
// fallback is not checked itself, so it must stay within the table.
const events::FestivalLook &events::festivalLook()
{
    static constexpr FestivalLook looks[] = {
        {"festival_name_0", "harbour", "dragon", "Tobiah"},
        {"festival_name_1", "shop", "melon", "Moss"},
        {"festival_name_2", "hilltop", "fireworks", "Pepper"},
        {"festival_name_3", "snow", "fir-tree", "Ilvane"},
        {"festival_name_4", "festival", "lantern", "Tansy"},
        {"festival_name_5", "town", "tulip", "Vellora"},
    };
    const size_t festival = size_t(Festivals::CurActivity);
    return looks[festival < std::size(looks) ? festival : size_t(EnumFestival::国庆)];
}

void FestivalActivity_CenterManager::openAt(int page)
{
    if (!Festivals::HaveActivity())
        return toast("vmpr_65");
    // Stored before the window opens, because _OnEnable reads it to select the tab.
    DefaltIndex = page;
    UIManagerBase::Instances->OpenPanel(PanelName::FestivalCenter_Window);
}

void FestivalActivity_CenterManager::_OnEnable()
{
    // The result is dropped on purpose. The call has to precede the capture of CurFestival and the
    // reading of the look below.
    Festivals::HaveActivity(); // the next one may have begun since the menu looked
    whileShown(events::onChange, [this] { SetRedPoint(); });
    // Or it would still sell what the next festival lacks.
    whileShown(TimeDataManager::newDay, [this, shown = Festivals::CurFestival] {
        // The captured value is the festival at opening time, so a new day within the same
        // festival changes nothing here.
        if (!Festivals::isInFestival() || Festivals::CurFestival == shown)
            return;
        isPlaying = false; // a wheel that still turns would hold its page
        _OnEnable();
    });
    parseField(events::festivalLook().place, get<Ambience>()->place);
    festivalName->set(text(events::festivalLook().name));
    remainTime->runUntil(Festivals::endTime);
    RefreshButtonName();
    Select(DefaltIndex);
    SetRedPoint();
}

void FestivalActivity_CenterManager::_OnDisable()
{
    // Ends the visit before onChange fires, so that listeners run with the visit already over.
    SupportOffer::endVisit();
    events::onChange();
}

static std::string labelOf(const Activity &page)
{
    // The table holds a backslash and an n as two characters; splitting there and joining with a
    // real line break gives a label of two lines.
    return join(split(tableText(page.BtnName), "\\n"), "\n");
}

void FestivalActivity_CenterManager::RefreshButtonName()
{
    const auto pages = Festivals::CurrentActivityList();
    // Runs over the tabs of the window, not over the pages, so that surplus tabs are withdrawn:
    // with four pages and six tabs, tabs 4 and 5 are not offered.
    for (int tab = 0; tab < giftButton->object().childCount(); ++tab) {
        giftButton->setOffered(tab, size_t(tab) < pages.size());
        if (size_t(tab) < pages.size())
            giftButton->tab(tab).getBelow<Text>(true)->set(labelOf(*pages[size_t(tab)]));
    }
}

void FestivalActivity_CenterManager::SetRedPoint()
{
    const auto pages = Festivals::CurrentActivityList();
    for (int tab = 0; tab < std::min(int(pages.size()), giftButton->object().childCount()); ++tab) {
        // Dots are asked for by activity ID, since the same page can sit on another tab in another
        // festival.
        const auto page = EnumFestivalActivity(pages[size_t(tab)]->ID);
        giftButton->setDot(tab, Festivals::CheckActivityRedPoint(page),
                           page == EnumFestivalActivity::特惠礼包);
    }
}

// A page is made once, also when the next festival has it at another place.
void FestivalActivity_CenterManager::Select(int tab)
{
    const auto pages = Festivals::CurrentActivityList();
    // If the page is held or there are no pages, chosen keeps its value, and the last line puts
    // the highlight back on the old tab.
    if (!isPlaying && !pages.empty()) {
        chosen = size_t(tab) < pages.size() ? tab : 0;
        std::vector<std::string> &known = panelParent->templates;
        const std::string path = tableText(pages[size_t(chosen)]->PanelName);
        if (std::ranges::count(known, path) == 0)
            known.push_back(path);
        // The index in templates need not be the tab: if the list was empty and tab 2 is opened
        // first, its page gets index 0.
        panelParent->show(int(std::ranges::find(known, path) - known.begin()));
    }
    giftButton->choose(chosen);
}

void FestivalActivity_CenterManager::HideSelf()
{
    staysOpen ? toast("kqe_318") : HidePanelSelf();
}

// For the pages that no festival of the demo has. The first tab is theirs.
static const StepWord festivalPageWord("festival-page", "TEMPLATE [TAB]", [](const StepWords &given) {
    // The window must exist when this step runs, since its instance is dereferenced at once.
    FestivalActivity_CenterManager &centre = *FestivalActivity_CenterManager::Instance();
    centre.giftButton->choose(0);
    if (given.size() > 1)
        centre.giftButton->tab(0).getBelow<Text>(true)->set(given[1]);
    Pages &pages = *centre.panelParent;
    pages.templates.push_back(given[0]);
    pages.show(int(pages.templates.size()) - 1);
});
