#pragma once

#include <string>
#include <vector>

#include "engine/base/scope.h"
#include "engine/record/record.h"
#include "view/sound/audio_manager.h"

// With these a template makes sounds without code.

// Not used by the game yet.
// Plays when its object starts.
class BornSoundPlayer : public Component {
public:
    std::string Key;
    RECORD(BornSoundPlayer, Key)

private:
    void Started() override { GetScope().Need<AudioManager>().Play(Key, GetObject().Position()); }
};

// Repeats a sound from its start to its end, where its object stood at first.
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

// Not used by the game yet.
// The sounds that belong to a particle effect, by their keys, for the code that plays the effect.
class ParticleAudioClips : public Component {
public:
    std::vector<std::string> clips;
    RECORD(ParticleAudioClips, clips)
};
