/*
 * Keeps the drawing order inside a pop-up in step with the pop-up's own. A base collects its marks
 * once, when it is created, and SetLayer then orders them from Layer, so it has to run again after
 * Layer changes.
 */
#include "windows/layer_marks.h"
#include "engine/core/object.h"
#include "engine/ui/canvas.h"
#include "engine/world/renderer.h"

COMPONENT(ResetPanelLayer)
COMPONENT(ResetPanelChilrenLayer)
COMPONENT(ResetPanelLayerForSpeacial)
COMPONENT(ResetPanelChilrenLayerForSpeacial)

template<class Mark> static std::vector<LayerMark *> marksOf(const Component &base)
{
    const auto found = base.object().getAllBelow<Mark>(true);
    return {found.begin(), found.end()};
}
std::vector<LayerMark *> ResetPanelLayer::marks() const
{
    return marksOf<ResetPanelChilrenLayer>(*this);
}
std::vector<LayerMark *> ResetPanelLayerForSpeacial::marks() const
{
    return marksOf<ResetPanelChilrenLayerForSpeacial>(*this);
}

void LayerMark::shown()
{
    // Gives a canvas without an order of its own the one it reports at this moment.
    if (auto canvas = get<Canvas>(); canvas && !canvas->hasOrder())
        canvas->setSortingOrder(canvas->sortingOrder());
}

void LayerBase::created()
{
    for (LayerMark *mark : marks())
        children.emplace_back(mark);
}

// Effects and models are ordered by themselves, all else by a canvas of its own.
static void setOrder(Object &object, int order)
{
    auto renderer = object.get<Canvas>() ? nullptr : object.get<Renderer>();
    if (renderer)
        renderer->sortingOrder = order;
    else
        object.getOrAdd<Canvas>().setSortingOrder(order);
}

void LayerBase::SetLayer()
{
    // Nothing is lost by leaving: shown() calls this again.
    if (!object().isShown())
        return;
    object().getOrAdd<Canvas>().setSortingOrder(Layer);
    // With Layer 100 and ThisLayer 5 the mark gets 105. Marks that are gone are skipped.
    for (const Ref<LayerMark> &mark : children)
        if (mark)
            setOrder(mark->object(), Layer + mark->ThisLayer);
}
