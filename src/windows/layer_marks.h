#pragma once
#include "engine/core/component.h"

// What a pop-up draws above itself (effects, models, inner canvases) has places of its own in the order of
// drawing. The base, on the pop-up, moves them along with it; the marks, on each of them, say how far above
// it they lie. A page inside a pop-up has a base and marks of a second kind, which the pop-up does not touch.
class LayerMark : public Component {
public:
    int ThisLayer = 0;
    void shown() override;
    COMMON_FIELDS(ThisLayer)
};
class ResetPanelChilrenLayer final : public LayerMark {};
class ResetPanelChilrenLayerForSpeacial final : public LayerMark {};

class LayerBase : public Component {
public:
    int Layer = 0;
    void SetLayer(); // a hidden one does it when it is shown
    void created() override;
    void shown() override { SetLayer(); }
    COMMON_FIELDS(Layer)

protected:
    virtual std::vector<LayerMark *> marks() const = 0;

private:
    std::vector<Ref<LayerMark>> children;
};

class ResetPanelLayer final : public LayerBase {
    std::vector<LayerMark *> marks() const override;
};
class ResetPanelLayerForSpeacial final : public LayerBase {
    std::vector<LayerMark *> marks() const override;
};
