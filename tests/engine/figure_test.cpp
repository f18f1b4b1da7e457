/*
 * Checks how figures look and move, from the lumps and marks they put into a Sight, through poses
 * and skeletons, to finished pictures of models in windows. Many tests step Loop::frame by a
 * sixtieth of a second, change the object or its animator and then ask figure.seen() for the place
 * and pose that a player sees, which follow the object smoothly. They call seen() in each frame
 * because that smoothing works from one look to the next. Skeleton positions are in hundredths of
 * the figure's height and need the scale height / 100 to become places in the world.
 */
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/core/resources.h"
#include "engine/core/template_reader.h"
#include "engine/media/model_view.h"
#include "engine/world/animator.h"
#include "engine/world/collider.h"
#include "engine/world/effects.h"
#include "engine/world/figure.h"
#include "engine/world/hide.h"
#include "engine/world/layers.h"
#include "engine/world/model_picture.h"
#include <gmock/gmock.h>

namespace {

// Sets the animator to the given part of the state and collects what the figure shows at the
// origin, without any frame passing. The result can be compared as a whole, and one equal to
// Sight() means that nothing is shown.
Sight looksOf(const Object &model, const char *state, float part)
{
    model.get<Animator>()->play(state, part);
    Sight sight;
    model.get<Figure>()->show(sight, {});
    return sight;
}

TEST(Figures, ATemplateSaysWhichMotionAStateHasAndWhenItsBlowLands)
{
    const Object &model = readTemplate("late", R"(<object template="figures/Pim">
        <Animator><states name="Skill1" motion="Thrust" blow="0.8"/></Animator></object>)")
                              ->copy();
    // How far forward the foremost lump is, which in a thrust is whatever is thrust. It has to be
    // far out at 0.8, the moment the template names, and back before and after it.
    const auto reach = [&](float part) {
        return std::ranges::max(looksOf(model, "Skill1", part).lumps, {},
                                [](auto &lump) { return lump.center.z; })
            .center.z;
    };
    EXPECT_LT(reach(0.5f), 4);
    EXPECT_GT(reach(0.8f), 6);
    EXPECT_LT(reach(1.5f), 4);
}

TEST(Figures, TheStruckFlashAndTheBeatenFade)
{
    const Object &model = *Resources::make("figures/Hound");
    Material &material = model.get<Figure>()->material;
    // The same lump is compared throughout, so any difference comes from the material or the
    // state.
    const Color own = looksOf(model, "Idle", 0).lumps.at(0).surface.color;
    material.glow = 0.3f;
    const Color lit = looksOf(model, "Idle", 0).lumps.at(0).surface.color;
    EXPECT_TRUE(lit.r > own.r && lit.g > own.g && lit.b > own.b) << "white lights up";
    // At a glow of 1 the material's colour replaces the figure's own completely, so the comparison
    // can be exact.
    material.color = Color::hex(0xFF0000), material.glow = 1;
    EXPECT_EQ(looksOf(model, "NormalHurt", 0).lumps.at(0).surface.color, material.color);
    // Beaten figures turn transparent late: about half at 0.82 of the state, and past its end
    // nothing of them is left.
    EXPECT_NEAR(looksOf(model, "Dead", 0.82f).lumps.at(0).surface.color.a, 128, 20);
    EXPECT_EQ(looksOf(model, "Dead", 1.1f), Sight());
}

TEST(Figures, AFightIsSparedWhatOnlyACloseLookShows)
{
    // Makes a new figure for each count, so no setting carries over. The studio is the close look
    // of a window; without it the figure is seen as in a fight, by default 100 away.
    const auto countOf = [](bool isFoe, bool isStudio, bool isBlack, auto counts, float away = 100) {
        Figure &figure = *Resources::make("figures/Pim")->get<Figure>();
        figure.isFoe = isFoe;
        // Black at full glow leaves just the outline, on which no surface can be told from
        // another.
        if (isBlack)
            figure.material.color = Color::hex(0), figure.material.glow = 1;
        Sight sight;
        sight.isStudio = isStudio, sight.halfSize = {1, 0.5f};
        figure.show(sight, {{0, 0, away}, {}, Vec3::One});
        return std::ranges::count_if(sight.lumps, counts);
    };
    const auto all = [](const Sight::Lump &) { return true; };
    const auto hasStuff = [](const Sight::Lump &lump) { return lump.surface.stuff != Sight::Stuff::Plain; };
    EXPECT_LT(countOf(false, false, false, all), countOf(false, true, false, all));
    EXPECT_GT(countOf(false, false, false, hasStuff), 0);
    // A foe has its surfaces in the studio, loses them in a fight at 100 and has them again at 20.
    // The hero keeps his in a fight even at 100.
    EXPECT_GT(countOf(true, true, false, hasStuff), 0);
    EXPECT_EQ(countOf(true, false, false, hasStuff), 0);
    EXPECT_GT(countOf(true, false, false, hasStuff, 20), 0) << "a boss enters";
    EXPECT_EQ(countOf(false, true, true, hasStuff), 0) << "a silhouette has no strands";
}

TEST(Figures, FurAndStoneAreRoughFromNearAndAsBrightAsSkinFromAfar)
{
    // Counts through the enumeration, so each value between Fur and Stone has to have a hide.
    for (int stuff = int(Sight::Stuff::Fur); stuff <= int(Sight::Stuff::Stone); ++stuff) {
        const Hide &hide = *Hide::of(Sight::Stuff(stuff));
        // The largest deviation of the tone along a line of 256 points that runs aslant through
        // the pattern. A small argument means a near look, where the roughness must show; at 1 it
        // has to have averaged out, or the figure would become brighter or darker with distance.
        const auto contrast = [&](float squares) {
            float most = 0;
            for (int i = 0; i < 256; ++i) {
                const Floats at = every(float(i) / 256);
                most = std::max(most, std::abs(hide.at(at, at * 3, hide.level(squares)).tone[0]));
            }
            return most;
        };
        EXPECT_GT(contrast(1 / 256.f), 0.08f) << stuff;
        EXPECT_LT(contrast(1), 0.01f) << stuff;
    }
}

TEST(Figures, NoFootComesThroughAGown)
{
    const auto stepOf = [](const char *name) {
        const Figure &figure = *Resources::make(name)->get<Figure>();
        // The same moment of the same attack for both, so the length of the step depends on the
        // figure alone.
        const Pose blow = figure.poseAt({"Attack0", {}, 0.4f});
        return Skeleton(figure.build, blow, 0).at(Bone::Foot).position.z;
    };
    EXPECT_GT(stepOf("figures/Pim"), 30);
    EXPECT_LT(stepOf("figures/Quenadra"), 15);
}

TEST(Figures, AStanceIsForWindows)
{
    Object &window = Object::make("window").add<ModelView>().object();
    // The first figure stands free and takes the pose of its fighting style; the second hangs
    // below a ModelView and takes its own stance.
    const Figure &fighter = *Resources::make("figures/Pim")->get<Figure>();
    const Figure &shown = *Resources::make("figures/Pim", &window)->get<Figure>();
    EXPECT_EQ(fighter.poseAt({}).body, Pose::of({}, fighter.style).body);
    EXPECT_EQ(shown.poseAt({}).body, shown.stance->body);
}

TEST(Figures, WhatAHeroCarriesFitsIntoItsFrame)
{
    Object &window = Object::make("window").add<ModelView>().object();
    const Vec2 frame{120, 240};
    for (const char *wide : {"Tamsivar", "Grumble", "Marrow", "Moss"}) {
        Object &hero = *Resources::make(std::string("figures/") + wide, &window);
        // Turns the front towards the viewer.
        hero.setLocalRotation(Quat::euler({0, 180, 0}));
        ModelPicture model;
        model.paint(window, 10, frame);
        float left = 0, right = 0;
        for (int y = 0; y < model.picture().height(); ++y)
            for (int x = 0; x < model.picture().width(); ++x) {
                const bool isSolid = model.picture().row(y)[x] >> 24 == 255;
                // A pixel that is not solid counts as 0, which changes neither bound, as left
                // starts at 0 and can only fall while right can only rise. Soft edges and shadows
                // may therefore reach beyond the frame.
                left = std::min(left, isSolid ? model.corner().x + float(x) : 0);
                right = std::max(right, isSolid ? model.corner().x + float(x) : 0);
            }
        EXPECT_GT(left, -3) << wide;
        EXPECT_LT(right, frame.x + 3) << wide;
        // The window is used again and may hold one hero at a time.
        hero.destroyNow();
    }
}

TEST(Figures, TheLastOfATroupeHoldsHisThingsOutwards)
{
    Troupe &row = Object::make("row").add<Troupe>();
    std::vector<float> lampAt;
    for (const char *name : {"first", "last"}) {
        Object &window = Object::make(name, &row.object()).add<ModelView>().object();
        Resources::make("figures/Pim", &window)->setLocalRotation(Quat::euler({0, 180, 0}));
    }
    for (ModelView *view : row.object().getAllBelow<ModelView>()) {
        // The second window is the last of the row, so its figure alone becomes left-handed.
        view->object().getBelow<Figure>()->isLeftHanded = row.endsWith(*view);
        ModelPicture model;
        model.paint(view->object(), 10, {240, 240});
        // The middle of the painted picture, measured from 120, the middle of the frame. What he
        // holds widens the picture on its side, so the sign tells which hand it is in.
        lampAt.push_back(model.corner().x + float(model.picture().width()) / 2 - 120);
    }
    EXPECT_LT(lampAt[0], 0);
    EXPECT_GT(lampAt[1], 0);
}

TEST(Figures, GoldInFullLightStaysGold)
{
    Object &window = Object::make("window").add<ModelView>().object();
    // Everything but the trumpet is #FF8080, in which red is far above green, so a pixel with too
    // much green can come from nothing but the metal.
    readTemplate("trumpet",
                 R"(<object rotation="0,180,0" template="figures/parts/Figure"><Figure weapon="trumpet"
        hair="#FF8080" skin="#FF8080" cloth="#FF8080" trim="#FF8080"><stance/></Figure></object>)")
        ->copy(&window);
    ModelPicture model;
    model.paint(window, 10, {120, 240});
    int green = 0;
    for (int y = 0; y < model.picture().height(); ++y)
        for (int x = 0; x < model.picture().width(); ++x) {
            const uint32_t pixel = model.picture().row(y)[x];
            // Counts solid pixels whose green is more than 60 above their red. Gold has more red
            // than green, and strong light must not turn that round.
            green += pixel >> 24 == 255 && (pixel >> 8 & 255) > (pixel >> 16 & 255) + 60;
        }
    EXPECT_EQ(green, 0);
}

TEST(Figures, EachWeaveShowsBothItsColors)
{
    Object &window = Object::make("window").add<ModelView>().object();
    // The cloth is red and the weave blue, 224 against 32 in the two channels, a difference of
    // 192. A threshold of 100 leaves room for shading and still keeps the two apart.
    for (const char *weave : {"stripes", "hoops", "dots", "checks", "diamonds"}) {
        Object &model = readTemplate("woven", std::string(R"(<object template="figures/parts/Figure">
            <Figure face="" cloth="#E02020" woven="#2020E0" weave=")") +
                                                  weave + R"("/></object>)")
                            ->copy(&window);
        ModelPicture picture;
        picture.paint(window, 10, {120, 240});
        int red = 0, blue = 0;
        for (int y = 0; y < picture.picture().height(); ++y)
            for (int x = 0; x < picture.picture().width(); ++x) {
                const uint32_t pixel = picture.picture().row(y)[x];
                const int more = int(pixel >> 16 & 255) - int(pixel & 255);
                red += more > 100, blue += more < -100;
            }
        EXPECT_GT(red, 100) << weave;
        EXPECT_GT(blue, 100) << weave;
        model.destroyNow();
    }
}

// How far the part that moves most goes within one of the next frames.
float largestStep(const Figure &figure, const std::function<void(int frame)> &change)
{
    // Head, hand and foot as they are seen in the world, with the smoothed place and rotation and
    // not those of the object.
    const auto places = [&] {
        const Passage &seen = figure.seen();
        const Skeleton skeleton(figure.build, seen.pose(), seen.moment().seconds);
        const Place root{seen.position(), seen.rotation(), Vec3::One * figure.height / 100};
        return std::vector{root(skeleton.at(Bone::Head).position), root(skeleton.at(Bone::Hand).position),
                           root(skeleton.at(Bone::Foot).position)};
    };
    float largest = 0;
    std::vector<Vec3> before = places();
    for (int frame = 0; frame < 20; ++frame) {
        Loop::frame(1.f / 60);
        // The change comes after the frame's step and before the look, so a jump that is not
        // smoothed would show in this very frame.
        change(frame);
        const std::vector<Vec3> now = places();
        for (size_t i = 0; i < now.size(); ++i)
            largest = std::max(largest, distance(before[i], now[i]));
        before = now;
    }
    return largest;
}

TEST(Figures, StatesTurnsAndShovesRunIntoEachOther)
{
    Object &pim = *Resources::make("figures/Pim");
    const Figure &figure = *pim.get<Figure>();
    // The limits are the farthest that a part may go in one frame. The shoves move the object by
    // 0.5 to and fro in each frame, and the figure may show less than half of that.
    const struct {
        const char *what;
        float most;
        std::function<void(int frame)> change;
    } cases[] = {
        {"a state", 0.5f, [&](int frame) { frame == 0 ? pim.get<Animator>()->play("Run") : void(); }},
        {"a turn", 1,
         [&](int) {
             pim.setRotation(Quat::euler({0, 90, 0}));
         }},
        {"shoves", 0.25f,
         [&](int frame) {
             pim.setPosition({0, 0, frame % 2 ? 0.f : 0.5f});
         }},
    };
    for (const auto &[what, most, change] : cases) {
        EXPECT_LT(largestStep(figure, change), most) << what;
        largestStep(figure, [](int) {}); // until he stands again
    }

    // Smoothing is for small differences. Over 40 units the figure would be seen sliding across
    // the field, so it has to be there within the next frame.
    pim.setPosition({0, 0, 40});
    Loop::frame(1.f / 60);
    EXPECT_EQ(figure.seen().position(), pim.position()) << "a leap is a cut";
}

TEST(Figures, TheStruckLeanAwayAndSpringBack)
{
    Object &pim = *Resources::make("figures/Pim");
    pim.setRotation(Quat::euler({0, 90, 0}));
    Figure &figure = *pim.get<Figure>();
    // Steps through the time and returns the head relative to the figure's place, turned into the
    // axes of the world. One call with 0.5 takes about 30 frames, one with 0.03 takes two.
    const auto headAfter = [&](float seconds) {
        for (float passed = 0; passed < seconds; passed += 1.f / 60) {
            Loop::frame(1.f / 60);
            figure.seen();
        }
        const Passage &seen = figure.seen();
        return seen.rotation() * Skeleton(figure.build, seen.pose(), 0).at(Bone::Head).position;
    };
    const Vec3 rest = headAfter(0.5f);
    // The blow's direction is one of the world. He faces along x and is struck along z, so the
    // head has to go sideways from his point of view.
    figure.reel({0, 5, 3});
    const Vec3 struck = headAfter(0.03f);
    EXPECT_GT(struck.z, rest.z + 8);
    // The idle sway goes on throughout, so the time is one at which his weight is back where it
    // was when the rest position was taken.
    EXPECT_LT(distance(headAfter(2.19f), rest), 2) << "with his weight on the same foot again";
}

TEST(Figures, WhoIsThrownStaysOnTheGround)
{
    Object &ground = Object::make("ground");
    // The top of the box is at height 0 and its edge at z = 10. Its layer marks it as part of the
    // scene, on which the thrown have to stay.
    ground.layer = Layer::Scene;
    ground.setPosition(Vec3::Up * -1);
    ground.add<BoxCollider>().size = {20, 2, 20};
    Object &hound = *Resources::make("figures/Hound");
    Figure &figure = *hound.get<Figure>();
    const auto thrownFrom = [&](float z) {
        hound.setPosition({0, 0, z});
        // Takes in the new place before the blow, so the throw is measured from z.
        figure.seen();
        figure.reel({0, 0, 1}, 3);
        float farthest = 0;
        for (int frame = 0; frame < 20; ++frame) {
            Loop::frame(1.f / 60);
            farthest = std::max(farthest, figure.seen().position().z - z);
        }
        return farthest;
    };
    // From the middle there is room for the whole throw. At 9 just one unit is left before the
    // edge, and he has to stop short of it.
    EXPECT_GT(thrownFrom(0), 2);
    EXPECT_LT(thrownFrom(9), 0.7f);
}

TEST(Figures, WhoIsThrownOnHisBackIsUpAtOnceWhenHeHasSomethingToDo)
{
    Object &pim = *Resources::make("figures/Pim");
    Figure &figure = *pim.get<Figure>();
    // Lets the frames pass and returns how far the hips are from their usual height; well below 0
    // means that he lies on the ground.
    const auto hipsAfter = [&](int frames) {
        while (frames-- > 0) {
            Loop::frame(1.f / 60);
            figure.seen();
        }
        return figure.seen().pose().hips.y;
    };
    hipsAfter(5);
    // He faces along +z, so a blow towards -z comes from the front and throws him on his back.
    figure.reel({0, 0, -1}, 1.5f);
    hipsAfter(1);
    EXPECT_LT(figure.seen().pose().body.x, -20) << "away from the blow at once";
    // The 28th frame after the blow, when he is still down. After 78 frames he has got up with
    // nothing to call him.
    EXPECT_LT(hipsAfter(27), -15);
    EXPECT_GT(hipsAfter(50), -8) << "by himself";
    hipsAfter(60);
    figure.reel({0, 0, -1}, 1.5f);
    hipsAfter(18);
    // He starts to run 18 frames after the blow and has to be up 8 frames later, 26 in all,
    // instead of taking his time as before.
    pim.get<Animator>()->play("Run");
    EXPECT_GT(hipsAfter(8), -8);
}

TEST(Figures, WhoIsKilledOnHisBackStaysThere)
{
    Object &pim = *Resources::make("figures/Pim");
    Figure &figure = *pim.get<Figure>();
    const auto highestHeadIn = [&](int frames) {
        float highest = 0;
        while (frames-- > 0) {
            Loop::frame(1.f / 60);
            const Skeleton skeleton(figure.build, figure.seen().pose(), 0);
            highest = std::max(highest, skeleton.at(Bone::Head).position.y);
        }
        return highest;
    };
    const float standing = highestHeadIn(5);
    figure.reel({0, 0, -1}, 1.5f);
    // After 30 frames he lies on his back. Dying from there must not lift him up first, so the
    // highest point of the head is what counts, not the last one.
    highestHeadIn(30);
    pim.get<Animator>()->play("Dead");
    EXPECT_LT(highestHeadIn(60), 0.6f * standing);
}

TEST(Figures, WhoseOwnPlaceFliesComesDownThere)
{
    Object &pim = *Resources::make("figures/Pim");
    Figure &figure = *pim.get<Figure>();
    // Five frames of rest come first, counted from -5, so the blow falls at frame 0.
    for (int frame = -5; frame < 24; ++frame) {
        Loop::frame(1.f / 60);
        if (frame == 0)
            figure.reel({0, 0, -1}, 1.5f);
        // The object itself is moved back by 15 * 0.3 = 4.5 units during the fall. The throw of
        // the blow must not be added on top, or he would land beyond his own place and be pulled
        // back.
        if (frame >= 0 && frame < 15)
            pim.setPosition(pim.position() + Vec3(0, 0, -0.3f));
        figure.seen();
    }
    EXPECT_LT(distance(figure.seen().position(), pim.position()), 0.5f);
}

TEST(Figures, FeetStayUntilOneHasToFollow)
{
    Object &pim = *Resources::make("figures/Pim");
    const Figure &figure = *pim.get<Figure>();
    // Moves the object evenly to z within 40 frames and returns where the foot then is in the
    // world. The first call, to 0, moves nothing and gives the place to compare with.
    const auto footAfterPushTo = [&](float z) {
        const float from = pim.position().z;
        for (int frame = 1; frame <= 40; ++frame) {
            Loop::frame(1.f / 60);
            pim.setPosition({0, 0, lerp(from, z, float(frame) / 40)});
            figure.seen();
        }
        const Passage &seen = figure.seen();
        const Place root{seen.position(), seen.rotation(), Vec3::One * figure.height / 100};
        return root(Skeleton(figure.build, seen.pose(), 0).at(Bone::Foot).position).z;
    };
    const float before = footAfterPushTo(0);
    // 0.15 can be made up by leaning, so the foot stays. For 2 he has to take steps, and the foot
    // ends up about as far on as the object, give or take its place within a step.
    EXPECT_NEAR(footAfterPushTo(0.15f), before, 0.03f);
    EXPECT_NEAR(footAfterPushTo(2), before + 2, 0.6f);
}

// How high he is thrown, or leaps, within so many frames.
float leapWithin(int frames, Figure &figure, bool fears = false)
{
    // Fear has to be renewed in each frame, as the game would do while the blow is still coming;
    // without that it dies down.
    float highest = 0;
    for (int frame = 0; frame < frames; ++frame) {
        Loop::frame(1.f / 60);
        if (fears)
            figure.beware({0, 0, 9});
        highest = std::max(highest, figure.seen().pose().travel.y);
    }
    return highest;
}

TEST(Figures, ASeriesOfBlowsIsOneFall)
{
    Figure &figure = *Resources::make("figures/Pim")->get<Figure>();
    leapWithin(5, figure);
    figure.reel({0, 0, 1});
    EXPECT_GT(leapWithin(14, figure), 5);
    // Comes 14 frames after the first blow, while he is still falling, and must not lift him
    // again. After 60 quiet frames the same blow counts as a new one.
    figure.reel({0, 0, 1});
    EXPECT_LT(leapWithin(14, figure), 2);
    leapWithin(60, figure);
    figure.reel({0, 0, 1});
    EXPECT_GT(leapWithin(14, figure), 5) << "a new one";
}

TEST(Figures, WhoSeesABlowComingStartsAndCalmsDownAgain)
{
    Figure &figure = *Resources::make("figures/Pim")->get<Figure>();
    EXPECT_LT(leapWithin(20, figure), 1);
    EXPECT_GT(leapWithin(20, figure, true), 5);
    // He starts just once: after that, fear shows in the feet, which stand wider apart until it
    // passes.
    leapWithin(60, figure, true);
    EXPECT_GT(figure.seen().pose().rightFoot.x, 0.15f) << "ready to leap away";
    leapWithin(60, figure);
    EXPECT_LT(figure.seen().pose().rightFoot.x, 0.1f);
}

TEST(Figures, ABlinkIsNotAFaceOfPain)
{
    // The third value is the part of the state and the fourth the seconds, which set the time of a
    // blink. At 3.3 the eyes are shut in Idle, and that has to be a different mood from pain.
    const auto moodAt = [](const char *state, float seconds) {
        return Pose::of({state, {}, 0.3f, seconds}, Style::Blade).mood;
    };
    EXPECT_EQ(moodAt("Idle", 3.3f), Mood::Shut);
    EXPECT_EQ(moodAt("Stretch", 1), Mood::Shut);
    EXPECT_EQ(moodAt("NormalHurt", 0.1f), Mood::Pained);
}

TEST(Figures, AFoeCrouchesLowerUntilHeStrikes)
{
    // How high the body is above the ground at the given part of the attack. Each tenth has to
    // take it at least one hundredth of his height lower, so the warning keeps growing.
    const auto height = [](const char *state, float part) {
        const Figure &crab = *Resources::make("figures/InkCrab")->get<Figure>();
        const Pose pose = crab.poseAt({state, {"Ram"}, part, 0, 0.48f});
        return Skeleton(crab.build, pose, 0).at(Bone::Body).position.y;
    };
    EXPECT_LT(height("Skill0", 0.2f), height("Skill0", 0.1f) - 1);
    EXPECT_LT(height("Skill0", 0.3f), height("Skill0", 0.2f) - 1);
}

TEST(Figures, AMarkFadesWhereItLiesAsItsRunnerGetsOn)
{
    GroundMark &lane = Object::make("lane").add<GroundMark>();
    lane.radius = 40, lane.breadth = 5, lane.passed = 0.25f;
    Sight sight;
    lane.show(sight, {});
    ASSERT_EQ(sight.marks.size(), 1u);
    // How much has passed is handed on as a number of its own. Centre and length stay as they
    // were, so the lane does not shrink or wander while it fades.
    EXPECT_EQ(sight.marks[0].center, Vec3());
    EXPECT_FLOAT_EQ(sight.marks[0].radius, 40);
    EXPECT_FLOAT_EQ(sight.marks[0].passed, 0.25f);
}

TEST(Figures, WhoIsAskedToIsSeenBesideHisPlaceAndComesBack)
{
    Object &hound = *Resources::make("figures/Hound");
    Figure &figure = *hound.get<Figure>();
    // Asks anew in each frame, or not at all if by is 0, and returns how far beside his place he
    // is seen.
    const auto asideAfter = [&](int frames, float by) {
        for (int frame = 0; frame < frames; ++frame) {
            Loop::frame(1.f / 60);
            if (by > 0)
                figure.stepAside({by, 0, 0});
            figure.seen();
        }
        return figure.aside().x;
    };
    asideAfter(5, 0);
    EXPECT_NEAR(asideAfter(60, 4), 4, 0.5f);
    // The object itself has not moved, so whatever goes by its position is not affected.
    EXPECT_EQ(hound.position(), Vec3());
    EXPECT_NEAR(asideAfter(90, 0), 0, 0.3f);
}

TEST(Figures, ABlowIsSeenToGoToWhoIsSeenALittleBesideIt)
{
    const auto facingIn = [](const char *state, Vec3 watched) {
        Object &pim = *Resources::make("figures/Pim");
        Figure &figure = *pim.get<Figure>();
        for (int frame = 0; frame < 15; ++frame) {
            Loop::frame(1.f / 60);
            pim.get<Animator>()->play(state, 0.3f);
            figure.watch(watched);
            figure.seen();
        }
        // The x of the direction he is seen to face. It is 0 straight ahead and the sine of the
        // angle otherwise: towards (6, 0, 8), which is 10 away, it is 0.6, a turn of about 37
        // degrees.
        return (figure.facing() * Vec3::Forward).x;
    };
    EXPECT_NEAR(facingIn("Attack0", {6, 0, 8}), 0.6f, 0.05f);
    // This place is about 127 degrees off his front, too far to be whom the blow is meant for.
    EXPECT_NEAR(facingIn("Attack0", {8, 0, -6}), 0, 0.01f) << "that is somebody else";
    EXPECT_NEAR(facingIn("Skill0", {6, 0, 8}), 0, 0.01f) << "a skill keeps its way";
}

TEST(Figures, WhoStopsLeansBackAndComesToStand)
{
    Object &pim = *Resources::make("figures/Pim");
    const Figure &figure = *pim.get<Figure>();
    // Moves him at an even speed in units per second and returns the lean of the body, in which
    // more is forwards and less is backwards.
    const auto leanAfter = [&](int frames, float speed) {
        for (int frame = 0; frame < frames; ++frame) {
            Loop::frame(1.f / 60);
            pim.setPosition(pim.position() + Vec3(0, 0, speed / 60));
            figure.seen();
        }
        return figure.seen().pose().body.x;
    };
    const float rest = leanAfter(30, 0);
    EXPECT_GT(leanAfter(6, 30), rest + 5) << "sets out";
    // Long enough for the lean of setting out to be over, so what follows is measured from an even
    // run.
    leanAfter(60, 30);
    EXPECT_LT(leanAfter(6, 0), rest - 5) << "brakes";
    EXPECT_NEAR(leanAfter(60, 0), rest, 1);
}

TEST(Figures, FeetStandOnTheGroundThatTheyRunOn)
{
    Object &pim = *Resources::make("figures/Pim");
    const Figure &figure = *pim.get<Figure>();
    pim.get<Animator>()->play("Run");
    for (const float speed : {10.f, 30.f}) {
        int standing = 0;
        // Holds the last frame's foot: z is its place, and y is just a mark, 1 if it was on the
        // ground.
        Vec3 before;
        for (int frame = 0; frame < 120; ++frame) {
            Loop::frame(1.f / 60);
            pim.setPosition(pim.position() + Vec3(0, 0, speed / 60));
            const Passage &seen = figure.seen();
            const Skeleton skeleton(figure.build, seen.pose(), 0);
            const Vec3 foot = seen.position() + skeleton.at(Bone::Foot).position * (figure.height / 100);
            const bool isDown = seen.pose().rightFoot.y == 0;
            // Counts pairs of frames in which the foot is down both times, after a second for the
            // run to settle. It may slide a quarter of the way that he covers in a frame: at a
            // speed of 10 that is 0.167 / 4, or about 0.04.
            if (frame > 60 && isDown && before.y > 0) {
                EXPECT_NEAR(foot.z, before.z, speed / 60 / 4) << speed;
                ++standing;
            }
            before = {0, isDown ? 1.f : 0.f, foot.z};
        }
        // Without this the test would pass with feet that hardly ever touch the ground.
        EXPECT_GT(standing, 5) << speed;
    }
}

TEST(Figures, UnknownPiecesAndMotionsAreNamed)
{
    // Has to exist before the template is read, since the complaints are made during reading. Both
    // are expected from one template, so the first must not end the reading.
    const Log::Capture log;
    readTemplate("odd",
                 R"(<object><Figure hat="cap teapot"/><Animator><states motion="Jig"/></Animator></object>)");
    EXPECT_THAT(log.text, testing::AllOf(testing::HasSubstr("teapot"), testing::HasSubstr("Jig")));
}

} // namespace
