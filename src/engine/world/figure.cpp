#include "engine/world/figure.h"
#include "engine/core/enum_names.h"
#include "engine/world/animator.h"
#include "engine/world/hide.h"
#include <algorithm>

COMPONENT(Figure)

static constexpr std::string_view weaveNames[] = {"none", "stripes", "hoops", "dots", "checks", "diamonds"};
ENUM_FIELD(Sight::Weave, weaveNames)

static constexpr Color FoeEyes = Color::hex(0xFF4A3D), FoeEdge = Color::hex(0xFF3D6E),
                       FriendEdge = Color::hex(0x66466E);

// A hero's double wears the hero's colours, but stronger, and red for white and grey. His skin is the
// night's.
static Color asShadow(Color own, bool isSkin)
{
    if (isSkin)
        return towards(own, Color::hex(0xA474F4), 0.72f);
    const auto [low, high] = std::minmax({own.r, own.g, own.b});
    const float pale = float(low) / std::max(float(high), 1.f), white = pale * pale;
    const int mean = (own.r + own.g + own.b) / 3;
    const auto stronger = [&](int part) { return uint8_t(std::clamp(part + (part - mean) / 4, 0, 255)); };
    const Color strong{stronger(own.r), stronger(own.g), stronger(own.b), own.a};
    return towards(strong, Color::hex(0x8A0C34), white * white * 0.9f);
}

static const Outfit &ofDoubles()
{
    static const Outfit outfit = [] {
        Outfit worn;
        parseField("nightshade", worn);
        return worn;
    }();
    return outfit;
}

// A white glow is a flash: it lights up the colours themselves, or all of them would turn grey. From 0,
// which is none, to 1.
static float flashOf(const Material &material)
{
    constexpr float whole = 0.35f;
    return material.color == Color() ? std::min(material.glow / whole, 1.f) : 0;
}

static Color litUp(Color own)
{
    constexpr int brightest = 255, most = 2;
    const int high = std::max({own.r, own.g, own.b, uint8_t(brightest / most)});
    const auto lit = [&](int part) { return uint8_t(part * brightest / high); };
    return {lit(own.r), lit(own.g), lit(own.b), own.a};
}

// The material's colour over a shape's own: the more it glows, the less is left of that.
static Color underMaterial(Color own, const Material &material)
{
    if (const float flash = flashOf(material); flash > 0)
        return towards(towards(own, litUp(own), flash), material.color, material.glow);
    const Color over = material.color;
    const auto times = [](int a, int b) { return uint8_t(a * b / 255); };
    return towards({times(own.r, over.r), times(own.g, over.g), times(own.b, over.b), times(own.a, over.a)},
                   over, material.glow);
}

Color Figure::colorOf(const Tint &tint, bool shines) const
{
    if (isFoe && tint.source == Tint::Eyes)
        return underMaterial(FoeEyes, material);
    const Color colors[] = {skin, hair, eyes, cloth, trim, metal, light, cloth, tint.own};
    Color color = tint.stepped(colors[tint.source]);
    if (isDouble() && !shines) {
        const bool isAllSkin = // an animal, such as a whale
            body.worn.empty() || body.worn[0].piece->main.source == Tint::Skin;
        color = asShadow(color, tint.source == Tint::Skin && !isAllSkin);
    }
    return underMaterial(color, material);
}

Sight::Surface Figure::surfaceOf(const Piece::Shape &shape, const Tint &tint) const
{
    const bool burns = isFoe && tint.source == Tint::Eyes;
    // A little light of their own keeps figures clear of the ground, however dark the place; foes wear dark
    // colours.
    const float least = isFoe ? 0.42f : 0.3f;
    const float glow =
        std::max({burns ? 1 : shape.glow, 0.8f * flashOf(material), material.glow * 0.7f, least});
    Color color = colorOf(tint, shape.glow >= 1);
    if (shape.stuff == Sight::Stuff::Blush)
        color = towards(color, colorOf({Tint::Skin, {}}), 0.45f);
    return {color, glow, shape.shine, isFoe ? FoeEdge : Color{0, 0, 0, 0}};
}

// As the wardrobe says, or else guessed from its tint and its place.
Sight::Stuff Figure::stuffOf(const Piece::Shape &shape, const Tint &tint, Worn worn) const
{
    using enum Sight::Stuff;
    if (shape.stuff)
        return *shape.stuff;
    if (hide != Skin &&
        (tint.source == Tint::Skin || (worn == Worn::Body && shape.tint.source == Tint::Main)))
        return hide;
    if (worn == Worn::Face && tint.source == Tint::Eyes && shape.glow < 1)
        return Iris;
    if (shape.glow >= 0.5f || shape.shine >= 0.5f || shape.sides)
        return Plain;
    if (tint.source == Tint::Skin)
        return Skin;
    if (worn == Worn::Thing)
        return shape.isRod && tint.source == Tint::Own ? Wood : Plain;
    if (tint.source == Tint::Hair || (worn == Worn::Hair && tint.source == Tint::Own))
        return Hair;
    if (worn == Worn::Face)
        return Plain;
    const bool isOpen = !shape.isRod && shape.lump.form != Sight::Lump::Ball &&
                        shape.lump.form != Sight::Lump::Box && shape.lump.y.squared() > 9;
    return isOpen && (shape.bone == Bone::Hips || shape.bone == Bone::Cape) ? Folds : Cloth;
}

void Figure::lookClosely(Sight::Surface &surface, const Piece::Shape &shape, const Tint &tint,
                         Worn worn) const
{
    using enum Sight::Stuff;
    surface.stuff = isFoe && tint.source == Tint::Eyes ? Plain : stuffOf(shape, tint, worn);
    if (surface.stuff >= Fur) {
        Hide::of(surface.stuff); // works it out now, or all painting threads would wait for it
        surface.squares = shape.squares();
    } else if (surface.stuff == Blush) {
        surface.other = colorOf({Tint::Skin, {}});
    } else if (surface.stuff == Hair) {
        surface.other = towards(surface.color, underMaterial(Color::hex(0xFFFAF0), material), 0.55f);
        surface.shine = 0; // its own, since hair has a ring of light
    } else if (surface.stuff == Flame) {
        surface.other = towards(surface.color, underMaterial(Color::hex(0xFFF8C8), material), 0.7f);
    } else if (surface.stuff == Cloth || surface.stuff == Folds) {
        surface.other = towards(surface.color, underMaterial(Color::hex(0xFFF4E0), material), 0.55f);
        const bool isCovered =
            shape.bone == Bone::Body || shape.bone == Bone::Hips || shape.bone == Bone::Arm;
        if (weave == Sight::Weave::None || !isCovered || worn > Worn::Clothes || tint.source != Tint::Cloth ||
            tint.lighter)
            return;
        surface.weave = weave, surface.other = colorOf(woven);
        surface.threads = shape.bone == Bone::Arm ? 4 : surface.stuff == Folds ? 16 : 8;
    }
}

static constexpr float BossHeight = 12; // at least

void Figure::show(Sight &sight, const Place &place, const Pose &pose, const Skeleton &skeleton,
                  Part part) const
{
    // Small foes have plain surfaces: in a crowd, folds and fur would flicker.
    const float height = place.scale.y * 100, quarter = place.position.z * sight.halfSize.y / 2;
    const bool isLarge = height > BossHeight || height > quarter; // of the picture
    const bool isClose = (sight.isStudio || !isFoe || isLarge) && material.glow < 0.5f;
    const bool isGladBlink =
        pose.mood == Mood::Shut && stance && stance->mood == Mood::Happy; // who laughs has them shut
    const Mood mood = isGladBlink ? Mood::Happy : isFoe && pose.mood == Mood::Calm ? Mood::Fierce : pose.mood;
    const auto wear = [&](const Outfit &outfit, Worn worn, bool swapsSides = false) {
        for (const auto &[piece, main] : outfit.worn)
            for (const Piece::Shape &shape : piece->shapes) {
                if (!(shape.moods >> int(mood) & 1) || (part == Part::Head && shape.bone != Bone::Head) ||
                    (shape.isFine && !sight.isStudio))
                    continue;
                Place joint = place * skeleton.at(shape.bone, shape.isLeft != swapsSides);
                if (shape.isMirrored != swapsSides)
                    joint.scale.x = -joint.scale.x;
                const Tint tint = shape.tintWith(main);
                Sight::Surface surface = inWeather(surfaceOf(shape, tint), material);
                surface.color.a = uint8_t(float(surface.color.a) * (1 - pose.gone));
                // What he holds out before him would shine through his own hat.
                surface.isBeacon = isBeacon && shape.bone != Bone::Hand && shape.bone != Bone::Arm;
                if (surface.shine < 0.5f && !sight.isStudio) // the gloss of hair is for a close look
                    surface.shine = 0;
                if (isClose)
                    lookClosely(surface, shape, tint, worn);
                if (isClose && !isFoe && !sight.isStudio && surface.glow < 0.8f)
                    surface.edge = FriendEdge;
                shape.show(sight, joint, surface);
            }
    };
    wear(body, Worn::Body), wear(face, Worn::Face), wear(hairdo, Worn::Hair);
    for (const Outfit *outfit : {&hat, &clothes, &back})
        wear(*outfit, Worn::Clothes);
    if (isDouble())
        wear(ofDoubles(), Worn::Clothes);
    if (part == Part::Whole) {
        wear(extra, Worn::Thing);
        wear(weapon, Worn::Thing, pose.isLeftHanded);
        wear(offhand, Worn::Thing, !pose.isLeftHanded);
    }
}

// Along the way that the weapon's tip has just come.
void Figure::showTrace(Sight &sight, const Place &place, Moment moment) const
{
    constexpr int Steps = 14;
    constexpr float Step = 0.007f; // of the state
    if (weapon.worn.empty() || moment.part <= 0)
        return;
    const float reach = weapon.worn[0].piece->reach * 0.9f, length = moment.seconds / moment.part;
    const auto tip = [&] {
        const Skeleton skeleton(build, poseAt(moment), moment.seconds);
        return place(skeleton.at(Bone::Hand, isLeftHanded)({0, reach, 0}));
    };
    const Color color = isFoe ? FoeEdge : light;
    Vec3 from = tip();
    for (int i = Steps; i > 0; --i) {
        moment.part -= Step, moment.seconds -= Step * length;
        const Vec3 to = tip();
        const float fresh = float(i) / Steps, older = float(i - 1) / Steps, width = 9 * place.scale.y;
        sight.streaks.push_back({from, to, width * fresh, width * older, color.withAlpha(0.7f * fresh),
                                 color.withAlpha(0.7f * older)});
        from = to;
    }
}

// All around where the body has come down.
void Figure::showDust(Sight &sight, const Place &place, const Place &toEye, Vec3 middle, float spread) const
{
    constexpr int puffs = 12;
    const float out = 1 - (1 - spread) * (1 - spread), size = place.scale.y;
    const Color color = Color::hex(0xE8DCC4).withAlpha(0.42f * (1 - spread));
    for (int i = 0; i < puffs; ++i) {
        const float angle = 2 * Pi * float(i) / puffs, uneven = 1 + 0.25f * float(i * 5 % 4);
        const Vec3 aside{std::cos(angle), 0, std::sin(angle)};
        Vec3 at = middle + aside * ((24 + 26 * out * uneven) * size);
        at.y = place.position.y + (4 + 9 * out * uneven) * size;
        const float width = (11 + 13 * out) * uneven * size;
        sight.streaks.push_back({toEye(at), toEye(at + aside * (3 * size)), width, width, color, color});
    }
}

// Each swells, rises a little and is gone.
void Figure::showPuffs(Sight &sight, const Place &toEye, float legs) const
{
    constexpr float lasts = 0.42f;
    for (const Passage::Puff &puff : passage.dust()) {
        const float age = float(Time::sinceStart - puff.when) / lasts;
        if (age >= 1)
            continue;
        const float out = 1 - (1 - age) * (1 - age), size = puff.size * legs;
        const Vec3 at =
            puff.at + puff.drift * (legs * lasts * 0.5f * out) + Vec3::Up * (size * (0.28f + 0.42f * out));
        const float width = size * (0.45f + 0.6f * out);
        const Color color = Color::hex(0xFAF2E0).withAlpha(0.65f * (1 - age));
        sight.streaks.push_back(
            {toEye(at), toEye(at + Vec3::Up * (0.1f * size)), width, width, color, color});
    }
}

static constexpr float Marvels = 0.72f,
                       Triumphs = 3.5f; // seconds: until the beaten one lies there, and at most

void Figure::triumph(std::optional<Vec3> over, Vec3 from)
{
    triumphsFrom = Time::sinceStart - (over ? 0 : Marvels);
    viewer = from;
    passage.watch(over.value_or(from), Triumphs);
}

Moment Figure::now() const
{
    if (kept)
        return *kept;
    if (const float since = float(Time::sinceStart - triumphsFrom); since < Triumphs && Time::scale < 1)
        return {"Marvel", {}, since, since};
    const Animator *animator = object().getAbove<Animator>();
    if (!animator)
        animator = object().getBelow<Animator>();
    const AnimationState *state = animator ? animator->find(animator->current().name) : nullptr;
    if (!state)
        return {};
    const auto &[name, time] = animator->current();
    return {name, state->motion, state->loop ? time - std::floor(time) : time, time * state->length,
            state->blow};
}

Pose Figure::poseAt(const Moment &moment) const
{
    const bool isLookedAt = object().getAbove<ModelPlace>();
    Pose pose = Pose::of(moment, style, isLookedAt && !isFoe ? stance.get() : nullptr);
    if (isLookedAt && isFoe && moment.state == "Idle")
        pose = pose.looming();
    if (isFoe && (moment.state.starts_with("Attack") || moment.state.starts_with("Skill")))
        pose = pose.lurking(moment);
    if (std::ranges::any_of(clothes.worn, [](const Outfit::Worn &worn) { return worn.piece->isLong; }))
        pose.steps = 0.2f;
    return isLeftHanded ? pose.mirrored() : pose;
}

const Passage &Figure::seen() const
{
    const Place place = object().world();
    const float scale = place.scale.y * height / 100, legs = Skeleton::legs(build);
    const bool isInWindow = object().getAbove<ModelPlace>();
    const Moment moment = now();
    if (moment.state == "Marvel" && moment.seconds > Marvels)
        passage.watch(viewer);
    const bool raisesDust = !isFoe || moment.state.starts_with("Skill");
    passage.follow(moment, place, isInWindow ? 0 : legs * scale, raisesDust);
    passage.passInto(poseAt(passage.moment()), isInWindow ? 0 : legs, scale);
    return passage;
}

Vec3 Figure::aside() const
{
    return passage.isFresh() ? passage.aside(object().position()) : Vec3{};
}

Quat Figure::facing() const
{
    return passage.isFresh() ? passage.rotation() : object().rotation();
}

Vec3 Figure::wayOfBlow() const
{
    return facing() * (Pose::wayOfBlow(now(), style) * Vec3(isLeftHanded ? -1 : 1, 1, 1));
}

void Figure::show(Sight &sight, const Place &toEye) const
{
    Place root = object().world();
    if (!kept) {
        seen();
        root.position = passage.position(), root.rotation = passage.rotation();
    }
    const Moment moment = kept ? *kept : passage.moment();
    const Pose pose = kept ? poseAt(moment) : passage.pose();
    if (pose.gone >= 1 || !sight.maySee(toEye(root.position), 3 * height * root.scale.y))
        return;
    root.scale = Vec3::One * (root.scale.y * height / 100);
    const Skeleton skeleton(build, pose, moment.seconds);
    show(sight, toEye * root, pose, skeleton, Part::Whole);
    if (pose.isSwinging)
        showTrace(sight, toEye * root, moment);
    if (pose.dust > 0 && pose.dust < 1)
        showDust(sight, root, toEye,
                 root(lerp(skeleton.at(Bone::Hips).position, skeleton.at(Bone::Head).position, 0.5f)),
                 pose.dust);

    if (!kept && !sight.isStudio)
        showPuffs(sight, toEye, std::max(Skeleton::legs(build), Skeleton::legs(Build::Plain)) * root.scale.y);

    // One short shadow from hips to head tells where it stands, and costs little.
    if (material.color.a < 128 || pose.gone > 0.5f)
        return;
    const auto onGround = [&](Bone bone) {
        const Vec3 at = root(skeleton.at(bone).position);
        const Vec3 below = at - sight.toSun * ((at.y - root.position.y) * 0.4f);
        return Vec2{below.x, below.z};
    };
    const float size = root.scale.y;
    sight.shadows.push_back({onGround(Bone::Hips),
                             onGround(Bone::Head),
                             16 * size * skeleton.at(Bone::Hips).scale.x,
                             21 * size,
                             {}});
}
