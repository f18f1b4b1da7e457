/*
 * Shows the figures below a widget through a picture that is kept between frames. frame() calls
 * changed() when the picture is due, and paint() renews it when it is due or its size in pixels
 * differs, then draws it. Both rely on isDue(), which compares the present renderer, its rotation
 * and the frame number with those noted at the last painting.
 */
#include "engine/media/model_view.h"
#include "engine/core/time.h"
#include "engine/draw/painter.h"
#include "engine/world/animator.h"
#include "engine/world/figure.h"
#include "engine/world/model_picture.h"
#include <algorithm>

COMPONENT(ModelView)
COMPONENT(Troupe)

// Whether the model has to be painted anew in this frame. One that rests moves slowly, so its picture is used
// for two frames.
bool ModelView::isDue() const
{
    // Needs a renderer below, which is why both callers ask hasFigures() first.
    const auto now = object().getBelow<Renderer>();
    if (sitter.get() != now.get() || turn != now->object().rotation()) // the player turns the model
        return true;
    const auto rests = [](const Animator *animator) { return animator->current().name == "Idle"; };
    // Painted in frame 10, a resting model is left alone in 11 and due again in 12. Without any
    // animator it counts as resting.
    return Time::frame - painted > 1 || !std::ranges::all_of(object().getAllBelow<Animator>(), rests);
}

void ModelView::frame()
{
    if (hasFigures() && isDue())
        changed();
}

void ModelView::handOver() const
{
    // Written to every figure before each painting, so a value set on a Figure directly does not
    // last.
    const auto troupe = object().getAbove<Troupe>();
    const bool swaps = isLeftHanded || (troupe && troupe->endsWith(*this));
    for (Figure *figure : object().getAllBelow<Figure>())
        figure->isLeftHanded = swaps;
}

void ModelView::paint(Painter &painter) const
{
    const Rect area = rect().rect();
    const float density = painter.pixelsPerUnit();
    const Vec2 frame = Vec2{area.w, area.h} * density;
    if (frame.x < 1 || frame.y < 1 || frame.x > 4096 || frame.y > 4096 || !hasFigures())
        return;
    if (!model)
        model = std::make_shared<ModelPicture>();
    if (isDue() || frame != paintedFor) {
        handOver();
        model->paint(object(), height, frame);
        painted = Time::frame, paintedFor = frame;
        sitter = object().getBelow<Renderer>(), turn = sitter->object().rotation();
    }
    const Picture &picture = model->picture();
    if (picture.width() == 0) // all have faded away
        return;
    // The corner is in pixels and the area in units, hence the division.
    const Vec2 corner = model->corner() / density;
    painter.picture({area.x + corner.x, area.y + corner.y, float(picture.width()) / density,
                     float(picture.height()) / density},
                    picture);
}

bool Troupe::endsWith(const ModelView &view) const
{
    std::vector<ModelView *> views = object().getAllBelow<ModelView>();
    // Empty views do not count: if the last of three is empty, the second ends the row. A view
    // left alone never does.
    std::erase_if(views, [](const ModelView *each) { return !each->hasFigures(); });
    return views.size() > 1 && views.back() == &view;
}
