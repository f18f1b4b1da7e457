/*
 * Drives the window for the cloud copy of the save. The buttons start steps of CloudArchive, which
 * holds the page, the waiting flag and the upload time; each `changed` from there lets refresh()
 * draw the whole window again from that state. Upload and download ask isOffline() first. OnShow()
 * must come before the window opens, as its wish is read on enabling.
 */
#include "ui/archive/game_archive_manager.h"
#include "engine/core/loop.h"
#include "engine/text/numbers.h"
#include "engine/ui/text.h"
#include "framework/notice/notices.h"
#include "framework/notice/tips_window.h"
#include "framework/text/text.h"
#include "sdk/domestic/l_qorvane.h"
#include "ui/kit/controls.h"
#include "windows/ui_manager_base.h"

WINDOW(GameArchiveManager, GameArchive_Window)

void GameArchiveManager::_OnEnable()
{
    backKey.set(true); // a copy under way is not left by accident
    whileShown(changed, [this] { refresh(); });
    whileShown(denied, [this] { showDenied(); });
    // Listens before it begins, so that no change is missed. The wish to download is cleared as it
    // is read and doesn't carry over to the next opening.
    begin();
    if (std::exchange(toDownload, false))
        BtnOfShowDownloadWindow();
}

void GameArchiveManager::_OnDisable()
{
    backKey.set(false);
    // Posted rather than opened here, so that closing is finished first.
    if (returnUpdate) // only a restart leads on, also when a change of scene has closed the window
        Loop::post([] { UIManagerBase::Instances->OpenPanel(PanelName::GameArchive_Window); });
}

void GameArchiveManager::refresh()
{
    for (size_t i = 0; i < pages.size(); ++i)
        pages[i]->setActive(i == size_t(page));
    waitingWindow->setActive(isWaiting);
    setReady(*startUpload, remainUploadCount() > 0);
    cross->setActive(!isWaiting &&
                     (page == Main || page == Login || page == LoginFailed || page == UploadFailed));

    const std::string left = "\n<color=yellow><size=28>" + text("rwn_3") + toText(remainUploadCount()) +
                             "\n" + text("rwn_5") + "</size></color>";
    // The id and the time go into rich text, where tags inside them would be obeyed.
    const std::string copy = withoutMarkup(LQorvane::Instance()->UID() + "(" + uploadTime + ")");
    uploadTipsText->set(text("rwn_2") + left);
    uploadSuccessText->set("<color=red><size=33>" + text("rwn_20") + "\n" + copy + "</size></color>" + left);
    uploadFailText->set(text("rwn_19") + left);
    archiveInfoText->set(uploadTime.empty() ? text("rwn_23") : text("rwn_37") + copy);
    downloadFailText->set(text("rwn_22") + text("pvp_68") + ":" + withoutMarkup(failure));
}

// --- Upload

static bool isOffline()
{
    // Tells the player itself, so callers just stop.
    if (!SdkHost::isOnline())
        toast("kqe_286");
    return !SdkHost::isOnline();
}

void GameArchiveManager::BtnOfShowUploadWindow()
{
    if (vipLevel() == 0)
        TipsWindow::Instance().CreatPopWindow(text("rwn_17"), text("mzu_19"), text("kqe_52"), {}, {});
    else if (!isOffline())
        turnTo(Upload);
}

void GameArchiveManager::BtnOfUploadGameData()
{
    // The count is checked here, the connection in BtnOfReUpload().
    if (remainUploadCount() < 1)
        toast("kqe_287");
    else
        BtnOfReUpload();
}

void GameArchiveManager::BtnOfReUpload()
{
    if (!isOffline())
        upload();
}

// --- Download

void GameArchiveManager::BtnOfShowDownloadWindow()
{
    if (!isOffline())
        findCopy();
}

void GameArchiveManager::BtnOfDownloadGameData()
{
    if (!isOffline())
        download();
}

void GameArchiveManager::BntOfClosedloadSuccess()
{
    LQorvane::Instance()->RestartGame();
}

void GameArchiveManager::showDenied()
{
    // Either answer closes the whole window, not just the question.
    const auto close = [this] { HidePanelSelf(); };
    TipsWindow::Instance().CreatPopWindow(text("rwn_32") + "\n[" + text("pvp_68") + " 10003]", text("kqe_53"),
                                          text("kqe_52"), close, close);
}
