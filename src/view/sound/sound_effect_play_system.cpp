/*
 * Collects the sounds requested during a frame and plays them together at the end sync point. The
 * event handler only appends to a buffer, and PlayAll, registered at start and removed at stop,
 * empties it.
 */
#include "view/sound/sound_effect_play_system.h"

#include "engine/app/scene_world.h"
#include "view/sound/audio_manager.h"

SoundEffectPlaySystem::SoundEffectPlaySystem(Scope& scene)
    : _audio(scene.Need<AudioManager>()), _endSyncPoint(scene.Need<SceneWorld>().endSyncPoint) {
    // The handler refuses entries beyond Capacity, so after this the buffer never has to grow.
    _soundEffectCommands.reserve(Capacity);
    scene.Need<EventBus>().Listen<PLAY_SOUND>(*this, [this](const PlaySoundArg& sound) {
        if (_soundEffectCommands.size() < Capacity) _soundEffectCommands.push_back(sound);
    });
}

void SoundEffectPlaySystem::Started() {
    _endSyncPoint.AddSyncPointWork({.callback = [this] { PlayAll(); }}, *this);
}

void SoundEffectPlaySystem::Stopped() { _endSyncPoint.RemoveSyncPointWork(*this); }

// A key names either one sound or several variants, of which one is chosen.
void SoundEffectPlaySystem::PlayAll() {
    for (const auto& [key, position] : _soundEffectCommands) {
        const int id = _audio.GetAudioResourceIdByKey(key);
        id == -1 ? _audio.Play(key, position.ToVector3()) : _audio.Play(id, position.ToVector3());
    }
    _soundEffectCommands.clear();
}
