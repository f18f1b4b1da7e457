/*
 * Fills and trims grids of cells, lights stars, swaps the sprites of images and places models
 * under a holder. Adding and removing cells share one row count and one sizing step, so the
 * container follows its content both ways. The two model functions run the same steps and differ
 * only in how the old child is removed. Nothing is remembered here: what is selected or shown is
 * read from the objects passed in.
 */
#include "windows/views.h"
#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include "engine/ui/pointer.h"
#include "engine/ui/sprite.h"
#include "framework/core/m_debug.h"

// --- Grids

static int rowsOf(int cells, int rowLength)
{
    // Rounds up: 7 cells in rows of 3 give (7 + 2) / 3 = 3 rows. A length of zero or less gives 0
    // instead of a division by zero.
    return rowLength > 0 ? (cells + rowLength - 1) / rowLength : 0;
}

// As large as its content, by the layout that the container has.
static void fitContent(Object &container, int rowLength)
{
    const auto layout = container.get<LayoutGroup>();
    if (layout && (layout->fitWidth || layout->fitHeight))
        return; // it does so itself
    auto &rect = container.getOrAdd<RectTransform>();
    const int count = container.childCount();
    if (const auto grid = container.get<GridLayout>(); grid && rowLength > 0) {
        const Vec2 cell = grid->cellSize + grid->spacing;
        rect.setSize({cell.x * float(rowLength), cell.y * float(rowsOf(count, rowLength))});
    } else if (const auto column = container.get<VerticalLayout>()) {
        rect.setHeight(column->spacing.y * float(count));
    } else if (const auto row = container.get<HorizontalLayout>()) {
        rect.setWidth(row->spacing.x * float(count));
    }
}

void CreatBackpackCell(const Object &Cell, Object &ParentNode, int Begin, int Num, int RowNum,
                       const std::function<void(Object &)> &created, const std::string &CellName)
{
    // The end is rounded up over Begin + Num, not over Num alone: Begin 4, Num 3 and RowNum 5 give
    // 2 rows, so the cells 4 to 9 are made.
    const int end = RowNum > 0 ? rowsOf(Begin + Num, RowNum) * RowNum : Begin + Num;
    for (int i = Begin; i < end; ++i) {
        Object &cell = Cell.copy(&ParentNode);
        cell.setLocalPosition({});
        cell.setLocalScale(Vec3::One);
        cell.setName(CellName + std::to_string(i));
        if (created)
            created(cell);
    }
    fitContent(ParentNode, RowNum);
}

void CheckCellnum(Object &ParentNode, int NeedNum, int RowNum, int DefaultNumOfRow)
{
    if (NeedNum >= ParentNode.childCount())
        return;
    // With 7 needed, rows of 5 and a default of 4 rows, max(2, 4) * 5 = 20 cells stay.
    const int keep = RowNum * std::max(rowsOf(NeedNum, RowNum), DefaultNumOfRow);
    // The loop ends only because the count falls at once; a removal put off to the frame's end
    // would keep it turning.
    while (ParentNode.childCount() > keep)
        ParentNode.child(keep)->destroyNow();
    fitContent(ParentNode, RowNum);
}

// --- Stars

void SetShowStar(const std::vector<Ref<Object>> &stars, int ShowNum)
{
    // Too high a number leaves the stars as they were, while a negative one puts them all out.
    if (ShowNum > int(stars.size()))
        return MDebug::Log("参数错误");
    for (int i = 0; i < int(stars.size()); ++i)
        stars[size_t(i)]->setActive(i < ShowNum);
}

void SetShowStar(const Object &stars, int ShowNum)
{
    SetShowStar(std::vector<Ref<Object>>(stars.children().begin(), stars.children().end()), ShowNum);
}

// --- Chosen images

void DealSelect(Image &image, const std::vector<Sprite> &sprites)
{
    constexpr size_t chosen = 5, plain = 3;
    image.setSprite(sprites.at(image.sprite() == sprites.at(chosen) ? plain : chosen));
}

void SetSprite(Sprite Default, Sprite HighLight, Image &Click, Ref<Image> &Current)
{
    if (Current == &Click)
        return;
    Click.setSprite(HighLight);
    if (Current)
        Current->setSprite(Default);
    Current = Click;
}

// --- Models

static void showModel(Object &holder, const Object *model, void (Object::*remove)())
{
    if (!model)
        return MDebug::LogError("模型是空！");
    if (Object *old = holder.child(0)) {
        // Only the names are compared, so a different model of the same name is not copied; the
        // old one is just switched on.
        if (old->name() == model->name()) {
            MDebug::Log("模型一致");
            return old->setActive(true);
        }
        (old->*remove)();
    }
    Object &shown = model->copy(&holder);
    shown.setLocalPosition({});
    shown.toFront(); // the first child is the one that counts, also while the old one is still there
}

void SetModel(Object &ParentNode, const Object *Model)
{
    showModel(ParentNode, Model, &Object::destroyNow);
}
void SetModelNotImmediate(Object &ParentNode, const Object *Model)
{
    showModel(ParentNode, Model, &Object::destroy);
}

void RotateModelParent(Object &parent, const Pointer &drag)
{
    constexpr float degrees = -0.8f; // for each unit of the canvas: half a turn takes a quarter of the screen
    // The new turn stands on the left, so it goes around the fixed up axis even when the parent is
    // tilted.
    parent.setRotation(Quat::around(Vec3::Up, drag.delta.x * degrees) * parent.rotation());
}

Sprite SpriteOfQuality(int quality)
{
    // Values outside the range take the nearest frame: 0 gives quality-1 and 9 gives quality-6.
    return "quality-" + std::to_string(std::clamp(quality, 1, 6));
}
