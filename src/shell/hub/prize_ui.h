#pragma once
#include "engine/core/fields.h"

class Image;
class Object;
class Text;

// A cell that shows one drop of a stage. Its frame is its own image; in the failure window that of its child
// "Image", and in the result window that of "EquQualityBg", which has the shine "LiuGunagEffect" beside it.
struct PrizeUI {
    Ref<Object> PrizeGo;
    Ref<Image> PrizeIcom;
    Ref<Text> PrizeCount;
    FIELDS(PrizeGo, PrizeIcom, PrizeCount)
};
