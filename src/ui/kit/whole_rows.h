#pragma once
#include "engine/ui/widget.h"

// A scrolling list ends on a whole row, or on half a one, so that no edge cuts off a sliver: the gaps between
// its rows take up what the view has left.
class WholeRows final : public Widget {
public:
    void lateFrame() override;

private:
    float gap = -1; // as the template has it
    uint64_t seen = 0;
};
