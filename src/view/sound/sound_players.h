#pragma once

#include <string>
#include <vector>

#include "engine/base/scope.h"
#include "engine/record/record.h"
#include "view/sound/audio_manager.h"

// Sound components for templates.

// Not used by the game yet.
// Plays a sound when its object starts.
class BornSoundPlayer : public Component {
public:
    std::string Key;
    RECORD(BornSoundPlayer, Key)

private:
    void Started() override { GetScope().Need<AudioManager>().Play(Key, GetObject().Position()); }
};

// Repeats a sound until its object ends.
class LoopSoundPlayer : public Component {
public:
    std::string Key;
    float FadeInTime = -1, FadeOutTime = -1;
    RECORD(LoopSoundPlayer, Key, FadeInTime, FadeOutTime)

private:
    void Started() override;
    void Destroyed() override;

    Ref<AudioManager> _audio;
    AudioManager::PlayingId _playingId = AudioManager::NotPlaying;
};

// Not used by the game yet. Only stores the keys of a particle effect's sounds, and plays none.
class ParticleAudioClips : public Component {
public:
    std::vector<std::string> clips;
    RECORD(ParticleAudioClips, clips)
};
