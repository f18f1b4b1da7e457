#include "combat/core/rules/effect_audio_manager.h"
#include "combat/core/rules/labels.h"
#include "duel.h"
#include "engine/media/audio.h"
#include "engine/ui/text.h"
#include "engine/world/camera.h"
#include "engine/world/figure.h"
#include "support/pass.h"

using Feedback = Duel;

TEST_F(Feedback, aNumberFollowsTheHeadWhileTheFightRuns)
{
    Object::make("camera").add<Camera>().isMain = true;
    strike(hero, enemy, {Lands, Ordinary});
    const DamageNum &number = *Scene::find<DamageNum>();
    EXPECT_EQ(number.NumText->text(), "89");
    EXPECT_EQ(number.object().position(), Vec3()); // the middle of the canvas

    enemy.object().setPosition({5, 0, 20});
    GameManager::Instance().gamestate = GameState::Pause;
    pass(0.1f);
    EXPECT_EQ(number.object().position().x, 0);
    GameManager::Instance().gamestate = GameState::GameRun;
    pass(0.1f);
    EXPECT_NEAR(number.object().position().x, 155.9, 0.1);
}

TEST_F(Feedback, numbersOfOneMomentStandBesideEachOther)
{
    Object::make("camera").add<Camera>().isMain = true;
    for (int i = 0; i < 3; ++i)
        strike(hero, enemy, {Lands, Ordinary});
    pass(0.1f);
    std::set<float> places;
    for (const DamageNum *number : Scene::findAll<DamageNum>())
        places.insert(number->object().position().x);
    EXPECT_EQ(places, (std::set<float>{-86, 0, 86}));
}

TEST_F(Feedback, soundsOverlapAndSpareSourcesGo)
{
    EffectAudioManager &sounds = Object::make("sounds").add<EffectAudioManager>();
    pass(0.05f);
    for (const auto &[atOnce, kept] : {std::pair{10u, 10u}, {11u, 0u}}) {
        for (unsigned i = 0; i < atOnce; ++i)
            sounds.PlaySound("hit", 0.4f);
        EXPECT_EQ(sounds.audios.size(), atOnce);
        pass(10);
        EXPECT_EQ(sounds.audios.size(), kept);
    }
}

TEST_F(Feedback, aBlowHoldsThePictureOfWhoIsStruckAndNotHimself)
{
    const Figure &figure = enemy.object().add<Figure>();
    enemy.play("NormalHurt");
    figure.seen();
    pass(0.02f);
    enemy.ReceiveAttack({.force = {0, 0, 30}, .damage = 1}, &hero);
    const float seen = figure.seen().position().z; // to the sides he trembles
    const float time = enemy.animator->current().time;
    pass(0.02f);
    enemy.object().setPosition(enemy.position() + Vec3(0, 0, 1));
    EXPECT_EQ(figure.seen().position().z, seen);
    EXPECT_GT(enemy.animator->current().time, time);
    pass(0.2f);
    EXPECT_NE(figure.seen().position().z, seen);
}

TEST_F(Feedback, ofAQuickSeriesOnlyTheFirstBlowLightsAHeroUp)
{
    const Figure &figure = hero.object().add<Figure>();
    hero.collectRenderers();
    const auto lightsUp = [&] {
        hero.Restmaterial();
        strike(enemy, hero, {Lands, Ordinary});
        return figure.material.glow > 0;
    };
    const auto wait = [&](int frames) {
        for (; frames > 0; --frames)
            pass(0.02f), figure.seen();
    };
    wait(2);
    EXPECT_TRUE(lightsUp());
    wait(4);
    EXPECT_FALSE(lightsUp());
    wait(12);
    EXPECT_TRUE(lightsUp());
    const float bright = figure.material.glow;
    wait(3);
    EXPECT_EQ(figure.material.glow, bright) << "for 0.18 s";
    wait(17);
    hero.roleInfo->HP *= 100;
    EXPECT_TRUE(lightsUp());
    EXPECT_LT(figure.material.glow, bright / 2) << "a scratch";
}
