/*
 * Steps an image through its sprites on a timer while it is shown.
 */
#include "framework/spare/img_switch.h"
#include "engine/ui/image.h"

COMPONENT(ImgSwitch)

void ImgSwitch::shown()
{
    if (SetF)
        SetF->setActive(false);
    if (!sprite.empty())
        invokeEvery("ChangImg", time, time);
}

void ImgSwitch::ChangImg()
{
    // The remainder wraps the growing count: with 3 sprites, counts 2, 3 and 4 give sprites 2, 0
    // and 1.
    Img->setSprite(sprite[size_t(CurrNum++) % sprite.size()]);
}

void ImgSwitch::hidden()
{
    cancelInvoke();
    if (SetT)
        SetT->setActive(true);
}
