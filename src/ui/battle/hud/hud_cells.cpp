#include "ui/battle/hud/hud_cells.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/skills.h"
#include "engine/tween/tween.h"
#include "shell/hub/foe_face.h"
#include "ui/kit/kit.h"

// --- Heroes

void _HeroInfo::show(const HeroData &hero, const HeroData &grown) const
{
    showHead(hero.RoleIcon);
    Level->set(text("kit_level", grown.Level));
    Star->show(grown.Quality);
    Blood->setFillAmount(1);
}

static Sprite portrait(const std::string &head)
{
    return HubDisplays::GetSprite(head.ends_with("_1") ? head.substr(0, head.size() - 2) : head);
}

void _HeroInfo::showHead(const std::string &head) const
{
    Icon->setSprite(portrait(head));
}

void _HeroInfo::showHealth(float current, float maximum) const
{
    const float part = maximum > 0 ? current / maximum : 0;
    Blood->setFillAmount(part);
    Blood->setColor(Color::hex(part < 0.3f ? 0xF0564A : 0x6FD86A));
}

bool _HeroInfo::isBarred() const
{
    return SwapHeroCDMask->object().isActive();
}

void _HeroInfo::bar(float seconds) const
{
    Tween::kill(*SwapHeroCDMask);
    const bool isAlive = Blood->fillAmount() > 0;
    SwapHeroCDMask->object().setActive(true);
    SwapHeroCDMask->setFillAmount(1);
    SwapHeroCD->object().setActive(isAlive);
    if (!isAlive)
        return;
    const auto countDown = [box = *this, seconds](float part) {
        box.SwapHeroCDMask->setFillAmount(1 - 0.9f * part);
        box.SwapHeroCD->set(int(seconds * (1 - part)));
    };
    countDown(0);
    Tween::run(*SwapHeroCDMask, seconds, countDown).ease(Ease::Linear).onEnd([box = *this] { box.unbar(); });
}

void _HeroInfo::unbar() const
{
    Tween::kill(*SwapHeroCDMask);
    SwapHeroCDMask->object().setActive(false);
}

// --- Skills

void _SkillInfo::show(const SkillData &skill) const
{
    Icon->setSprite(HubDisplays::GetSprite(skill.Icon));
    ColdDownImage->setSprite(Icon->sprite());
}

void showUsable(Image &face, bool usable)
{
    face.setMaterial(usable ? "" : HubDisplays::GreyMaterial);
    face.setColor(usable ? Color() : Color::hex(0x8088A0));
}

void _SkillInfo::setUsable(bool usable) const
{
    Icon->get<Button>()->setInteractable(usable);
    showUsable(*Icon, usable);
}

// --- Bosses

void BossBar::show(const HeroData &boss) const
{
    BossHead->setSprite(foeFace(boss));
    BossTag->setSprite(HubDisplays::Tags[boss.Species]);
    BossName->set(boss.LRoleName());
}

void BossBar::showHealth(float part) const
{
    constexpr float seen = 0.02f; // a boss who still stands never looks as if he had nothing left
    if (part == BossBlood->fillAmount())
        return;
    BossBlood->setFillAmount(part);
    Tween::kill(*lost);
    if (part > 0)
        Tween::fillTo(*lost, std::max(part, seen), 0.6f);
    else
        Tween::fillTo(*lost, 0, 0.25f).realTime(); // the last blow is seen in slow motion
}
