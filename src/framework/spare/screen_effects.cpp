/*
 * Feeds blur values to the lens and pushes snow settings to the materials of surfaces. Radial blur
 * is steered through static values, which each instance copies into its fields in every frame. The
 * snow settings are compared with private copies, so that frame() writes to the materials only
 * after a change.
 */
#include "framework/spare/screen_effects.h"
#include "engine/core/time.h"

COMPONENT(RadialBlurEffects)
COMPONENT(GaosiCamera)
COMPONENT(SnowManager)

void RadialBlurEffects::firstFrame()
{
    // The shared values begin at 0, so without this the first frame() would wipe out what the
    // fields were set to. An instance that starts later sets them anew for all.
    ChangeValue = Intensity;
    ChangeValue2 = OffsetX;
    ChangeValue3 = OffsetY;
    ChangeValue4 = IterationNumber;
}

void RadialBlurEffects::frame()
{
    Intensity = ChangeValue;
    OffsetX = ChangeValue2;
    OffsetY = ChangeValue3;
    IterationNumber = ChangeValue4;
}

void RadialBlurEffects::adjust(Lens &lens) const
{
    lens.pull = Intensity;
    lens.samples = int(IterationNumber);
    lens.middle = {OffsetX, OffsetY};
}

Routine GaosiCamera::RoutineAnimSetBlurSize(float from, float target, float time)
{
    // A time of 0 skips the loop, which avoids dividing by it, and the blur goes straight to its
    // target.
    for (float elapsed = 0; elapsed < time; elapsed += Time::delta) {
        BlurSize = lerp(from, target, elapsed / time);
        co_await nextFrame();
    }
    // The loop ends before the part reaches 1, so the exact end value is set here.
    BlurSize = target;
}

// --- Snow

void SnowMaterial::ToggleShader(bool snow) const
{
    for (const Ref<Renderer> &renderer : materialList)
        if (renderer)
            renderer->material.shader = snow ? snowShader : normalShader;
}

void SnowMaterial::setValue(const char *name, float value) const
{
    for (const Ref<Renderer> &renderer : materialList)
        if (renderer)
            renderer->material.set(name, value);
}

void SnowManager::ToggleSnow(bool snow) const
{
    for (const SnowMaterial &each : snowList)
        each.ToggleShader(snow);
}

void SnowManager::UpdateSnowLevel(float height) const
{
    for (const SnowMaterial &each : snowList)
        each.SetSnowLevel(height);
}

void SnowManager::UpdateFrostLevel(float height) const
{
    for (const SnowMaterial &each : snowList)
        each.SetFrostLevel(height);
}

void SnowManager::frame()
{
    // Compares and stores in one step, so each change is passed on once. The copies begin as false
    // and 0, so a start without snow writes nothing.
    if (std::exchange(_setSnow, setSnow) != setSnow)
        ToggleSnow(setSnow);
    if (std::exchange(_snowLevel, snowLevel) != snowLevel)
        UpdateSnowLevel(snowLevel);
    if (std::exchange(_frostLevel, frostLevel) != frostLevel)
        UpdateFrostLevel(frostLevel);
}
