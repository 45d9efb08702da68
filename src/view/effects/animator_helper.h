#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/record/math_json.h"
#include "view/effects/particle_source.h"

struct ClipEvent;

enum class SoundEffectKey { BORN, INTERACT, TALK, SCREAM, ATTACK, DIE, WALK, SPELL };

// Does what the events in a model's clips ask for: sounds, particles, a shake of the camera, the model's end. An event
// names one of the operations below as its method, with the argument as text: a sound's key by its name.
class AnimatorHelper : public Component {
public:
    struct AudioClipArray {
        SoundEffectKey key = SoundEffectKey::BORN;
        std::vector<std::string> AudioKeyList;  // Any of these is played.
        RECORD(AudioClipArray, key, AudioKeyList)
    };
    struct ParticleData {
        std::string key;
        Vector3 localPosition, localRotation, localScale = {1, 1, 1};
        RECORD(ParticleData, key, localPosition, localRotation, localScale)
    };

    std::vector<AudioClipArray> audioClips;
    std::vector<Ref<ParticleSource>> particles;  // The model's own,
    std::vector<ParticleData> particleDatas;     // and effects from the scene's pools.
    RECORD(AnimatorHelper, audioClips, particles, particleDatas)

    std::function<void(const std::string&clip)> on_clip_start, on_clip_finished;  // For the model's owner.

    // An event that it cannot make sense of is logged.
    void OnClipEvent(const ClipEvent& event);

    // An index that names nothing does nothing.
    void PlaySound(SoundEffectKey key);
    void PlayParticle(int index);
    void StopParticle(int index);
    void PlayParticleByData(int dataIndex);
    void OnClipStartPlay(const std::string& clipName);
    void OnClipPlayFinished(const std::string& clipName);
    void CameraShake(float value);
    void DestroyModel();  // "Destroy" to an event: the object above, if there is one.
    void DestroySelf();

private:
    void Created() override;
    Ref<ParticleSource> ParticleAt(int index) const;

    std::map<SoundEffectKey, std::vector<std::string>> _audioClipDic;
};
