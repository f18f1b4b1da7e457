// A tutorial as data. Each is a file in assets/tutorials; docs/tutorials.md tells how to write one.
#pragma once
#include "engine/core/component.h"
#include "engine/math/vector.h"

enum class TextDirection { Up = 0, Down, Left, Right };
bool parseField(std::string_view text, TextDirection &side);
void formatField(TextDirection side, std::string &out);

// One step: some lines of talk, or a control that is pointed at.
struct Tutorial {
    struct Line {
        std::string DialogueAnim = "Talk"; // the speaker's state
        std::string Context;               // the key of its text; without one the last text stays
        FIELDS(DialogueAnim, Context)
    };

    int StepID = 0;
    std::vector<Line> Dialogue;
    std::string ButtonPath; // each name lies anywhere below the one before
    std::string Tips;       // the key of a text beside the control
    std::string Topic;      // the path of what that text stands beside instead, so that it hides no more
    TextDirection Dire = TextDirection::Up;
    bool isClick = false;       // waits for a press, which the control gets
    bool isPointerDown = false; // waits for a touch, which the control does not get
    std::string Clip;           // a gesture: a state of the finger
    bool notShowFinger = false;
    std::vector<std::string> OpenObject; // paths of objects that are shown when hidden, and hidden when shown

    // For the main menu's town
    std::string NameIn3D; // the building that alone takes taps
    Vec3 CameraRot, CameraPos;
    bool needBoxCollider = false; // none takes any

    bool HaveDialogue() const { return !Dialogue.empty(); }
    bool asks() const { return isClick || isPointerDown || !Clip.empty(); } // something of the player
    FIELDS(StepID, Dialogue, ButtonPath, Tips, Topic, Dire, isClick, isPointerDown, Clip, notShowFinger,
           OpenObject, NameIn3D, CameraRot, CameraPos, needBoxCollider)
};

class TutorialSystem final : public Component {
public:
    struct Material {
        int ItemID = 0, ItemNum = 0;
        FIELDS(ItemID, ItemNum)
    };

    std::vector<Tutorial> TutorialStep;
    std::vector<Material> TutorialMaterial; // granted at its start
    FIELDS(TutorialStep, TutorialMaterial)
};
