#pragma once

#include <vector>

#include "engine/ecs/system.h"
#include "sim/ecs/base/battle_cues.h"

class AudioManager;
class EndSyncPointSystem;
class Scope;

// Plays the sounds of PLAY_SOUND events, after the frame's systems have run.
class SoundEffectPlaySystem : public System {
public:
    explicit SoundEffectPlaySystem(Scope& scene);

private:
    static constexpr size_t Capacity = 100;  // Further sounds in the same frame are dropped.

    void Started() override;
    void Updated() override {}
    void Stopped() override;

    void PlayAll();

    AudioManager& _audio;
    EndSyncPointSystem& _endSyncPoint;
    std::vector<PlaySoundArg> _soundEffectCommands;
};
