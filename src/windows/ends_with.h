#pragma once
#include "engine/core/component.h"
#include "engine/ui/pointer.h"

// On what belongs to an occasion: <EndsWith occasion="festival"/>. When that is over the window is left as by
// the back key, with all that lies above it, and the player is told why.
class EndsWith final : public Component {
public:
    std::string occasion;
    std::vector<Call> onEnded; // closes what is only a part of its window, which stays
    FIELDS(occasion, onEnded)

    void shown() override;
    void hidden() override;
    void frame() override;

private:
    bool isOver() const;
    void close();

    std::string running; // when it was shown
};
