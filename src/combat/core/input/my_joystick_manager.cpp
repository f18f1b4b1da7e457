#include "combat/core/input/my_joystick_manager.h"
#include "combat/core/actors/surroundings.h"
#include "combat/core/input/joystick.h"
#include "combat/core/states/player_states.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/time.h"
#include "engine/ui/event_system.h"
#include "engine/ui/key_steering.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "inventory/heroes/skills.h"

COMPONENT(MyJoystickManager)

void MyJoystickManager::firstFrame()
{
    Instance = this;
    for (const Ref<JoyStick> &stick : {joystick, joystickTutorial}) {
        if (!stick)
            continue;
        stick->OnJoyStickTouchBegin.listen(*this, [this](Vec2 dir) { OnJoyStickBegin(dir); });
        stick->OnJoyStickTouchMove.listen(*this, [this](Vec2 dir) { OnJoyStickMove(dir); });
        stick->OnJoyStickTouchEnd.listen(*this, [this] { OnJoyStickEnd(); });
    }
}

void MyJoystickManager::hidden()
{
    AttackUp();
    KeySteering::suspended = false;
}

// --- The stick

bool MyJoystickManager::isStickTouched()
{
    const auto isTouched = [](const Ref<JoyStick> &stick) { return stick && stick->isTouched; };
    return Instance && (isTouched(Instance->joystick) || isTouched(Instance->joystickTutorial));
}

// Nobody lets go of stick or sword to cast, so neither calls off the skill that waits for the end of a cast.
template<class Command> static void keepWaitingSkill(Player &hero, Command command)
{
    const std::vector<int> waiting = hero.skillList;
    command();
    if (hero.stateType == PlayerStateType::Skill)
        hero.skillList = waiting;
}

void MyJoystickManager::OnJoyStickMove(Vec2 dir)
{
    // Within its inner circle the stick tells a length of 0.1, give or take the rounding.
    constexpr float deadZone = 0.1001f;
    Player *hero = PlayerManager::curPlayer.get();
    if (!hero || !combat::isRunning() || dir.length() <= deadZone)
        return;
    hero->_dir = dir;
    keepWaitingSkill(*hero, [&] { hero->SetMove(dir.x, dir.y); });
}

void MyJoystickManager::OnJoyStickEnd()
{
    Player *hero = PlayerManager::curPlayer.get();
    if (!hero || !combat::isRunning())
        return;
    if (hero->stateType == PlayerStateType::Run) {
        hero->enter<PlayerIdle>();
        hero->isRun = false;
    }
    hero->forgetStick();
}

// --- The buttons

void MyJoystickManager::SetAttack()
{
    if (Player *hero = PlayerManager::curPlayer.get())
        keepWaitingSkill(*hero, [hero] { hero->SetAttack(); });
}

static bool canBePressed(const Ref<Object> &button)
{
    const Selectable *control = button ? button->get<Selectable>() : nullptr;
    return !button || (control ? control->answers() : button->isShown());
}

void MyJoystickManager::AttackDown()
{
    AttackUp();
    if (!canBePressed(attackButton)) // a lesson closes it
        return;
    donwTime = float(Time::game);
    SetAttack();
    invokeEvery("SetAttack", 0.2f, 0.2f);
}

void MyJoystickManager::AttackUp()
{
    cancelInvoke("SetAttack");
    attacksByKey = false;
}

void MyJoystickManager::letGo()
{
    AttackUp();
    for (const Ref<JoyStick> &stick : {joystick, joystickTutorial})
        if (stick && stick->isTouched)
            stick->OnPointerUp();
}

static std::optional<int> skillOnButton(Player &hero, size_t button, const HeroData *record)
{
    if (hero.roleInfo->haveSerialModel) {
        const auto &skills = hero.HeroSkills[hero.roleInfo->curModel];
        return button < skills.size() ? std::optional(skills[button].ID) : std::nullopt;
    }
    if (!record)
        return std::nullopt;
    const auto skills = HeroSkills::getInitiativeSkill(*record);
    if (button >= skills.size())
        return std::nullopt;
    MDebug::Log(record->RoleModel + " " + std::to_string(skills[button]->ID) + " " + hero.name());
    return skills[button]->ID;
}

void MyJoystickManager::SetSkill(int skill)
{
    commanded = PlayerManager::curPlayer;
    wantedSkill = skill;
    wantedSince = float(Time::game);
    tellSkill(skill);
}

// A hero who is struck hears nothing and forgets what he was about to do. After a cast or an attack he goes
// on with the next skill only near a target, and gives it up when that falls on his way. In a crowd that
// would swallow most presses, so he is told again when he is free.
void MyJoystickManager::repeatSkill()
{
    using enum PlayerStateType;
    constexpr float patience = 1.5f;
    const Ref<Player> hero = PlayerManager::curPlayer;
    const PlayerStateType now = hero ? hero->stateType : Idle, before = std::exchange(heroState, now);
    const bool isFree = now != Skill && now != Hurt && (now == Idle || !hero->willDoSkill);
    if (!isFree)
        wantedSince = float(Time::game);
    if (!hero || hero != commanded || (now == Skill && hero->skillList.empty()) ||
        float(Time::game) - wantedSince > patience)
        wantedSkill.reset();
    if (!wantedSkill || !isFree)
        return;
    const bool wasBusy = now != before && (before == Skill || before == Hurt || before == Attack);
    const bool hasGivenUp = now == Idle && hero->willDoSkill;
    if (wasBusy || hasGivenUp)
        tellSkill(*wantedSkill);
}

void MyJoystickManager::tellSkill(int skill)
{
    Player *hero = PlayerManager::curPlayer.get();
    if (!hero)
        return;
    if (isTest)
        return hero->SetSkill(skill, true);
    if (skill == 0 && hud().SkillTipActive())
        hud().CloseSKillTip();
    if (const std::optional<int> id = skillOnButton(*hero, size_t(skill), role.get()))
        hero->SetSkill(*id, false);
}

void MyJoystickManager::ControEnemyAct()
{
    bool &acts = LevelManger::Instance->EnemyAct;
    acts = !acts;
    if (enemyActText)
        enemyActText->set(acts ? "开启" : "关闭");
}

// --- The keyboard

void MyJoystickManager::frame()
{
    // While the fight runs the arrows move the hero; in a pause they move among the buttons again.
    KeySteering::suspended = combat::isRunning();
    // The HUD's own controls have keys of theirs. In a lesson the arrows would leave a ring on one.
    if (const Object *chosen = EventSystem::selected();
        chosen && EventSystem::showsFocus() && chosen->isBelow(object()))
        EventSystem::select(nullptr);
    repeatSkill();
    if (Player::readsKeysItself() || EventSystem::typing())
        return;
    steerByKeys();
    pressByKeys();
}

static Vec2 directionOfKeys()
{
    const auto held = [](Key letter, Key arrow) {
        return float(EventSystem::isHeld(letter) || EventSystem::isHeld(arrow));
    };
    return {held(Key::D, Key::Right) - held(Key::A, Key::Left),
            held(Key::W, Key::Up) - held(Key::S, Key::Down)};
}

void MyJoystickManager::steerByKeys()
{
    const Vec2 direction = directionOfKeys();
    const Ref<JoyStick> &stick =
        joystickTutorial && joystickTutorial->isShown() ? joystickTutorial : joystick;
    if (direction != Vec2{} && stick && stick->isShown()) {
        heldByKeys = stick;
        stick->push(direction);
    } else if (heldByKeys) {
        std::exchange(heldByKeys, {})->OnPointerUp();
    }
}

// Each skill has its number, and a letter within reach of the finger on J.
static bool isSkillKeyStruck(size_t button)
{
    static constexpr Key letters[RoleInfo::skillsPerModel] = {Key::K, Key::L, Key::U, Key::I, Key::O};
    return EventSystem::wentDown(letters[button]) || EventSystem::wentDown(Key(size_t(Key::Digit0) + button));
}

void MyJoystickManager::pressByKeys()
{
    // A key that was held through a pause needs no new press.
    const bool begins = EventSystem::wentDown(Key::J) || (EventSystem::isHeld(Key::J) && !attacksByKey);
    if (begins && canBePressed(attackButton)) {
        AttackDown();
        attacksByKey = true;
    }
    if (attacksByKey && !EventSystem::isHeld(Key::J))
        AttackUp();
    for (size_t button = 0; button < RoleInfo::skillsPerModel; ++button)
        if (isSkillKeyStruck(button) && (button >= skillButtons.size() || canBePressed(skillButtons[button])))
            SetSkill(int(button));
}
