#pragma once
#include "engine/core/component.h"
#include "framework/core/m_debug.h"
#include "ui/kit/fwd.h"

struct HeroData;

// Picks three heroes after a defeat. The choice goes nowhere.
class FailManager final : public Component {
public:
    Ref<CellList> failHeroUIList, choicedFailHeroUIList; // the roster, and the three places
    FIELDS(failHeroUIList, choicedFailHeroUIList)

    void created() override;
    void shown() override { refresh(); }

    void ClickChoicedHero(int heroIndex); // takes the hero in, or out again
    void ClickPlace(int place);
    void ClickBtnTryAgin() { MDebug::Log("重试"); }
    void ClickBtnCanael() { MDebug::Log("取消"); }
    OPERATIONS(ClickChoicedHero, ClickPlace, ClickBtnTryAgin, ClickBtnCanael)

private:
    void refresh();
    std::array<std::shared_ptr<HeroData>, 3> choicedFaileHeroDataList;
};
