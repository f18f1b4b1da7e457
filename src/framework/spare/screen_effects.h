// How a scene looks as a whole: blurred, or under snow.
#pragma once
#include "engine/world/lens.h"
#include "engine/world/renderer.h"

// On a camera. All of them follow the same four values, so that a skill blurs the picture whatever camera
// shows it.
class RadialBlurEffects final : public Component, public LensEffect {
public:
    float IterationNumber = 15, Intensity = 0.125f;
    float OffsetX = 0.5f, OffsetY = 0.5f;                   // its middle, as parts of the screen
    static inline float ChangeValue = 0;                    // Intensity
    static inline float ChangeValue2 = 0, ChangeValue3 = 0; // OffsetX and OffsetY
    static inline float ChangeValue4 = 0;                   // IterationNumber

    void firstFrame() override;
    void frame() override;
    void adjust(Lens &lens) const override;
    FIELDS(IterationNumber, Intensity, OffsetX, OffsetY)
};

// On a camera: how far its picture is blurred, 0 for not at all.
class GaosiCamera final : public Component, public LensEffect {
public:
    float BlurSize = 0.5f;
    Routine RoutineAnimSetBlurSize(float from, float target, float time);
    void adjust(Lens &lens) const override { lens.softness = BlurSize; }
    FIELDS(BlurSize)
};

// Surfaces that change together when it snows.
struct SnowMaterial {
    std::string normalShader, snowShader = "snow";
    std::vector<Ref<Renderer>> materialList;

    void ToggleShader(bool snow) const;
    void SetSnowLevel(float height) const { setValue("_SnowHeight", height); }
    void SetFrostLevel(float height) const { setValue("_FrostHeight", height); }
    FIELDS(normalShader, snowShader, materialList)

private:
    void setValue(const char *name, float value) const;
};

class SnowManager final : public Component {
public:
    bool setSnow = false;
    float snowLevel = 0, frostLevel = 0;
    std::vector<SnowMaterial> snowList;

    void ToggleSnow(bool snow) const;
    void UpdateSnowLevel(float height) const;
    void UpdateFrostLevel(float height) const;

    void frame() override;
    FIELDS(setSnow, snowLevel, frostLevel, snowList)

private:
    bool _setSnow = false; // as the surfaces know it
    float _snowLevel = 0, _frostLevel = 0;
};
