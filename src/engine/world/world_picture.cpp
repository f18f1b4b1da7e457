#include "engine/world/world_picture.h"
#include "engine/draw/font.h"
#include "engine/draw/painter.h"
#include "engine/draw/picture.h"
#include "engine/world/camera.h"
#include "engine/world/effects.h"
#include "engine/world/shown_list.h"
#include "engine/world/sight.h"

COMPONENT(Daylight)

static ShownList<Renderer> renderers;
static ShownList<Daylight> lights;

void Renderer::shown()
{
    renderers.join(*this);
}
void Renderer::hidden()
{
    renderers.leave(*this);
}
void Daylight::shown()
{
    lights.join(*this);
}
void Daylight::hidden()
{
    lights.leave(*this);
}

static void setLight(Sight &sight, const Daylight &light)
{
    sight.toSun = normalized(light.sunFrom);
    sight.sun = light.sun, sight.shade = light.shade;
    sight.zenith = light.zenith, sight.horizon = light.horizon, sight.fog = light.fog;
}

static Sight look(const Camera &camera, const Picture &picture)
{
    Sight sight;
    const Rect part = camera.viewport;
    const auto x = [&](float at) { return int(clamp(at, 0, 1) * float(picture.width()) + 0.5f); };
    const auto y = [&](float at) { return int(clamp(1 - at, 0, 1) * float(picture.height()) + 0.5f); };
    sight.left = x(part.x), sight.width = x(part.right()) - sight.left;
    sight.top = y(part.top()), sight.height = y(part.y) - sight.top;

    sight.eye = {camera.object().position(), camera.object().rotation(), Vec3::One};
    float half = std::tan(camera.fieldOfView * Radians / 2);
    sight.nearest = camera.nearest;
    if (camera.flatHeight > 0) { // from so far away that perspective is too small to be seen
        constexpr float Away = 400;
        half = camera.flatHeight / 2 / Away;
        sight.eye.position += sight.eye.rotation * Vec3(0, 0, -Away);
        sight.nearest += Away;
    }
    sight.halfSize = {half * float(sight.width) / float(std::max(sight.height, 1)), half};
    sight.hasSky = camera.clear == Camera::Sky;
    sight.keepsPicture = camera.clear == Camera::DepthOnly;
    sight.background = camera.background;

    setLight(sight, Daylight());
    lights.each([&](const Daylight &light) { setLight(sight, light); });
    const Place toEye = Place().relativeTo(sight.eye);
    renderers.each([&](const Renderer &renderer) {
        if (camera.mask >> (renderer.object().layer & 31) & 1)
            renderer.show(sight, toEye);
    });
    return sight;
}

static void paint(const std::vector<Sight> &sights, Picture &picture)
{
    Picture rough((picture.width() + 7) & ~7, picture.height()); // painted by groups of pixels
    for (const Sight &sight : sights)
        if (sight.width > 0 && sight.height > 0)
            paintSight(sight, rough);
    smoothEdges(rough, picture);
    picture.touch();
}

bool drawWorld(Picture &picture)
{
    static std::vector<Sight> last;
    static uint64_t drawn = 0; // the picture's version
    std::vector<Sight> sights;
    for (const Camera *camera : Camera::all())
        sights.push_back(look(*camera, picture));
    if (sights == last && drawn == picture.version())
        return false;
    paint(sights, picture);
    last = std::move(sights);
    drawn = picture.version();
    return true;
}

void drawWorld(Picture &picture, const Camera &camera)
{
    paint({look(camera, picture)}, picture);
}

// --- Names

static void paintName(Painter &painter, const WorldText &text, const Camera &camera)
{
    const Vec3 at = camera.toScreen(text.object().position());
    if (at.z < camera.nearest || text.text.empty())
        return;
    TextStyle style;
    style.size = text.size;
    style.color = text.material.color;
    style.align = TextAlign::MiddleCenter;
    style.bold = true;
    style.wrap = false;
    TextLook look;
    look.outline = Color::hex(0x101828, 190);
    look.outlineWidth = 1.5f;
    const Vec2 middle{std::round(at.x), std::round(at.y)};
    painter.text(TextLayout(text.text, {middle.x - 150, middle.y - 15, 300, 30}, style), look);
}

void paintWorld(Painter &painter, Vec2 size, int width, int height)
{
    static Picture picture;
    if (picture.width() != width || picture.height() != height)
        picture = Picture(width, height);
    Camera::screen = size;
    drawWorld(picture);
    painter.picture({0, 0, size.x, size.y}, picture);
    if (const Camera *camera = Camera::main())
        renderers.each([&](const Renderer &renderer) {
            if (const auto *text = dynamic_cast<const WorldText *>(&renderer))
                if (camera->mask >> (text->object().layer & 31) & 1)
                    paintName(painter, *text, *camera);
        });
}
