#pragma once
#include "engine/core/object.h"
#include <set>

class AudioSource;

// Plays the short sounds of a battle scene, on as many sources as sound at once.
class EffectAudioManager final : public Component {
public:
    static inline Ref<EffectAudioManager> Instance;
    std::vector<Ref<AudioSource>> audios; // one without a clip is free
    std::set<std::string> begun;          // in this frame: a volley is heard once

    void PlaySound(const std::string &clip, float volume, float side = 0);
    // The same for callers that do not care whether the scene has one, heard from where it happens.
    static void play(const std::string &clip, float volume, const Object &where);

    void firstFrame() override;
    void frame() override;
};

// The sound of an effect, whichever side it belongs to.
class EffectSound final : public Component {
public:
    std::string clip;
    float volume = 0.7f;

    void shown() override;
    FIELDS(clip, volume)
};
