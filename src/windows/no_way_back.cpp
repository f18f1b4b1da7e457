#include "engine/core/component.h"
#include "framework/core/back_hold.h"
#include "framework/notice/tips_window.h"
#include "windows/ui_manager_base.h"

// Stands in the template of what the back key must not leave. What lies above it is left as ever.
class NoWayBack final : public Component {
public:
    void shown() override { frame(); }
    void frame() override
    {
        const Ref<Object> &question = TipsWindow::Instance().GameWindow;
        backKey.set(!UIManagerBase::Instances->hasPopUpToLeave() && !(question && question->isActive()));
    }
    void hidden() override { backKey.set(false); }

private:
    BackHold backKey;
};
COMPONENT(NoWayBack)
