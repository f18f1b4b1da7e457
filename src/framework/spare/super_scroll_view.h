// A long list in a scroll view, with buttons that move it by one entry.
//
//     taskList->SetScroller(taskCell, tasks, {}, [this] { refresh(); });
#pragma once
#include "engine/tween/tween.h"
#include "engine/ui/recycling_list.h"
#include <any>

class Button;

// Shows one entry. It overrides what fits it best; the list calls all three.
class ItemMgr : public Component {
public:
    std::function<void()> refreshAction; // asks the list's owner to refresh
    void SetRefreshAction(std::function<void()> action) { refreshAction = std::move(action); }

    virtual void UpdateInfo(int) {}
    virtual void UpdateInfo(const std::any &) {} // the entry, when the list was given its entries
    virtual void UpdateInfo(const std::any &, int) {}
};

enum class BtnHideMode { Interactable, Active };

class SuperScrollView final : public Component {
public:
    float rowOrLineSpacing = 5;
    Ref<Object> itemPrefab;
    int maxItemCount = 0; // item objects that fill the view, counted at the first set-up unless given
    int datasNum = 0;
    Ref<Button> lastBtn, nextBtn;
    BtnHideMode btnHideMode = BtnHideMode::Interactable; // how a button looks that leads nowhere

    using IndexChange = std::function<void(int lastIndex)>;
    // Without a template the list keeps its own, without `onChange` the earlier one.
    void SetScroller(const Object *item, int count, IndexChange onChange = {},
                     std::function<void()> refresh = {});
    template<class T> void SetScroller(const Object *item, const std::vector<T> &entries,
                                       IndexChange onChange = {}, std::function<void()> refresh = {})
    {
        dataList.assign(entries.begin(), entries.end());
        SetScroller(item, int(entries.size()), std::move(onChange), std::move(refresh));
    }

    void JumpToIndex(int index);
    void FlopPage(bool isNext);
    int LastShowIndex() const; // at the view's beginning
    int NextShowIndex() const; // at its end
    bool CantScrollLast() const { return LastShowIndex() == 0; }
    bool CantScrollNext() const; // the last entry is seen as a whole

    int firstIndex = 0, lastIndex = 0; // of the entries that have an item object

    std::string_view needs() const override { return "ScrollView"; }

    // After the list, which places the items.
    static constexpr int order = 1;
    void firstFrame() override;
    void lateFrame() override;
    FIELDS(rowOrLineSpacing, itemPrefab, maxItemCount, datasNum, lastBtn, nextBtn, btnHideMode)
    OPERATIONS(JumpToIndex, FlopPage)

private:
    void makeItems(const Object &content);
    void update(Object &item, int index);
    void follow();
    float viewLength() const;

    Ref<RecyclingList> list;
    std::vector<std::any> dataList;
    IndexChange onLastIndexChange;
    std::function<void()> refreshAction;
    Tween flop;
};
