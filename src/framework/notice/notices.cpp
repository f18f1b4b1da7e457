/*
 * Looks up the words for a key and hands them to the tips window, as a toast or as a question.
 */
#include "framework/notice/notices.h"
#include "framework/notice/tips_window.h"
#include "framework/text/language_manager.h"

void toast(const std::string &key)
{
    TipsWindow::Instance().CreatTips(LanguageManager::GetText(key));
}

void confirm(const std::string &key, std::function<void()> sure, std::function<void()> cancel)
{
    TipsWindow::Instance().CreatPopWindow(LanguageManager::GetText(key), std::move(sure), std::move(cancel));
}
