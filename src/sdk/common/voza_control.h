#pragma once

class IPay;
class IQor;
namespace VOZA_LOG {
class ILog;
}

// The platforms of this run, by sdkPlatform(). Each choice is written beside those that it chooses from.
struct VOZAControl {
    static IQor &getQor();
    static IPay &getPay();
    static VOZA_LOG::ILog &getLog();
};
