#include "ui/shell/re_name_panel_manager.h"
#include "data/save/profile.h"
#include "engine/ui/input_field.h"
#include "framework/notice/tips_window.h"
#include "sdk/domestic/l_qorvane.h"
#include "ui/kit/kit.h"
#include "windows/ui_manager_base.h"

WINDOW(ReNamePanelManager, ReName_Window)

void ReNamePanelManager::_OnEnable()
{
    input->set("");
    input->placeholder->set(withoutMarkup(PlayerDataManager::Instance().Player.PlayerName));
    if (renamePrice() > 0)
        price->show(Currencies::Diamond, renamePrice());
    else
        price->showWords(text("rename_free"));
    whileShown(input->changed, [this](const std::string &name) { price->setReady(!name.empty()); });
    price->setReady(false);
}

bool ReNamePanelManager::JudgeName(const std::string &name)
{
    const std::string refusal = refusalOf(name);
    if (!refusal.empty()) {
        input->complain(refusal);
        TipsWindow::Instance().CreatTips(refusal);
    }
    return refusal.empty();
}

void ReNamePanelManager::BtnOfSure()
{
    if (renaming)
        return toast("pvp_124");
    if (!SdkHost::isOnline())
        return toast("pvp_125");
    if (ItemsManager::Instances().GetItems(Currencies::Diamond) < renamePrice())
        return toast("pvp_126");
    const std::string Name = input->text();
    if (!JudgeName(Name))
        return;
    renaming.begin();
    asked.note(Name);
    asked.ask({Name}, [Name] {
        LQorvane::Instance()->UpdateNickName(Name, "", [Name](bool isTaken, const std::string &reply) {
            if (!isTaken && !reply.empty())
                asked.refused(Name);
            callback(isTaken, Name);
        });
    });
}

void ReNamePanelManager::callback(bool isTaken, const std::string &name)
{
    renaming.end();
    if (!isTaken)
        return toast("pvp_132");
    if (!asked.strikeOff(name) || !rename(name))
        return;
    toast("pvp_131");
    UIManagerBase::Instances->HidePanel(PanelName::ReName_Window);
}
