/*
 * Picks the IQor implementation that serves the platform of this run.
 */
#include "sdk/common/voza_control.h"
#include "sdk/common/platform.h"
#include "sdk/domestic/platforms.h"

IQor &VOZAControl::getQor()
{
    return ofThisPlatform<IQor, Qor_Editor, Qor_CN, Qor_RV>();
}
