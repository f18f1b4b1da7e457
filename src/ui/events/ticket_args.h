#pragma once
#include "features/events/festival_draws.h"
#include "windows/ui_manager_base.h"

struct TicketArgs {
    // The window that sells tickets, or the one that says that some are missing.
    static void open(PanelName window, int ticket, int count)
    {
        TicketSale::OnShow(ticket, count);
        UIManagerBase::Instances->OpenPanel(window);
    }
};

struct FuDaiPreviewArgs {
    static inline std::vector<int> iconId;
};
