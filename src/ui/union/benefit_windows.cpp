// The union's tasks, its shop and its red packets.
#include "data/clock/periods.h"
#include "data/clock/time_data_manager.h"
#include "data/tables/data_manager.h"
#include "economy/shop/shelves.h"
#include "engine/ui/gold_button.h"
#include "features/union/benefits.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "framework/notice/tips_window.h"
#include "framework/text/compent_language_set.h"
#include "inventory/goods_look.h"
#include "inventory/support_offer.h"
#include "sdk/common/sdk_host.h"
#include "ui/daily/task_row.h"
#include "ui/kit/road.h"
#include "ui/main_menu/main_panel_manager.h"
#include "ui/shop/shop_args.h"
#include "ui/union/union_window.h"
#include <algorithm>

// --- Tasks

class DailyTaskInfoItem final : public Component {
public:
    Ref<Image> picture;
    Ref<Text> taskName, taskDescription;
    Ref<CellList> gains;
    Ref<TaskClaim> claim;
    FIELDS(picture, taskName, taskDescription, gains, claim)
};
COMPONENT(DailyTaskInfoItem)

// The day's tasks with the rewards for their contribution, and who has given most.
class UnionDailyTaskManagerWindow final : public unions::Window<UnionDailyTaskManagerWindow>,
                                          public UnionTasks {
public:
    Ref<Tabs> memberToggles;
    Ref<CellList> DailyTaskItem, memberContributionList;
    Ref<CellList> progressImg; // the day's gifts, along a road
    Ref<Text> title, ContributeTxt;
    Ref<Countdown> CutDownTime;
    Ref<ModelStand> champion; // who has given most
    FIELDS(memberToggles, DailyTaskItem, memberContributionList, progressImg, title, ContributeTxt,
           CutDownTime, champion)

    void _OnEnable() override
    {
        memberToggles->choose(0);
        title->set(text("union_tasks"));
        SetDailyTaskRewardUI();
    }
    void _OnDisable() override { SupportOffer::endVisit(); }

    void SetDailyTaskRewardUI()
    {
        noteDeeds();
        const auto &rewards = DataManager::GroupTaskReward;
        CutDownTime->runUntil(periods::nextDay());
        ContributeTxt->set(text("union_given", contributionToday(), rewards[rewards.size() - 1]->degree));
        progressImg->fill<Object>(rewards.size(), [&](Object &station, int tier) {
            const GrouptaskRewardData &row = *rewards[size_t(tier)];
            ItemCell &cell = *Ref<ItemCell>(station.getBelow<ItemCell>(true));
            cell.show(row.item, row.number);
            cell.setTag(toText(row.degree));
            cell.setDot(isTierReached(tier) && !isTierTaken(tier));
            Road::mark(station, isTierTaken(tier)     ? Road::Past
                                : isTierReached(tier) ? Road::Due
                                                      : Road::Ahead);
        });
        progressImg->get<Road>()->reach(
            partOfSteps(rewards, &GrouptaskRewardData::degree, contributionToday()));
        DailyTaskItem->fill<DailyTaskInfoItem>(
            DataManager::GroupTask.size(), [](DailyTaskInfoItem &cell, int task) {
                const GroupTaskData &row = *DataManager::GroupTask[size_t(task)];
                cell.picture->setSprite(kinds()[size_t(task)].picture);
                cell.taskName->set(row.LName());
                cell.taskDescription->set(row.LDescribe());
                cell.gains->showGoods({fundsItem, contributionItem}, {row.money, row.contribution});
                cell.claim->show(isClaimable(task), isExhausted(task));
                const bool isGift = task == GoldGift || task == DiamondGift;
                cell.claim->Go->getBelow<CompentLanguageSet>(true)->show(isGift ? "union_give" : "kit_go");
            });
    }

    void ChangeToggle(int tab)
    {
        title->set(text(tab == 0 ? "union_tasks" : "union_board_tab"));
        if (tab == 0)
            return SetDailyTaskRewardUI();
        UnionManager::GetUnionMembers(
            MyUnionID, hear<UnionMembersJson>([this](UnionMembersJson reply) {
                if (!reply.isGood())
                    return;
                std::ranges::stable_sort(reply.members, std::greater(), &UnionMemberInfo::contribution);
                champion->show(reply.members.empty()
                                   ? nullptr
                                   : unions::modelOf(unions::leaderOf(reply.members.front().uid)));
                memberContributionList->fill<UnionRankRow>(
                    reply.members, [](UnionRankRow &row, const UnionMemberInfo &member, int i) {
                        row.show(i, member.uid, member.shownName(), member.contribution);
                        row.Unit->set(text("union_week_given", member.week_contribution));
                        row.Unit->show();
                    });
            }));
    }

    void BtnOfDonate(int task)
    {
        if (!SdkHost::isOnline())
            return toast("kqe_332");
        if (const PanelName way = kinds()[size_t(task)].way; way != PanelName::Null) {
            unions::travelToMenu([way] { MainPanelManager::Instance()->open(way); });
        } else if (task == Purchase) {
            OnClose();
            ShowPanel(PanelName::UnionShop_Window);
        } else if (task == GoldGift || task == DiamondGift) {
            donate(task);
        }
        SetDailyTaskRewardUI();
    }

    void BtnOfGetDailyReward(int task)
    {
        claim(task);
        SetDailyTaskRewardUI();
    }

    void BtnOfGetProgressReward(int tier)
    {
        if (!isTierReached(tier) || isTierTaken(tier))
            return progressImg->cell<Object>(tier).getBelow<ItemCell>(true)->TellName();
        takeTier(tier);
        SetDailyTaskRewardUI();
    }

    void ResetTime() // for developers
    {
        if (HubState::AllowTestButton)
            UnionTasks::ResetTime();
        SetDailyTaskRewardUI();
    }
    void OnClose()
    {
        RefreshUnionUI();
        changed(); // its red dot does not wait for the answer
        HidePanelSelf();
    }
    void BtnOfTips() { unions::showHelp(*this, unions::TasksHelp); }
    OPERATIONS(SetDailyTaskRewardUI, ChangeToggle, BtnOfDonate, BtnOfGetDailyReward, BtnOfGetProgressReward,
               ResetTime, OnClose, BtnOfTips)
};
WINDOW(UnionDailyTaskManagerWindow, UnionDailyTaskManager_Window)

// --- The shop

class UnionShopItem final : public Component {
public:
    Ref<ItemCell> Treasure;
    Ref<Text> Name, limit;
    Ref<Cost> Purchase;
    Ref<Image> field;
    Ref<Object> shine; // behind the rarest
    FIELDS(Treasure, Name, limit, Purchase, field, shine)

    void show(const GroupShop &offer, float discount)
    {
        Treasure->show(offer.itemid);
        field->setSprite("quality-" + toText(GoodsLook::of(offer.itemid).quality));
        Treasure->setGrey(offer.limit < 1);
        if (discount < 1)
            Treasure->setTag(text("union_pay", std::lround(discount * 100)));
        Name->set(GoodsLook::named(offer.itemid, offer.number));
        limit->set(
            text("union_stock", offer.limit, UnionShop::FindShopItemByID(offer.id).value_or(offer).limit));
        Purchase->show(UnionSale::currencyOf(offer), UnionSale::priceOf(offer, discount));
    }
};
COMPONENT(UnionShopItem)

// Today's goods at the union's discount, and the weekly gift that raises it.
class UnionShopWindow final : public unions::Window<UnionShopWindow>, public UnionShop {
public:
    Ref<CellList> LitmitGoodList, gift, unionGiftRankUI;
    Ref<Cost> purchaseGo;
    Ref<Text> giftLimit, giftAbout;
    Ref<Object> sellOutGo, Saving;
    Ref<Countdown> cutDownTime;
    FIELDS(LitmitGoodList, gift, unionGiftRankUI, purchaseGo, giftLimit, giftAbout, sellOutGo, Saving,
           cutDownTime)

    void _OnEnable() override
    {
        beginVisit();
        whileShown(UnionSale::bought, [this](const GroupShop &) { refresh(); });
        whileShown(UnionMembership::changed, [this] { refresh(); }); // also by a gift that comes late
        refresh();
        fetchUnion();
    }

    void BtnOfClickBuyGod(int index)
    {
        MDebug::LogError("index:" + toText(index));
        const GroupShop offer = offers.at(size_t(index));
        if (MaxBuyNum(offer))
            return toast("kqe_337");
        PurchaseConfirmArgs::OnShow({}, offer);
        PurchaseConfirmArgs::Discount = GoodDiscount();
        ShowPanel(PanelName::PurchaseConfirm_Window);
    }

    void BtnOfPurchaseGift()
    {
        if (MaxBuyNum(giftShop()))
            return toast("kqe_337");
        TipsWindow::Instance().CreatPopWindow(text("union_gift_sure", giftShop().cost), buyGift);
    }

    void ChangeToggle(int) { fetchUnion(); }
    void NewDay() { _OnEnable(); }
    void BtnOfTips() { unions::showHelp(*this, unions::ShopHelp); }
    void ResetTime() // for developers
    {
        if (HubState::AllowTestButton)
            UnionShop::ResetTime();
        refresh();
    }
    OPERATIONS(BtnOfClickBuyGod, BtnOfPurchaseGift, ChangeToggle, NewDay, BtnOfTips, ResetTime)

private:
    void refresh()
    {
        offers = GetDailyGoodsData();
        constexpr int inSight = 6;
        const auto rarest = rarestOf(offers, &GroupShop::itemid, inSight);
        LitmitGoodList->fill<UnionShopItem>(offers, [&](UnionShopItem &cell, const GroupShop &offer, int i) {
            cell.show(offer, GoodDiscount());
            cell.shine->setActive(i == rarest);
        });
        const GroupShop weekly = giftShop();
        gift->showGoods(giftGoods());
        giftLimit->set(text("union_left", weekly.limit));
        giftAbout->set(text(canSaveMore() ? "union_gift_about" : "union_gift_at_best"));
        Saving->setActive(canSaveMore());
        purchaseGo->show(Currencies::Diamond, weekly.cost);
        purchaseGo->object().parent()->setActive(!MaxBuyNum(weekly));
        sellOutGo->setActive(MaxBuyNum(weekly));
        cutDownTime->runUntil(periods::nextDay());
    }

    void fetchUnion()
    {
        UnionManager::GetUnionInfo(UnionManager::GET_UNION_ID, toText(MyUnionID),
                                   hear<UnionJsonSingle>([this](const UnionJsonSingle &reply) {
                                       if (!reply.isGood())
                                           return;
                                       unionInfo = reply.info;
                                       std::vector<DiscountInfo> best = reply.info.Discountinfo;
                                       std::ranges::stable_sort(best, std::greater(), &DiscountInfo::times);
                                       best.resize(std::min<size_t>(best.size(), 10));
                                       unionGiftRankUI->fill<UnionRankRow>(
                                           best, [](UnionRankRow &row, const DiscountInfo &buyer, int i) {
                                               row.show(i, buyer.uid, buyer.name, buyer.times);
                                           });
                                       refresh();
                                   }));
    }

    Goods offers; // as they are shown
};
WINDOW(UnionShopWindow, UnionShop_Window)

// --- Red packets

// What came of opening a packet, and who else has had a share.
class GrabRedEnvelopes_Window final : public unions::Window<GrabRedEnvelopes_Window> {
public:
    static inline GetRedPackJson redPackJson;
    static inline PackInfo redpack;

    Ref<Text> title, sharesTaken;
    Ref<ItemCell> diamond;
    Ref<FactLine> totalDiamondTxt;
    Ref<ProgressBar> shares;
    Ref<CellList> rankList; // who took some
    Ref<Object> thankBtn;
    FIELDS(title, sharesTaken, diamond, totalDiamondTxt, shares, rankList, thankBtn)

    void _OnEnable() override
    {
        const bool isEmpty = redPackJson.status == unions::Reply::NothingLeft;
        const bool hasShare = !isEmpty && UnionRedPackets::isRecivedRedPacket(redpack);
        title->set(hasShare  ? text("union_packet_got", redpack.name, unions::packetName(redpack.redPackName))
                   : isEmpty ? text("union_packet_empty")
                             : text("union_packet_taken"));
        thankBtn->setActive(!isEmpty);
        diamond->object().setActive(hasShare);
        diamond->show(Currencies::Diamond, redpack.diamond);
        totalDiamondTxt->set(int64_t(redpack.diamond) * redpack.number);
        const int taken = int(redPackJson.ranks.size());
        sharesTaken->set(text("union_shares_taken", taken, redpack.number));
        shares->showPart(float(taken) / float(std::max(redpack.number, 1)));
        SetRedPacketUI(redPackJson.ranks);
    }
    void BtnOfThank()
    {
        UnionRedPackets::thank(redpack, answer([this] { OnClose(); }));
    }
    OPERATIONS(BtnOfThank)

private:
    void SetRedPacketUI(const std::vector<PackRank> &takers)
    {
        rankList->fill<ItemCell>(takers, [](ItemCell &face, const PackRank &taker) {
            unions::showFace(face, taker.uid, taker.name);
            face.count->set(redpack.diamond);
            face.setChosen(taker.uid == unions::ownUid());
        });
    }
};
WINDOW(GrabRedEnvelopes_Window, GrabRedEnvelopes_Window)

class RedPacketInfo final : public Component {
public:
    Ref<Image> bg;
    Ref<ItemCell> sender;
    Ref<Text> descript, playerName, state, action;
    Ref<Countdown> time;
    FIELDS(bg, sender, descript, playerName, state, action, time)

    void show(const PackInfo &packet)
    {
        bg->setSprite(getSpriteBG(packet.redPackName));
        unions::showFace(*sender, packet.uid);
        descript->set(unions::packetName(packet.redPackName));
        playerName->set(packet.name);
        state->set(UnionRedPackets::isRecivedRedPacket(packet) ? text("union_packet_taken")
                   : packet.remainNum < 1                      ? text("union_packet_empty")
                                                               : "");
        const bool isOver = UnionRedPackets::isRecivedOrGrab(packet);
        action->set(text(isOver ? "union_packet_look" : "union_open"));
        action->object().getAbove<GoldButton>()->isIdle = isOver;
        time->runUntil(UnionRedPackets::endOf(packet));
    }

private:
    static std::string getSpriteBG(const std::string &kind)
    {
        for (size_t i = 0; i < DataManager::GroupRedPackets.size(); ++i)
            if (DataManager::GroupRedPackets[i]->name == kind)
                return "redPacket" + toText(i);
        return "redPacket0";
    }
};
COMPONENT(RedPacketInfo)

// The packets that lie in the union, and who has sent most.
class UnionRedPacketWindow final : public unions::Window<UnionRedPacketWindow>, public UnionRedPackets {
public:
    Ref<CellList> RedPackUIList, redPacketMemberUIList;
    Ref<Object> lanterns; // fill the place beside a single packet
    FIELDS(RedPackUIList, redPacketMemberUIList, lanterns)

    void _OnEnable() override
    {
        whileShown(TimeDataManager::newDay, [this] { RefreshUI(); }); // which brings a packet
        RefreshUI();
    }

    void _Awake() override { first = RedPackUIList->rect().anchoredPosition(); }

    void RefreshUI()
    {
        const auto show = [this](const RedPackJson &reply) {
            if (!reply.isGood())
                return;
            RedPackList = newestFirst(reply.packs);
            RedPackUIList->fill<RedPacketInfo>(
                RedPackList, [](RedPacketInfo &row, const PackInfo &packet) { row.show(packet); });
            const bool isAlone = RedPackList.size() == 1;
            lanterns->setActive(isAlone);
            RedPackUIList->rect().setAnchoredPosition(first + Vec2{isAlone ? 383.f : 0, 0});
            redPacketMemberUIList->fill<UnionRankRow>(reply.ranks,
                                                      [](UnionRankRow &row, const PackRank &sender, int i) {
                                                          row.show(i, sender.uid, sender.name, sender.count);
                                                      });
        };
        UnionManager::GetRedPack(MyUnionID, unions::logged("txt:", hear<RedPackJson>(show)));
    }

    void ReciveRedPack(int row)
    {
        const PackInfo packet = RedPackList.at(size_t(row));
        grab(packet, answer([this, packet](const GetRedPackJson &reply) {
                 RefreshUI();
                 GrabRedEnvelopes_Window::redPackJson = reply;
                 GrabRedEnvelopes_Window::redpack = packet;
                 ShowPanel(PanelName::GrabRedEnvelopes_Window);
             }));
    }
    void BtnOfTips() { unions::showHelp(*this, unions::PacketsHelp); }
    OPERATIONS(ReciveRedPack, BtnOfTips)

private:
    std::vector<PackInfo> RedPackList;
    Vec2 first; // where the string's packets begin: a single one hangs in its middle
};
WINDOW(UnionRedPacketWindow, UnionRedPacket_Window)
