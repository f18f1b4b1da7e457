// Try-outs that developers put on objects: tilting, scaling, lists of records.
#pragma once
#include "data/tables/rows/heroes.h"
#include "engine/core/object.h"

struct SetUp {
    float sensitivity = 15, maxturnSpeed = 35, maxTilt = 35, posRate = 1.5f;
    FIELDS(sensitivity, maxturnSpeed, maxTilt, posRate)
};

// Moves an object with the device's tilt.
class test final : public Component {
public:
    enum class MotionAxial { All = 1, None, x, y, z };
    enum class MotionMode { Postion = 1, Rotation, All };

    MotionAxial motionAxial1 = MotionAxial::y, motionAxial2 = MotionAxial::None;
    MotionMode motionMode = MotionMode::Rotation;
    SetUp setUp;
    Ref<Object> tager;
    Vec3 m_MobileOrientation, m_tagerTransform, m_tagerPos, ReversePosition = Vec3::One, Base;

    void created() override;
    void shown() override;
    void lateFrame() override;
    FIELDS(motionAxial1, motionAxial2, motionMode, setUp, tager, ReversePosition)
};

// Grows and shrinks with the keys A and D, and its particles with it.
class Test_scale final : public Component {
public:
    Vec3 RealScale = Vec3::One;
    float InitialScale = 0, ScaleSpeed = 0.1f, MaxScale = 2.5f, MinScale = 0.5f;

    void shown() override;
    void frame() override;
    FIELDS(RealScale, ScaleSpeed, MaxScale, MinScale)

private:
    void grow(float by);
};

class TestSerial final : public Component {
public:
    std::vector<HeroData> list;
    void firstFrame() override { list.resize(list.size() + 3); }
};

struct TestClassB {
    int UP_indexB = 0, indexB = 1;
    FIELDS(UP_indexB, indexB)
};
struct TestClass {
    int UP_index = 0, index = 1;
    std::vector<int> UP_list;
    std::vector<TestClassB> UP_listclass;
    FIELDS(UP_index, index, UP_list, UP_listclass)
};

// Logs the names of a record's fields.
class TestClassToString final : public Component {
public:
    TestClass tc;
    template<class Record> static std::string ClassToString(const Record &record)
    {
        logNames(record.fields());
        return "";
    }
    void firstFrame() override { ClassToString(tc); }

private:
    static void logNames(const FieldTable &fields);
};

class blessTest final : public Component {
public:
    void hidden() override;
};

// These mark objects, and do nothing.
class MonoVersion final : public Component {};
class NewBehaviourScript final : public Component {};
class motion final : public Component {};
class DemoTest final : public Component {};
class DoShark final : public Component {};
class ReducMemory final : public Component {};
