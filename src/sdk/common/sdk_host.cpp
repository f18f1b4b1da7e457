/*
 * Reaches the facade through one registered pointer; without it the static functions return null
 * or false, or do nothing.
 */
#include "sdk/common/sdk_host.h"
#include "sdk/common/voza_inf.h"

LatchedEvent<> SdkHost::OnInit;

SdkHost::~SdkHost()
{
    // An older facade destroyed after a newer one registered leaves that one current.
    if (registered == this)
        registered = nullptr;
}

void SdkHost::becomeCurrent()
{
    registered = this;
}

SdkHost *SdkHost::current()
{
    return registered;
}

VOZAInf *SdkHost::game()
{
    return registered ? registered->mInf.get() : nullptr;
}

bool SdkHost::isOnline()
{
    return registered && registered->IsHaveInternet();
}

void SdkHost::showTip(const std::string &tip)
{
    if (VOZAInf *there = game())
        there->ShowAlertTip(tip);
}
