// What the union's windows share, for their .cpp.
#pragma once
#include "engine/ui/input_field.h"
#include "engine/ui/toggle.h"
#include "features/union/membership.h"
#include "ui/kit/kit.h"
#include "windows/base_panel.h"

namespace unions {

enum Help { MembersHelp = 19, ShopHelp, PacketsHelp, TasksHelp }; // places in the table of messages
void showHelp(Panel &from, Help help);
void showIcon(Image &image, const std::string &icon); // any but the union icons leaves it as it is
void sewOn(Image &flag, const std::string &icon);     // the same without its tile

// A member's face is the hero who leads the crew, as the service told it last.
void fetchFaces(Done then = nullptr);
int leaderOf(const std::string &uid); // 0: unknown
void showFace(ItemCell &cell, const std::string &uid, const std::string &name = "");
const Object *modelOf(int hero); // none for one whom the game does not know

// Behind the loading page; the union's windows close.
void travelToUnion(int id);
void travelToMenu(Done then = nullptr);
void leaveScene(); // the same for a member, who is no longer online

template<class T> class Window : public BasePanel<T>, public UnionMembership {
public:
    void OnClose() { this->HidePanelSelf(); }

protected:
    // For a reply that only matters while this showing lasts.
    template<class Model, class Show> UnionManager::Action hear(Show show)
    {
        return as<Model>(this->answer(show));
    }
    // For a change of the union, which is told and fetched whether or not the window is still there.
    template<class Show> UnionManager::Action afterChange(const char *toastKey, Show show)
    {
        const auto settle = [toastKey](const URLbackInfo &reply) {
            if (reply.isGoodOrTold())
                toast(toastKey);
            if (!reply.saysNothing()) // even after a refusal: an earlier change may be the reason
                RefreshUnionUI();
        };
        return as<URLbackInfo>(
            this->answer(settle, [show](const URLbackInfo &reply) { show(reply.isGood()); }));
    }
    UnionManager::Action closeAfterChange(const char *toastKey = "kqe_329")
    {
        return afterChange(toastKey, [this](bool isDone) {
            if (isDone)
                OnClose();
        });
    }
};

} // namespace unions

// A line of a ranking: who, and a number.
class UnionRankRow final : public Component {
public:
    Ref<ItemCell> Face;
    Ref<Text> Place, Name, Unit, Number;
    Ref<Image> Medal;
    FIELDS(Face, Place, Name, Unit, Number, Medal)

    void show(int index, const std::string &uid, const std::string &member, int number);
};
