#pragma once
#include <map>
#include <string>

// Which store or carrier the build was made for.
enum class LGameChannel {
    默认 = 0,
    奇虎360 = 1,
    腾讯 = 2,
    腾讯专版 = 3,
    百度 = 4,
    移动 = 5,
    移动MM = 7,
    联通 = 9,
    电信 = 10,
    悠悠村 = 12,
    PPS = 13,
    小米纯净包 = 14,
    安智包 = 15,
    陌陌包 = 16,
    乐视 = 17,
};

// The publisher's servers steer the game by named texts. Each reads as the wanted type, or as the default.
struct ServerParam {
    static bool read(const std::string &text, bool otherwise); // a whole number above 0 is true
    static int read(const std::string &text, int otherwise);
    static float read(const std::string &text, float otherwise);
    static std::string read(const std::string &text, const std::string &otherwise);
};

// Another source of parameters than the package list.
struct IServerData {
    virtual ~IServerData() = default;
    virtual bool get(const std::string &key, bool otherwise) const = 0;
    virtual int get(const std::string &key, int otherwise) const = 0;
    virtual float get(const std::string &key, float otherwise) const = 0;
    virtual std::string get(const std::string &key, const std::string &otherwise) const = 0;
};

// What the SDK knows of this build and of its servers' wishes.
struct LBaseData {
    static inline int appId = 0;
    static inline LGameChannel gameChannel = LGameChannel::默认;
    static inline bool isNeedCurrencyConfirm = false;
    static inline bool isOpenChannelIcon = false;

    static inline std::string serverControlData; // the last package list
    static inline std::map<std::string, std::string> serverDynamicData;
    // The overseas SDK's: on its own platform the only ones, on the domestic one asked for what is missing.
    static inline const IServerData *overseas = nullptr;

    static bool GetServerParamB(const std::string &key, bool otherwise);
    static int GetServerParamI(const std::string &key, int otherwise);
    static float GetServerParamF(const std::string &key, float otherwise);
    static std::string GetServerParamS(const std::string &key, const std::string &otherwise);
};

// The distribution channel that the SDK was built for.
struct LChannelID {
    static std::string Current();

    static bool IsQihoo();
    static bool IsBaidu();
    static bool IsOppo();
    static bool IsCM();   // China Mobile
    static bool IsCMMM(); // its other store
    static bool IsCU();   // China Unicom
    static bool IsCT();   // China Telecom
    static bool IsPebble();
    static bool IsHuawei();
    static bool IsVIVO();
    static bool IsPPS();
    static bool IsAliOS();
    static bool IsOperators(); // any of the carriers
    static bool IsTest();
};
