#include "app/dev/test_components.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/device/device.h"
#include "engine/ui/event_system.h"
#include "engine/world/camera.h"
#include "framework/spare/particles.h"

COMPONENT(test)
COMPONENT(Test_scale)
COMPONENT(TestSerial)
COMPONENT(TestClassToString)
COMPONENT(blessTest)
COMPONENT(MonoVersion)
COMPONENT(NewBehaviourScript)
COMPONENT(motion)
COMPONENT(DemoTest)
COMPONENT(DoShark)
COMPONENT(ReducMemory)

// --- Tilt

static Vec3 tilt()
{
    return {Device::tiltX, Device::tiltY, Device::tiltZ};
}

void test::created()
{
    Base = tilt();
}

void test::shown()
{
    if (auto camera = object().getBelow<Camera>())
        camera->clear = Camera::Sky;
}

void test::lateFrame()
{
    if (!tager)
        return;
    m_MobileOrientation = tilt();
    if (motionAxial1 == MotionAxial::All && motionAxial2 == MotionAxial::All) {
        const float turn = -(m_MobileOrientation.y * setUp.maxturnSpeed * ReversePosition.y);
        const float lean = m_MobileOrientation.x * setUp.maxTilt * ReversePosition.z;
        m_tagerTransform.y += (turn - m_tagerTransform.y) * 0.2f;
        m_tagerTransform.z += (lean - m_tagerTransform.z) * 0.2f;
    }
    m_tagerPos = {m_tagerTransform.x, -m_tagerTransform.y, m_tagerTransform.z};
    if (motionMode == MotionMode::Postion)
        tager->setLocalPosition(lerp(tager->localPosition(), m_tagerPos * setUp.posRate,
                                     clamp(Time::delta * setUp.sensitivity, 0, 1)));
}

// --- Scale

void Test_scale::shown()
{
    InitialScale = object().localScale().x;
    if (!object().getBelow<ParticleSize>())
        object().add<ParticleSize>();
    ParticleSize::ScaleParticleSystem(MaxScale / InitialScale);
}

void Test_scale::frame()
{
    if (EventSystem::wentDown(Key::A) && RealScale.x < InitialScale * MaxScale)
        grow(ScaleSpeed);
    if (EventSystem::wentDown(Key::D) && RealScale.x > InitialScale * MinScale)
        grow(-ScaleSpeed);
}

void Test_scale::grow(float by)
{
    object().setLocalScale(object().localScale() * (1 + by));
    ParticleSize::ScaleParticleSystem(object().localScale().x / InitialScale);
}

// --- Log

void TestClassToString::logNames(const FieldTable &fields)
{
    for (const Field &field : fields)
        Log::info(field.name);
}

void blessTest::hidden()
{
    Log::info("voer");
}
