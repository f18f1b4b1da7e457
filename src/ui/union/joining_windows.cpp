// The way into a union: finding one, or founding one.
#include "engine/core/draws.h"
#include "engine/text/amounts.h"
#include "engine/ui/gold_button.h"
#include "framework/core/m_debug.h"
#include "framework/notice/tips_window.h"
#include "inventory/heroes/line_up.h"
#include "shell/awaited.h"
#include "shell/hub/displays.h"
#include "ui/union/union_window.h"
#include <algorithm>

class UnionItemInfo final : public Component {
public:
    Ref<Image> icon;
    Ref<Text> Name, rolename, level, id, num, power;
    Ref<GoldButton> Join;
    FIELDS(icon, Name, rolename, level, id, num, power, Join)

    void show(const UnionInof &info, bool isAdvised)
    {
        Join->means = isAdvised ? GoldButton::Best : GoldButton::Enough;
        unions::showIcon(*icon, info.icon);
        Name->set(info.name);
        rolename->set(text("union_led_by", info.role_name.empty() ? info.ownerId : info.role_name));
        level->set(text("union_row_level", info.level));
        id->set(text("union_id") + " " + toText(info.id));
        num->set(toText(info.current_count) + '/' + toText(info.total_count));
        power->set(amountText(info.fighting_limit));
        // A limit equal to the player's power still passes, as it does in list(): with a power of
        // 5000, a limit of 5000 keeps the usual colour and 5001 turns Bad.
        power->setColor(info.fighting_limit > LineUp::GetMaxTotalPower() ? Theme::Bad : Theme::Text);
    }
};
COMPONENT(UnionItemInfo)

// Lists and searches unions for a player who has none. Opened by the main menu.
class SearchGameUnionPanel final : public unions::Window<SearchGameUnionPanel>, public UnionSearch {
public:
    Ref<InputField> InputFieldIDName;
    Ref<Toggle> hideFullUnion;
    Ref<CellList> UnionMemberList;
    FIELDS(InputFieldIDName, hideFullUnion, UnionMemberList)

    void _OnEnable() override
    {
        isClick.end();
        fetchAll();
    }

    void BtnOfSearchUnion()
    {
        RefreshCount = 0;
        const std::string wanted = InputFieldIDName->text();
        if (wanted.empty())
            return fetchAll();
        SearchResultList.clear();
        // Both requests below must belong to the same wish, so it is raised once, before either is
        // sent. Their answers then add up in SearchResultList, while answers to older requests are
        // dropped.
        ++wish;
        search(UnionManager::GET_UNION_NAME, wanted);
        // A name may itself be a number, so digits are looked up both ways. "42" is searched as a
        // name and as an id, but "42a" and "-42" only as a name, and so are digits from which
        // toInt gets no value.
        if (wanted.find_first_not_of("0123456789") == std::string::npos && toInt(wanted))
            search(UnionManager::GET_UNION_ID, wanted);
    }

    void BtnOfChangeTwentyUnion()
    {
        // Makes the answers still under way outdated, so that none of them replaces the batch
        // listed next.
        ++wish;
        GetTwentyUnion(hideFullUnion->isOn()) ? list(twentyUnionList) : fetchAll();
    }

    void OnClickJoinUnion(int row)
    {
        // The cast turns a negative row into a huge number, so this one comparison refuses both
        // ends. A second click is ignored until the first application is answered.
        if (size_t(row) >= listed.size() || isClick)
            return;
        isClick.begin();
        const int id = listed[size_t(row)].id;
        MDebug::Log("unionId:" + toText(id));
        UnionManager::ApplyJoinUnion(id, LineUp::GetMaxTotalPower(),
                                     hear<URLbackInfo>([this, id](const URLbackInfo &reply) {
                                         isClick.end();
                                         if (!reply.isGoodOrTold())
                                             return;
                                         if (reply.data)
                                             return unions::travelToUnion(id);
                                         toast("kqe_331");
                                     }));
    }

    void BtnOfCreateAnUnion() { ShowPanel(PanelName::CreateUnion_Window); }
    void BtnOfGoBackMainPanel() { ShowPanel(PanelName::MainPanel); }
    OPERATIONS(BtnOfSearchUnion, BtnOfChangeTwentyUnion, OnClickJoinUnion, BtnOfCreateAnUnion,
               BtnOfGoBackMainPanel)

private:
    void list(const std::vector<UnionInof> &infos)
    {
        // Row numbers refer to this copy. OnClickJoinUnion looks the row up here, so a later
        // change to AllUnion or twentyUnionList cannot make a click join another union.
        listed = infos;
        // The first that takes the player in at once.
        const auto advised = std::ranges::find_if(listed, [](const UnionInof &info) {
            // The union needs a free place, no approval and a limit within reach. When none
            // qualifies, advised is the end of listed, which no row's position equals, so no row
            // is marked.
            return !info.isFull() && info.need_approve == 0 &&
                   info.fighting_limit <= LineUp::GetMaxTotalPower();
        });
        UnionMemberList->fill<UnionItemInfo>(listed, [&](UnionItemInfo &row, const UnionInof &info, int i) {
            row.show(info, advised == listed.begin() + i);
        });
    }

    // The answer to an earlier wish does not disturb the list of the latest.
    template<class Model, class Show> UnionManager::Action forThisWish(Show show)
    {
        // wish is copied when the request is made, so whoever asks has to raise it first. If a
        // search goes out as wish 5 and fetchAll then makes it 6, the search's answer finds 5
        // against 6 and is dropped.
        return hear<Model>([this, show, asked = wish](const Model &reply) {
            if (asked == wish)
                show(reply);
        });
    }

    void fetchAll()
    {
        ++wish;
        const auto take = [this](const UnionJsonAll &reply) {
            if (!reply.isGoodOrTold())
                return;
            AllUnion = reply.infos;
            MDebug::Log("AllUnion:" + toText(AllUnion.size()));
            // A short list is shown whole. Otherwise GetTwentyUnion has to supply a batch, and if
            // it cannot, the unions are fetched once more. RefreshCount goes from 0 to 1 then, and
            // a second failure finds 1 < 1 false, so the calls cannot go round for ever.
            if (AllUnion.size() < twenty)
                list(AllUnion);
            else if (GetTwentyUnion(hideFullUnion->isOn()))
                list(twentyUnionList);
            else if (RefreshCount++ < 1)
                fetchAll();
        };
        UnionManager::GetUnionInfo(UnionManager::GET_UNION_ALL, "",
                                   unions::logged("GetUnionMemberInfo:", forThisWish<UnionJsonAll>(take)));
    }

    void search(const char *by, const std::string &wanted)
    {
        // Runs once for each request of a search. Every answer redraws the list, so the first
        // shows its union without waiting for the other, and a search without success leaves an
        // empty list instead of the old rows.
        const auto take = [this](const UnionJsonSingle &reply) {
            if (reply.isGood())
                SearchResultList.push_back(reply.info);
            list(SearchResultList);
        };
        UnionManager::GetUnionInfo(by, wanted, forThisWish<UnionJsonSingle>(take));
    }

    std::vector<UnionInof> SearchResultList, listed; // a row joins the union that it shows
    AwaitedAnswer isClick;
    int RefreshCount = 0, wish = 0;
};
WINDOW(SearchGameUnionPanel, SearchGameUnionPanel)

// Takes a name, an icon and the diamonds for a new union.
class CreateAnUnionWindow final : public unions::Window<CreateAnUnionWindow>, public UnionFounding {
public:
    Ref<Image> UnionIcon;
    Ref<InputField> UnionName;
    Ref<Cost> ConsumDiamond;
    Ref<ModelStand> founder;
    Ref<Object> Joy;
    FIELDS(UnionIcon, UnionName, ConsumDiamond, founder, Joy)
    int RandomIconIndex = 0;

    void _OnEnable() override
    {
        isClick.end();
        RefreshIcon(Draws::below(0, unions::iconCount));
        MDebug::Log("IconString" + unions::iconName(RandomIconIndex));
        ConsumDiamond->show(Currencies::Diamond, BuildUnionPrice);
        // An empty name keeps the price from being ready. The listener covers later typing, and
        // the direct call below covers the text that the field holds already.
        const auto judge = [this](const std::string &name) { ConsumDiamond->setReady(!name.empty()); };
        whileShown(UnionName->changed, judge);
        judge(UnionName->text());
        // at(0) throws when the line-up has no places at all, while a place without a hero gives a
        // null leader and passes nullptr on.
        const auto &leader = LineUp::ToPlayRole.at(0);
        founder->show(leader ? HubDisplays::GetRoleModel(leader->RoleModel) : nullptr);
        Joy->setActive(false);
    }

    // Stores the index while drawing it, so RandomIconIndex, which BtnOfCreateUnion sends, stays
    // the icon on show. ModifyUnionIcon_Window calls this with its choice.
    void RefreshIcon(int index) { unions::sewOn(*UnionIcon, unions::iconName(RandomIconIndex = index)); }
    void BtnOfModifyIcon() { ShowPanel(PanelName::ModifyUnionIcon_Window); }

    void BtnOfCreateUnion()
    {
        if (isClick)
            return;
        // A refused name returns before isClick begins, so the player can correct it and press
        // again.
        if (const std::string refusal = refusalOf(UnionName->text()); !refusal.empty())
            return TipsWindow::Instance().CreatTips(refusal);
        isClick.begin();
        // Success does not end the wait: the button stays blocked through the celebration until
        // ShowUnionUI has its answer.
        found(UnionName->text(), unions::iconName(RandomIconIndex), answer([this](bool isFounded) {
                  if (!isFounded)
                      return isClick.end();
                  isClick.begin(); // now for the union's number
                  Joy->setActive(true);
                  founder->play("Win");
                  DelayAction(0.5f, [this] { ShowUnionUI(); });
              }));
    }
    OPERATIONS(BtnOfModifyIcon, BtnOfCreateUnion)

private:
    void ShowUnionUI()
    {
        // The founding reports only whether it worked, so the new union's number is asked for
        // separately.
        UnionManager::GetUnionID(hear<UnionIDinfo>([this](const UnionIDinfo &reply) {
            isClick.end();
            if (reply.isGood())
                unions::travelToUnion(reply.id);
        }));
    }

    AwaitedAnswer isClick;
};
WINDOW(CreateAnUnionWindow, CreateUnion_Window)

// Chooses the icon for the creation window.
class ModifyUnionIcon_Window final : public unions::Window<ModifyUnionIcon_Window> {
public:
    Ref<CellList> unionIconList;
    Ref<Image> Picture; // the chosen one
    FIELDS(unionIconList, Picture)

    void _OnEnable() override
    {
        const auto founding = CreateAnUnionWindow::Instance();
        ClickChoiceUnionIcon(founding ? founding->RandomIconIndex : 0);
    }

    void ClickChoiceUnionIcon(int index)
    {
        unions::sewOn(*Picture, unions::iconName(CurrentSelectIndex = index));
        // Every cell is filled again, because the mark has to leave the old choice as well as
        // reach the new.
        unionIconList->fill<ItemCell>(unions::iconCount, [index](ItemCell &cell, int i) {
            cell.show({.icon = unions::iconName(i), .quality = 1});
            cell.setChosen(i == index);
        });
    }

    void BtnOfSelectIcon()
    {
        if (const auto founding = CreateAnUnionWindow::Instance())
            founding->RefreshIcon(CurrentSelectIndex);
        OnClose();
    }
    OPERATIONS(ClickChoiceUnionIcon, BtnOfSelectIcon)

private:
    int CurrentSelectIndex = 0;
};
WINDOW(ModifyUnionIcon_Window, ModifyUnionIcon_Window)
