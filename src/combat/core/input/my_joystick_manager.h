// Leads the HUD's stick and buttons to the controlled hero. The keyboard works the same controls: W, A, S, D
// and the arrows the stick, J the attack button, 0 to 4 the skill buttons.
#pragma once
#include "engine/core/component.h"
#include "engine/math/vector.h"

class JoyStick;
class Player;
class Text;
enum class PlayerStateType;
struct HeroData;

class MyJoystickManager final : public Component {
public:
    static inline Ref<MyJoystickManager> Instance;
    static inline std::shared_ptr<HeroData> role; // whose skills the buttons show
    static inline float donwTime = 0;             // of the last press of the attack button

    Ref<JoyStick> joystick, joystickTutorial;
    // The HUD's buttons. The key of one that is hidden or switched off does nothing.
    Ref<Object> attackButton;
    std::vector<Ref<Object>> skillButtons;
    bool isTest = false; // a skill button stands for its slot
    Ref<Text> enemyActText;

    static bool isStickTouched();

    void OnJoyStickBegin(Vec2) {}
    void OnJoyStickMove(Vec2 dir);
    void OnJoyStickEnd();
    void SetAttack();
    void AttackDown();
    void AttackUp();
    void letGo(); // of everything, as when a lesson holds the game
    void SetSkill(int skill);
    void ControEnemyAct();  // spare
    void changeRole(int) {} // spare

    void firstFrame() override;
    void frame() override;
    void hidden() override;
    FIELDS(joystick, joystickTutorial, attackButton, skillButtons, isTest, enemyActText)
    OPERATIONS(SetAttack, AttackDown, AttackUp, SetSkill, ControEnemyAct, changeRole)

private:
    void steerByKeys();
    void pressByKeys();
    void tellSkill(int skill);
    void repeatSkill();

    Ref<JoyStick> heldByKeys;
    bool attacksByKey = false;
    Ref<Player> commanded; // who was to cast it
    std::optional<int> wantedSkill;
    float wantedSince = 0;
    PlayerStateType heroState{}; // in the last frame
};
