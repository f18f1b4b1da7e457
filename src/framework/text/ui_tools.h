// Lists whose cells are copies of one template.
#pragma once
#include "engine/ui/widget.h"
#include <functional>

class UITools {
public:
    // Collects the cells below `parent` and makes the missing ones. All are hidden afterwards: the caller
    // fills and shows the first `count`. There may be more.
    template<class T>
    static void AutoGenerateCell(const T &t, Object &parent, std::vector<Ref<T>> &pool, int count)
    {
        pool.clear();
        for (Object *child : parent.children()) {
            if (T *cell = child->get<T>())
                pool.push_back(cell);
            child->setActive(false);
        }
        while (int(pool.size()) < count)
            pool.push_back(hiddenCopy(t.object(), parent).template get<T>());
    }

    static Object &hiddenCopy(const Object &cell, Object &parent);
};

namespace Helper {
struct AutoCreateChildrenObj {
    // Makes the missing children and shows just the first `totalChildCount`.
    static void AutoCreateChildren(Object &trans, const Object &cell, int totalChildCount); // spare
};
}

// Tells whoever asked when its object's rectangle has got another size.
class ContentSizeFitterEvent final : public Widget {
public:
    std::function<void(Vec2 size)> change;

    void lateFrame() override;

private:
    Vec2 known{-1, -1};
};

struct ContentSizeFitterExtensions {
    static void CallBack(Component &contentSizeFitter, std::function<void(Vec2 size)> change);
};
