#include "sdk/domestic/voza_control.h"
#include "sdk/common/platform.h"
#include "sdk/domestic/platforms.h"

IQor &VOZAControl::getQor()
{
    static Qor_Editor editor;
    static Qor_CN domestic;
    static Qor_RV overseas;
    switch (sdkPlatform()) {
    case SdkPlatform::Editor:
        return editor;
    case SdkPlatform::Domestic:
        return domestic;
    default:
        return overseas;
    }
}
