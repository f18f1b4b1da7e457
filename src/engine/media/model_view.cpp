#include "engine/media/model_view.h"
#include "engine/core/time.h"
#include "engine/draw/painter.h"
#include "engine/world/animator.h"
#include "engine/world/model_picture.h"
#include <algorithm>

COMPONENT(ModelView)

// Who rests hardly moves: some frames show the picture of the one before, and more of them where he is large.
bool ModelView::isDue() const
{
    const auto now = object().getBelow<Renderer>();
    if (sitter.get() != now.get() || turn != now->object().rotation()) // the player turns him
        return true;
    constexpr float large = 300;
    const int kept = paintedFor.y > large ? 3 : 1;
    const auto rests = [](const Animator *animator) { return animator->current().name == "Idle"; };
    return Time::frame - painted > kept || !std::ranges::all_of(object().getAllBelow<Animator>(), rests);
}

void ModelView::frame()
{
    if (hasFigures() && isDue())
        changed();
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
        model->paint(object(), height, frame);
        painted = Time::frame, paintedFor = frame;
        sitter = object().getBelow<Renderer>(), turn = sitter->object().rotation();
    }
    const Picture &picture = model->picture();
    if (picture.width() == 0) // all have faded away
        return;
    const Vec2 corner = model->corner() / density;
    Rect place{corner.x, area.y + corner.y, float(picture.width()) / density,
               float(picture.height()) / density};
    place.x = isMirrored ? area.right() - corner.x - place.w : area.x + corner.x;
    painter.picture(place, picture, {.part = isMirrored ? Rect{1, 0, -1, 1} : Rect{0, 0, 1, 1}});
}
