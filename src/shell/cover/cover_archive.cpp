/*
 * Offers a cloud copy of the save on the cover, and wipes the local save when its copy has been
 * used elsewhere. The first path runs from askForCopy through the status callback to a restore
 * question, with paid orders held back until it is settled. The second compares the code in the
 * reply with a file of codes already acted upon.
 */
#include "shell/cover/cover_archive.h"
#include "data/save/m_player_prefs.h"
#include "economy/purchases/lost_orders.h"
#include "economy/purchases/orders.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/core/loop.h"
#include "engine/store/files.h"
#include "engine/store/places.h"
#include "engine/store/preferences.h"
#include "engine/text/delimited.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "framework/notice/notices.h"
#include "framework/notice/tips_window.h"
#include "framework/text/text.h"
#include "sdk/cloud/cloud_archive_api.h"
#include "sdk/cloud/travelling_preferences.h"
#include "sdk/common/lenient_json.h"
#include "sdk/common/server_params.h"
#include "sdk/domestic/l_qorvane.h"
#include "windows/ui_manager_base.h"
#include <nlohmann/json.hpp>

// --- A copy in the cloud

bool CoverArchive::isArchiveOpen()
{
    return LBaseData::GetServerParamI("openArchive", 0) == 1;
}

static void getArchiveCallBack(const std::string &backStr)
{
    MDebug::LogError("archive status:", statusOf(backStr)); // the rest of it is the key to the copy
    // The question comes half a second later; without a copy nothing needs to wait, so the reports
    // are taken at once.
    if (statusOf(backStr) == 1)
        Loop::postAfter(0.5, CoverArchive::OpenGameArchive);
    else
        LostOrders::takeReports();
}

void CoverArchive::askForCopy()
{
    // The mark is set as soon as the question is sent, so later calls go straight to the reports.
    if (MPlayerPrefs::HasKey(SAVE_YET_CHECK_ARCHIVE))
        return LostOrders::takeReports();
    V307CloudArchiveAPI::getArchiveStatus(0, getArchiveCallBack);
    MPlayerPrefs::SetString(SAVE_YET_CHECK_ARCHIVE, "yet");
}

void CoverArchive::OpenGameArchive()
{
    // Dropping the mark lets the next askForCopy ask again.
    if (UIManagerBase::Instances->GetCurrentOpenPanel() != PanelName::Cover) // the player has begun to play
        return MPlayerPrefs::DeleteKey(SAVE_YET_CHECK_ARCHIVE);
    const auto restore = [] {
        ArchiveState::toDownload = false;
        UIManagerBase::Instances->OpenPanel(PanelName::GameArchive_Window);
    };
    // Declining the copy takes the reports; choosing to restore opens the archive window instead.
    TipsWindow::Instance().CreatPopWindow(text("cover_copy_found") + "\n" + text("cover_copy_question"),
                                          text("cover_copy_restore"), text("cover_copy_new"), restore,
                                          LostOrders::takeReports);
}

// --- A save that has moved

void CoverArchive::CheckArchiveUseByOther()
{
    if (VipTowerSys::VipLevel() != 0)
        V307CloudArchiveAPI::getArchiveStatus(2, CAYBOCallback);
}

void CoverArchive::CAYBOCallback(const std::string &backStr)
{
    MDebug::LogError("archive status:", statusOf(backStr));
    const Json reply = ParseToJson(backStr);
    const std::string code = plain(optString(optJson(reply, "data"), "code", ""), ",");
    if (statusOf(backStr) != 1 || code.empty())
        return;
    // Each code wipes the save once; a known one ends here.
    auto used = ReadTxt();
    if (std::ranges::count(used, code) > 0)
        return;
    // Noted first: a code that is forgotten would wipe each new game too.
    used.push_back(code);
    // If the note cannot be written, nothing is wiped.
    if (!SaveCodeBeUse(used))
        return;
    Orders::leaveWithSave();
    // Only entries of the save and the account go; those of other owners stay.
    eraseEntries(preferences(), [](Owner owner) { return owner == Owner::Save || owner == Owner::Account; });
    preferences().save();
    preferences().handOver(); // or what is in memory would come back

    MDebug::LogError("清除本机存档!");
    const auto restart = [] { LQorvane::Instance()->RestartGame(); };
    // Both answers restart the game, since the running one still rests on the wiped save.
    confirm("cover_save_moved", restart, restart);
}

static std::string getCodePath()
{
    return Places::privateFolder() + "/BeUsedCode.txt";
}

std::vector<std::string> CoverArchive::ReadTxt()
{
    // Accepts codes on separate lines as well as with commas: "a,b\n" splits into "a,b" and an
    // empty piece, which is dropped, and ends as "a" and "b".
    auto lines = split(readKeptFile(getCodePath()).value_or(""), "\n");
    if (lines.back().empty())
        lines.pop_back();
    return lines.empty() ? lines : split(join(lines, ","), ",");
}

bool CoverArchive::SaveCodeBeUse(const std::vector<std::string> &codes)
{
    std::string line = join(codes, ",");
    // Cuts trailing commas, so "a,b,," becomes "a,b". If nothing else is left, npos + 1 is 0 and
    // the whole line goes.
    line.erase(line.find_last_not_of(',') + 1);
    return replaceFile(getCodePath(), line);
}
