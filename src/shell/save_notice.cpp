#include "shell/save_notice.h"
#include "engine/core/scene.h"
#include "engine/store/files.h"
#include "engine/store/preferences.h"
#include "engine/ui/text.h"
#include "framework/text/language_manager.h"

COMPONENT(SaveNotice)
COMPONENT(UnreadableSave)

void SaveNotice::frame()
{
    const std::string trouble = writingTrouble();
    const bool tellsOfDamage = preferences().isFallback() && !isDamageRead;
    banner->setActive(tellsOfDamage || !trouble.empty());
    okButton->setActive(tellsOfDamage);
    if (tellsOfDamage)
        message->set(LanguageManager::GetText("save_damaged"));
    else if (!trouble.empty())
        message->set(LanguageManager::GetText("save_refused", LanguageConfigType::UI显示的文字, trouble));
}

void UnreadableSave::waitAndThen(std::function<void()> startGame)
{
    goOn = std::move(startGame);
    Scene::load("unreadable_save");
}

Routine UnreadableSave::tryAgain()
{
    while (!preferences().readingTrouble().empty()) {
        reason->set(withoutMarkup(preferences().readingTrouble()));
        co_await seconds(1);
        preferences().reload();
    }
    goOn();
}
