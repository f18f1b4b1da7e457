#pragma once
#include "features/archive/cloud_archive.h"
#include "framework/core/back_hold.h"
#include "windows/base_panel.h"

class Text;

// Where the player keeps a copy of the save in the cloud, and gets it back on a new phone. Opened by the
// cover and by the settings.
class GameArchiveManager final : public BasePanel<GameArchiveManager>, public CloudArchive {
public:
    std::vector<Ref<Object>> pages; // one of them is shown
    Ref<Object> waitingWindow;      // lies over the page
    Ref<Object> cross;              // only where nothing is under way
    Ref<Object> startUpload;
    Ref<Text> uploadTipsText, uploadSuccessText, uploadFailText, archiveInfoText, downloadFailText;

    static void OnShow(bool download) { toDownload = download; } // begins with the download

    void BtnOfLogin() { bindAccount(); }
    void BtnOfRelogin() { turnTo(Login); }
    void BtnOfShowUploadWindow();
    void BtnOfUploadGameData();
    void BtnOfReUpload();
    void BtnOfCancelUpload() { turnTo(Main); }
    void BtnOfShowDownloadWindow();
    void BtnOfDownloadGameData();
    void BtnOfCancelDownload() { turnTo(Main); }
    void BntOfClosedloadSuccess(); // starts the game anew
    void BtnOfExitArchivePanel() { HidePanelSelf(); }
    void BtnOfCloseUploadSuccessWindow() { HidePanelSelf(); }
    void BtnOfCloseUploadFailWindow() { HidePanelSelf(); }
    void BtnOfClosedloadFail() { HidePanelSelf(); }
    void BtnOfScreenshot() { start(Screenshots()); } // spare

    void _OnEnable() override;
    void _OnDisable() override;

    FIELDS(pages, waitingWindow, cross, uploadTipsText, uploadSuccessText, uploadFailText, archiveInfoText,
           downloadFailText, startUpload)
    OPERATIONS(BtnOfLogin, BtnOfRelogin, BtnOfShowUploadWindow, BtnOfUploadGameData, BtnOfReUpload,
               BtnOfCancelUpload, BtnOfShowDownloadWindow, BtnOfDownloadGameData, BtnOfCancelDownload,
               BntOfClosedloadSuccess, BtnOfExitArchivePanel, BtnOfCloseUploadSuccessWindow,
               BtnOfCloseUploadFailWindow, BtnOfClosedloadFail, BtnOfScreenshot)

private:
    BackHold backKey;
    void refresh();
    void showDenied();
    static Routine Screenshots() { co_await nextFrame(); } // the picture is left to the device
};
