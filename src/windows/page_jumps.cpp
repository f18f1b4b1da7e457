/*
 * Reports moves between windows, and presses of buttons, to the log sender of the SDK. The jumps
 * only read fromPanelName as their origin, so it must be kept up to date elsewhere.
 */
#include "windows/page_jumps.h"
#include "framework/core/m_debug.h"
#include "sdk/domestic/l_qorvane.h"
#include "sdk/logs/log_sender.h"

static std::string pageNameOf(PanelName window)
{
    static constexpr std::pair<PanelName, const char *> panelDic[] = {
#define PAGE(window, name) {PanelName::window, name},
#include "windows/page_names.inc"
#undef PAGE
    };
    for (const auto &[listed, name] : panelDic)
        if (listed == window)
            return name;
    // A window that is not listed goes by the name of its enum value.
    return std::string(toText(window));
}

static void sendPageLog(bool isPage, const std::string &from, const std::string &to)
{
    // Without a sender the entry is dropped.
    if (LLogSender *sender = LQorvane::sender())
        sender->SendPageLog(isPage, from, to, "Mark");
}

void SendPageJumpManager::SendPageJump(PanelName To)
{
    if (To == fromPanelName)
        return;
    MDebug::LogError(toText(To));
    sendPageLog(true, pageNameOf(fromPanelName), pageNameOf(To));
}

void SendPageJumpManager::SendPageJump(const std::string &To)
{
    // Compared with the enum name, not with the page name that is sent.
    if (To == toText(fromPanelName))
        return;
    MDebug::LogError(To);
    sendPageLog(true, pageNameOf(fromPanelName), To);
}

void SendPageJumpManager::SendButtonLog(const std::string &pageName, const std::string &buttonName)
{
    sendPageLog(false, pageName, buttonName);
}
