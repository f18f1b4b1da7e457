#include "ui/shell/consume_and_setting_manager.h"
#include "data/clock/time_data_manager.h"
#include "economy/stamina/energys_manager.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/core/time.h"
#include "framework/core/m_debug.h"
#include "framework/widgets/entrance.h"
#include "inventory/item_data_manager.h"
#include "inventory/items_manager.h"
#include "inventory/mail_news.h"
#include "inventory/window_pages.h"
#include "shell/hub/ui_game_manager.h"
#include "ui/kit/kit.h"
#include "ui/shell/shell_args.h"
#include "windows/ui_manager_base.h"

COMPONENT(ConsumeAndSettingManager)

void ConsumeAndSettingManager::created()
{
    Instance = this;
    const auto refreshIfShown = [this] {
        if (isShown())
            refresh();
    };
    ItemsManager::currencyChanged.listen(*this, refreshIfShown);
    VipTowerSys::OnVipUpgradeEvent.listen(*this, refreshIfShown);
    MailNews::onUpdateMail.listen(*this, [this] { GetMailNum(); });
}

void ConsumeAndSettingManager::shown()
{
    refresh();
    GetMailNum();
}

void ConsumeAndSettingManager::frame()
{
    if (Time::frame % 10 == 0)
        UpdateCountDown();
}

// --- What is shown

void ConsumeAndSettingManager::refresh()
{
    UpdateCoins();
    UpdateDiamonds();
    UpdateEnergy();
}

// A number that has changed jumps, so that the eye finds it.
static void showAmount(Text &label, const std::string &amount)
{
    if (!label.text().empty() && label.text() != amount)
        AnimatedEntrance::play(label.object(), 1.4f);
    label.set(amount);
}

static constexpr int mostWrittenOut = 99999;

static std::string inThousands(int amount)
{
    return amount > mostWrittenOut ? toText(amount / 1000) + "K" : toText(amount);
}

void ConsumeAndSettingManager::UpdateCoins()
{
    const int gold = ItemsManager::Instances().GetItems(Currencies::Gold);
    if (gold > mostWrittenOut)
        MDebug::LogError(gold);
    showAmount(*CoinsText, inThousands(gold));
}

void ConsumeAndSettingManager::UpdateDiamonds()
{
    showAmount(*DiamondsText, inThousands(ItemsManager::Instances().GetItems(Currencies::Diamond)));
}

void ConsumeAndSettingManager::UpdateEnergy()
{
    showAmount(*EnergysText,
               toText(EnergysManager::GetEnergys()) + "/" + toText(EnergysManager::GetMaxEnergys()));
    UpdateCountDown();
}

void ConsumeAndSettingManager::UpdateCountDown()
{
    const bool isRunning = TimeDataManager::isServerTime && !EnergysManager::isFull();
    CountDown->setVisible(isRunning);
    if (isRunning) // without the hours
        CountDown->set(TimeDataManager::CountDown(int(EnergysManager::Instance().ShowTime)).substr(3));
}

void ConsumeAndSettingManager::GetMailNum()
{
    OpenMailRedPoint(MailNews::GetNotReadMailNum() > 0);
}

void ConsumeAndSettingManager::OpenMailRedPoint(bool yes)
{
    MailRedPoint->setActive(yes);
}

// --- The ways on

static void buyCurrency(ItemId currency, int givenWithoutStore)
{
    if (!UIGameManager::Instance().OpenBuy) {
        ItemsManager::Instances().AddItems(currency, givenWithoutStore);
        return;
    }
    MDebug::Log("打开购买界面");
    ChargePage::opensOnGold = currency == Currencies::Gold;
    UIManagerBase::Instances->OpenPanel(PanelName::ChargePanel_Window);
}

void ConsumeAndSettingManager::BtnOfBuyDiamonds()
{
    MDebug::Log("BuyDiamonds");
    buyCurrency(Currencies::Diamond, 5000);
}

void ConsumeAndSettingManager::BtnOfBuyCoins()
{
    MDebug::Log("BuyCoins");
    buyCurrency(Currencies::Gold, 1000000);
}

static ItemDataManager::Item firstPotion()
{
    constexpr int potions = 1;
    for (const auto &potion :
         ItemDataManager::Instance().ScreenItemList(potions).value_or(ItemDataManager::Items()))
        if (potion)
            return potion;
    return nullptr;
}

void ConsumeAndSettingManager::BtnOfBuyEnergy()
{
    MDebug::Log("BuyEnergy");
    if (!UIGameManager::Instance().OpenBuy)
        return EnergysManager::Instance().AddEnergys(10);
    if (offerStaminaVideo && offerStaminaVideo())
        return;
    if (const auto potion = firstPotion()) {
        MDebug::Log("有体力恢复剂");
        EnergyPowerArgs::EnergyPowerData = potion;
        UIManagerBase::Instances->OpenPanel(PanelName::UseEnergyPower_Window);
    } else {
        MDebug::Log("没有体力恢复剂,购买体力");
        ShopPage::GetInShopIndex = ShopPage::Limited;
        UIManagerBase::Instances->OpenPanel(PanelName::WShopPanel);
    }
}

void ConsumeAndSettingManager::BtnOfOpenMail()
{
    UIManagerBase::Instances->OpenPanel(PanelName::MailShow_Window);
    OpenMailRedPoint(false);
}

void ConsumeAndSettingManager::BtnOfOpenSetting()
{
    if (UIManagerBase::Instances->GetCurrentOpenPanel() == PanelName::MainPanel)
        SettingArgs::OnShow(true);
    UIManagerBase::Instances->OpenPanel(PanelName::Setting_Window);
}

void ConsumeAndSettingManager::BtnOfReturn()
{
    MDebug::Log("BtnOfReturn!!");
    UIManagerBase::Instances->MyReturn();
}

void ConsumeAndSettingManager::testAdd(int num)
{
    if (HubState::AllowTestButton)
        EnergysManager::Instance().AddEnergys(num);
}

void ConsumeAndSettingManager::testUse(int num)
{
    if (HubState::AllowTestButton)
        EnergysManager::Instance().UseEnergys(num);
}
