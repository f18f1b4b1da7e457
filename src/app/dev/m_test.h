// The developers' scratch pad: buttons of a test scene try out saves, rewards and the life of objects.
#pragma once
#include "data/save/save_data_manager.h"
#include "engine/core/object.h"
#include "framework/core/m_debug.h"

// Has no FIELDS, unlike the structs below; test33 uses it only as a plain value.
struct HeroAttribute {
    std::string ID, Name, AssetName;
    int HP = 0, Attack = 0, Defence = 0, ActPoints = 0;
    float ActSpeed = 0;
    int Hit = 0, Dodge = 0, Critical = 0;
};

// Lies inside Data2 and lists its own FIELDS, so that the nested values can be reached as well.
struct Data1 {
    int a = 0;
    float b = 0;
    FIELDS(a, b)
};

struct Data2 {
    int c = 0;
    Data1 data;
    FIELDS(c, data)
};

// One member of each common kind, with defaults that testminijson logs from an untouched object.
struct tes {
    int a = 0;
    bool b = false;
    float c = 0;
    std::string s;
    std::vector<int> list;
    FIELDS(a, b, c, s, list)
};

struct AT {
    int a;
    // The default makes this the constructor without arguments too, which TestClass uses for its
    // second object.
    AT(int a = 0) : a(a) {}
};

class MTest final : public Component {
public:
    Ref<Object> h, h1;
    Data2 data, newData;
    Data1 data1;
    FIELDS(h, h1, data, newData, data1)

    template<class T> static void SaveDataS(const std::string &path, const T &obj)
    {
        SaveDataManager::SaveDataS(path, obj);
    }
    template<class T> static T ReadDataS(const std::string &path) // only into the log
    {
        // The value that was read goes to the log as JSON; the caller gets a freshly made T,
        // whatever the file holds.
        MDebug::Log(44, SaveDataManager::SerializeJson(SaveDataManager::ReadDataS<T>(path)));
        return {};
    }

    void OnGotServerItemReward(std::string serverData); // for developer builds only
    void vipInfo();
    void testminijson();
    void test33();
    void TestClass();
    void destroy(); // at the frame's end
    // Takes effect at once, in contrast to destroy(), which acts on h and waits.
    void destroyI() { h1->destroyNow(); }
    void debug() { MDebug::Log(h->name(), h1->name()); }
    void btn() { MDebug::Log(9999); }
    void dd() { MDebug::Log("jump"); }
    void dd1() { MDebug::Log("jump1"); }
    void loadAsset() { MDebug::Log("end"); }
    void TestScroll(Vec2 vec) { MDebug::Log(vec.x, vec.y); }
    // TestScroll, which takes a Vec2, and the two templates are not in this list.
    OPERATIONS(OnGotServerItemReward, vipInfo, testminijson, test33, TestClass, destroy, destroyI, debug, btn,
               dd, dd1, loadAsset)

    void firstFrame() override;
};
