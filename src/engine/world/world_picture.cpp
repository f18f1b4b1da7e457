#include "engine/world/world_picture.h"
#include "engine/core/stepping.h"
#include "engine/core/time.h"
#include "engine/draw/font.h"
#include "engine/draw/lanes.h"
#include "engine/draw/painter.h"
#include "engine/draw/picture.h"
#include "engine/draw/pixels.h"
#include "engine/draw/scenery.h"
#include "engine/draw/theme.h"
#include "engine/world/camera.h"
#include "engine/world/effects.h"
#include "engine/world/figure.h"
#include "engine/world/kept_picture.h"
#include "engine/world/layers.h"
#include "engine/world/shown_list.h"
#include "engine/world/sight.h"
#include <algorithm>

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

static void setLight(Viewpoint &sight, const Daylight &light)
{
    sight.toSun = normalized(light.sunFrom);
    sight.sun = light.sun, sight.shade = light.shade;
    sight.zenith = light.zenith, sight.horizon = light.horizon, sight.fog = light.fog;
}

static void setHeight(Viewpoint &sight, float half)
{
    sight.halfSize = {half * float(sight.width) / float(std::max(sight.height, 1)), half};
}

// From so far away that perspective can hardly be seen.
static void lookFlat(Viewpoint &sight, float height)
{
    const float away = height * 20;
    setHeight(sight, height / 2 / away);
    sight.eye.position += sight.eye.rotation * Vec3(0, 0, -away);
    sight.nearest = away / 2;
    sight.fog = 1e6f;
}

static void fade(Color &color, float left)
{
    color = color.withAlpha(float(color.a) / 255 * left);
}

// Warnings lie on top of the marks on the ground, and what the own side lights up there must not hide them.
static void addWarnings(std::vector<Sight::Mark> &marks, const std::vector<Sight::Mark> &warnings)
{
    constexpr float ofCircleAroundSomebody = 5;
    for (Sight::Mark &mark : marks)
        if (mark.radius > ofCircleAroundSomebody && std::ranges::any_of(warnings, [&](const auto &warning) {
                return distance(warning.center, mark.center) < warning.radius + mark.radius;
            }))
            fade(mark.color, 0.3f);
    marks.insert(marks.end(), warnings.begin(), warnings.end());
}

static bool liesOn(Vec3 point, const Sight::Mark &mark)
{
    constexpr float low = 1.5f; // what flies above it stays bright
    const Vec3 way = point - mark.center, level{way.x, 0, way.z};
    return way.y < low && level.length() < mark.radius &&
           (mark.angle >= 180 || angleBetween(mark.ahead, level) < mark.angle) &&
           (mark.breadth <= 0 || (cross(mark.ahead, level).length() < mark.breadth &&
                                  dot(mark.ahead, level) > mark.passed * mark.radius));
}

// Nor may the lights that play over marked ground.
static void dimLightsOver(const std::vector<Sight::Mark> &warnings, Sight &sight)
{
    constexpr float left = 0.3f;
    if (!warnings.empty())
        for (Sight::Streak &light : sight.streaks)
            if (const Vec3 place = sight.eye((light.a + light.b) / 2);
                std::ranges::any_of(warnings, [&](const auto &warning) { return liesOn(place, warning); }))
                fade(light.colorA, left), fade(light.colorB, left);
}

static Viewpoint viewpointOf(const Camera &camera, const Picture &picture)
{
    Viewpoint sight;
    const Rect part = camera.viewport;
    const auto x = [&](float at) { return int(clamp(at, 0, 1) * float(picture.width()) + 0.5f); };
    const auto y = [&](float at) { return int(clamp(1 - at, 0, 1) * float(picture.height()) + 0.5f); };
    sight.left = x(part.x), sight.width = x(part.right()) - sight.left;
    sight.top = y(part.top()), sight.height = y(part.y) - sight.top;

    sight.eye = {camera.object().position(), camera.object().rotation(), Vec3::One};
    setLight(sight, Daylight());
    lights.each([&](const Daylight &light) { setLight(sight, light); });
    sight.nearest = camera.nearest;
    setHeight(sight, std::tan(camera.fieldOfView * Radians / 2));
    if (camera.flatHeight > 0)
        lookFlat(sight, camera.flatHeight);
    sight.hasSky = camera.clear == Camera::Sky;
    sight.keepsPicture = camera.clear == Camera::DepthOnly;
    sight.background = camera.background;
    for (const Component *component : camera.object().allComponents())
        if (const auto *effect = dynamic_cast<const LensEffect *>(component); effect && component->isShown())
            effect->adjust(sight.lens);
    return sight;
}

// `run` is told whether something may move the renderer.
template<class Run> static void eachBefore(const Camera &camera, Run run)
{
    const Object *parent = nullptr; // most come beside others of the same
    bool isInWindow = false, isMoved = false;
    renderers.each([&](const Renderer &renderer) {
        if (!(camera.mask >> (renderer.object().layer & 31) & 1))
            return;
        if (const Object *own = renderer.object().parent(); own != parent)
            parent = own, isInWindow = own && own->getAbove<ModelPlace>(),
            isMoved = own && camera.calm > 0 && own->getAbove<Living>();
        if (!isInWindow)
            run(renderer, isMoved);
    });
}

// Sparks, warnings, and what a Dye can colour.
static bool isEffect(const Renderer &renderer)
{
    const Object &object = renderer.object();
    if (object.layer == Layer::Glow || dynamic_cast<const Figure *>(&renderer))
        return false;
    return dynamic_cast<const Particles *>(&renderer) ||
           (object.layer != Layer::Player && (renderer.sortingOrder > 0 || object.getAbove<Dye>()));
}

static void show(const Renderer &renderer, Sight &sight, const Place &toEye, float opacity)
{
    const size_t streaks = sight.streaks.size(), marks = sight.marks.size(), limbs = sight.limbs.size();
    renderer.show(sight, toEye);
    if (opacity == 1)
        return;
    for (Sight::Streak &streak : std::span(sight.streaks).subspan(streaks))
        fade(streak.colorA, opacity), fade(streak.colorB, opacity);
    for (Sight::Mark &mark : std::span(sight.marks).subspan(marks))
        fade(mark.color, opacity);
    for (Sight::Limb &limb : std::span(sight.limbs).subspan(limbs))
        fade(limb.surface.color, opacity);
}

static Sight look(const Camera &camera, const Viewpoint &from, std::span<const Renderer *const> renderers)
{
    Sight sight;
    static_cast<Viewpoint &>(sight) = from;
    std::vector<Sight::Mark> warnings;
    const auto effects = camera.get<EffectsSeen>();
    const auto see = [&](const Place &toEye, bool seesLightsAlone = false) {
        for (const Renderer *renderer : renderers) {
            const float opacity = effects && isEffect(*renderer) ? effects->part : 1;
            if (opacity <= 0 || (seesLightsAlone && dynamic_cast<const Solid *>(renderer)))
                continue;
            const auto marks = ptrdiff_t(sight.marks.size());
            guarded(*renderer, [&] { show(*renderer, sight, toEye, opacity); });
            if (renderer->sortingOrder > 0) {
                warnings.insert(warnings.end(), sight.marks.begin() + marks, sight.marks.end());
                sight.marks.resize(size_t(marks));
            }
        }
    };
    const Place toEye = Place().relativeTo(sight.eye);
    see(toEye);
    if (const auto twice = camera.get<SeeingDouble>(); twice && twice->amount > 0)
        see(Place{{}, Quat::euler({0, twice->amount * camera.fieldOfView / 12, 0}), Vec3::One} * toEye, true);
    addWarnings(sight.marks, warnings);
    dimLightsOver(warnings, sight);
    // A weak device does without them.
    if (const auto projector = camera.object().getAbove<Projector>(); projector && !projector->enabled())
        sight.shadows.clear();
    return sight;
}

static Sight look(const Camera &camera, const Viewpoint &from)
{
    std::vector<const Renderer *> all;
    eachBefore(camera, [&](const Renderer &renderer, bool) { all.push_back(&renderer); });
    return look(camera, from, all);
}

// Only plain solids stand still: all else is quickly drawn, and the ground shows the shadows of what moves.
Sight WorldPicture::lookAtRest(const Camera &camera, const Viewpoint &from)
{
    constexpr double patience = 1; // what moves without a Living is seen to do so this late
    if (!rest.kept || rest.changes != renderers.changes ||
        static_cast<const Viewpoint &>(rest.still) != from || Time::sinceStart > rest.lookedAt + patience) {
        std::vector<const Renderer *> still;
        rest.moving.clear();
        eachBefore(camera, [&](const Renderer &renderer, bool isMoved) {
            const bool stands = !isMoved && renderer.object().layer != Layer::Scene &&
                                dynamic_cast<const Solid *>(&renderer) && !renderer.get<Living>();
            (stands ? still : rest.moving).push_back(&renderer);
        });
        Sight sight = look(camera, from, still);
        if (!rest.kept || rest.still != sight)
            rest.kept = std::make_shared<KeptPicture>(sight, picture_.width(), picture_.height());
        rest.still = std::move(sight);
        rest.changes = renderers.changes, rest.lookedAt = Time::sinceStart;
    }
    Sight sight = look(camera, from, rest.moving);
    sight.kept = rest.kept;
    return sight;
}

// Lets the picture before shine through.
static void leaveTraces(const Picture &before, Picture &picture, float amount)
{
    const Ints part = Ints{} + int(clamp(amount, 0, 0.95f) * 256);
    const int width = picture.width();
    for (int y = 0; y < picture.height(); ++y)
        changeRow(picture.row(y), 0, width, [&](int x, Pixels now) {
            return mix(now, loadFirst(before.row(y) + x, std::min(Lanes, width - x)), part);
        });
    picture.touch();
}

std::vector<PixelBox> WorldPicture::draw()
{
    const Camera *camera = Camera::main();
    std::vector<Viewpoint> from;
    for (const Camera *each : Camera::all())
        from.push_back(viewpointOf(*each, picture_));
    const bool standsStill = from == drawnFrom && !isBlank;
    if (standsStill && camera && camera->calm > 0 &&
        (!isWatched || Time::sinceStart < drawnAt + camera->pause()))
        return {};
    drawnFrom = std::move(from), drawnAt = Time::sinceStart;
    if (!camera || camera->calm <= 0)
        rest = {};

    std::vector<Sight> sights;
    for (const Camera *each : Camera::all())
        sights.push_back(standsStill && each == camera && camera->calm > 0
                             ? lookAtRest(*each, drawnFrom[sights.size()])
                             : look(*each, drawnFrom[sights.size()]));
    const Blur *blur = camera ? camera->get<Blur>() : nullptr;
    if (std::exchange(isBlank, false) || !blur || !blur->isShown())
        return easel.paint(std::move(sights), picture_);
    const Picture before = picture_;
    easel.paint(std::move(sights), picture_);
    leaveTraces(before, picture_, blur->amount);
    return {{0, 0, picture_.width(), picture_.height()}};
}

static bool isHiddenIn(const Object &scene, const Object &object)
{
    return &object != &scene && (!object.isActive() || isHiddenIn(scene, *object.parent()));
}

Picture photograph(const Object &scene, int width, int height)
{
    Sight sight;
    sight.width = width, sight.height = height;
    const Camera &camera = *scene.getBelow<Camera>(true);
    sight.eye = {camera.object().position(), camera.object().rotation(), Vec3::One};
    setHeight(sight, std::tan(camera.fieldOfView * Radians / 2));
    setLight(sight, *scene.getBelow<Daylight>(true));
    const Place toEye = Place().relativeTo(sight.eye);
    for (const Renderer *renderer : scene.getAllBelow<Renderer>(true))
        if (!isHiddenIn(scene, renderer->object()))
            renderer->show(sight, toEye);
    Picture taken(width, height);
    Easel().paint({std::move(sight)}, taken);
    return taken;
}

// --- Names

// Names that would hide each other move up. The near ones come first and keep their place.
static void paintName(Painter &painter, const WorldText &text, Vec3 at, std::vector<Rect> &taken)
{
    TextStyle style;
    style.size = text.size;
    style.color = text.material.color;
    style.align = TextAlign::MiddleCenter;
    style.bold = true;
    style.wrap = false;
    TextLook look;
    look.outline = Color::hex(0x101828, 190);
    look.outlineWidth = 1.5f;
    const Vec2 size = preferredSize(text.text, style);
    Rect area{std::round(at.x - size.x / 2), std::round(at.y), size.x, text.size};
    const auto hides = [&](const Rect &other) {
        return area.x < other.right() && other.x < area.right() && area.y < other.top() &&
               other.y < area.top();
    };
    for (auto found = taken.begin();
         (found = std::find_if(taken.begin(), taken.end(), hides)) != taken.end();)
        area.y = found->top();
    taken.push_back(area);
    painter.text(TextLayout(text.text, area, style), look);
}

static void paintNames(Painter &painter, const Camera &camera)
{
    std::vector<std::pair<Vec3, const WorldText *>> names;
    renderers.each([&](Renderer &renderer) {
        const auto *text = renderer.as<WorldText>();
        if (!text || text->text.empty() || !(camera.mask >> (text->object().layer & 31) & 1))
            return;
        const Vec3 at = camera.toScreen(text->object().position());
        if (at.z > camera.nearest)
            names.emplace_back(at, text);
    });
    std::stable_sort(names.begin(), names.end(),
                     [](const auto &a, const auto &b) { return a.first.z < b.first.z; });
    std::vector<Rect> taken;
    for (const auto &[at, text] : names)
        paintName(painter, *text, at, taken);
}

// --- On a screen

WorldPicture::WorldPicture(int width, int height) : picture_(width, height), easel(toPixel(Theme::Night)) {}

void WorldPicture::resize(int width, int height)
{
    if (picture_.width() == width && picture_.height() == height)
        return;
    picture_ = Picture(width, height);
    isBlank = true;
}

// On large screens the world is drawn smaller and scaled up: its shapes are soft, unlike letters. Where all
// is at rest, more can be seen of it, and there is time for more.
static float sharpness(float screenRows)
{
    const Camera *camera = Camera::main();
    const float rows = camera && camera->calm > 0 ? 1080 : 810;
    return screenRows > rows * 1.12f ? rows / screenRows : 1; // a little less would only blur it
}

// Each takes a long frame, and two in a row would be seen.
static void takePictureAhead()
{
    constexpr double apart = 0.25;
    static double takenAt = 0; // Time::sinceStart
    if (Time::sinceStart > takenAt + apart)
        Scenery::takeNextPicture(), takenAt = Time::sinceStart;
}

bool WorldPicture::paint(Painter &painter, Vec2 size, void (*paintOver)(Painter &), float share)
{
    Camera::screen = size;
    if (Camera::all().empty()) {
        painter.box({0, 0, size.x, size.y}, {.fill = Theme::Night});
        paintOver(painter);
        return false;
    }
    const Vec2 screen = size * painter.pixelsPerUnit(), pixels = screen * (sharpness(screen.y) * share);
    resize(int(std::lround(pixels.x)), int(std::lround(pixels.y)));

    painter.background(picture_);
    if (const Camera *camera = Camera::main())
        paintNames(painter, *camera);
    paintOver(painter);
    if (!painter.showsBackground())
        return false;
    const std::vector<PixelBox> changed = draw();
    for (const PixelBox &part : changed)
        painter.renewBackground(part);
    if (changed.empty() && !isTouched) // a frame that has little else to do
        takePictureAhead();
    return true;
}
