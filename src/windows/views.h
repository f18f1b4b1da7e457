#pragma once
#include "engine/core/object.h"

class Image;
class Sprite;
struct Pointer;

// What many windows show alike: grids of item cells, rows of stars, a 3D model, chosen tabs.

// `Num` cells, filled up to whole rows, named `CellName` and the index from `Begin` on.
void CreatBackpackCell(const Object &Cell, Object &ParentNode, int Begin, int Num, int RowNum,
                       const std::function<void(Object &)> &created, const std::string &CellName);
// Destroys the cells that a grid no longer needs, and keeps a few empty rows.
void CheckCellnum(Object &ParentNode, int NeedNum, int RowNum, int DefaultNumOfRow);
// The same for a list that goes with the cells.
template<class Row>
void CheckCellnum(Object &ParentNode, int NeedNum, int RowNum, int DefaultNumOfRow, std::vector<Row> &list)
{
    if (NeedNum >= ParentNode.childCount())
        return;
    CheckCellnum(ParentNode, NeedNum, RowNum, DefaultNumOfRow);
    list.erase(list.begin() + std::min(std::ssize(list), ptrdiff_t(ParentNode.childCount())), list.end());
}

// Spare: switches an image between two of its six looks.
void DealSelect(Image &image, const std::vector<Sprite> &sprites);
// A tap on one of several images lights it up and puts the one before out.
void SetSprite(Sprite Default, Sprite HighLight, Image &Click, Ref<Image> &Current);

void SetShowStar(const std::vector<Ref<Object>> &stars, int ShowNum);
void SetShowStar(const Object &stars, int ShowNum); // its children

// A model that stands there already stays. The other form keeps the old one until the frame's end.
void SetModel(Object &ParentNode, const Object *Model);
void SetModelNotImmediate(Object &ParentNode, const Object *Model);
void RotateModelParent(Object &parent, const Pointer &drag);

Sprite SpriteOfQuality(int quality); // the frame around goods and heroes
