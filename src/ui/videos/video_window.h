#pragma once
#include "economy/videos/video_offers.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

// A window that shows what one video gives, and closes when that was granted.
template<class T> class VideoWindow : public BasePanel<T> {
protected:
    void watch(VideoPosEnum position, VideoOffer::Action granted = nullptr,
               VideoOffer::Action gainsClosed = nullptr)
    {
        const auto settle = [granted] {
            if (granted)
                granted();
        };
        VideoOffer::at(position).sell(this->answer(settle, [this] { this->HidePanelSelf(); }), gainsClosed);
    }
};
