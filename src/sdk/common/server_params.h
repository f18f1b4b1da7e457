#pragma once
#include <map>
#include <string>
#include <string_view>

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

// The SDK as it introduces itself.
struct VOZA_Version {
    static constexpr int version = 70, kiln = 3;
    static constexpr const char *channel = "RV", *PLAT = "RV", *desc = "独立VOZA功能";
};

// Another source of parameters than the package list.
struct IServerData {
    virtual ~IServerData() = default;
    virtual bool GetBoolParam(const std::string &key, bool otherwise) const = 0;
    virtual int GetIntParam(const std::string &key, int otherwise) const = 0;
    virtual float GetFloatParam(const std::string &key, float otherwise) const = 0;
    virtual std::string GetStringParam(const std::string &key, const std::string &otherwise) const = 0;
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

// Where the parameters of a package list come in.
struct ServerParamManager {
    static void RegisterServerParam(const std::string &key, const std::string &value)
    {
        LBaseData::serverDynamicData[key] = value;
    }
};

// Whether the build was made for one of up to four channels.
class ChannelTest {
public:
    template<class... Ids> constexpr ChannelTest(Ids... ids) : ids{ids...} {}
    bool operator()() const;

private:
    std::string_view ids[4];
};

// The distribution channel that the SDK was built for.
struct LChannelID {
    static constexpr const char *TestChannel = "5123478";
    static std::string Current();

    static constexpr ChannelTest IsQihoo{"0000843"};
    static constexpr ChannelTest IsBaidu{"0001214", "0000700", "0002150"};
    static constexpr ChannelTest IsOppo{"0002275", "0001142"};
    static constexpr ChannelTest IsPebble{"0001062", "0003035"};
    static constexpr ChannelTest IsHuawei{"0000699"};
    static constexpr ChannelTest IsVIVO{"0002427"};
    static constexpr ChannelTest IsPPS{"0002195", "0002196", "0002341", "0002343"};
    static constexpr ChannelTest IsAliOS{"0002490"};
    static constexpr ChannelTest IsTest{TestChannel};

    static constexpr ChannelTest IsCM{"1000000"};            // China Mobile
    static constexpr ChannelTest IsCMMM{"0001582"};          // its other store
    static constexpr ChannelTest IsCU{"2000000"};            // China Unicom
    static constexpr ChannelTest IsCT{"3000000", "0002160"}; // China Telecom
    static bool IsOperators() { return IsCM() || IsCMMM() || IsCU() || IsCT(); }
};
