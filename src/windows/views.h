#pragma once
#include <functional>
#include <string>
#include <vector>

class Image;
class Object;
class Sprite;
class Sprite;
struct Pointer;
template<class T> class Ref;

// What many windows show alike: grids of item cells, rows of stars, a 3D model, chosen tabs.

// `Num` cells, filled up to whole rows, named `CellName` and the index from `Begin` on.
void CreatBackpackCell(const Object &Cell, Object &ParentNode, int Begin, int Num, int RowNum,
                       const std::function<void(Object &)> &created, const std::string &CellName);
// Destroys the cells that a grid no longer needs, and keeps a few empty rows.
void CheckCellnum(Object &ParentNode, int NeedNum, int RowNum, int DefaultNumOfRow);

// Switches an image between two of its six looks.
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
