#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/record/math_json.h"
#include "view/effects/particle_source.h"

struct ClipEvent;

enum class SoundEffectKey { BORN, INTERACT, TALK, SCREAM, ATTACK, DIE, WALK, SPELL };

// Handles clip events. Each event names one of the operations below.
class AnimatorHelper : public Component {
public:
    struct AudioClipArray {
        SoundEffectKey key = SoundEffectKey::BORN;
        std::vector<std::string> AudioKeyList;  // One of these is played at random.
        RECORD(AudioClipArray, key, AudioKeyList)
    };
    struct ParticleData {
        std::string key;
        Vector3 localPosition, localRotation, localScale = {1, 1, 1};
        RECORD(ParticleData, key, localPosition, localRotation, localScale)
    };

    std::vector<AudioClipArray> audioClips;
    std::vector<Ref<ParticleSource>> particles;  // Sources within the model.
    std::vector<ParticleData> particleDatas;     // Effects that the scene's ParticleSystemManager plays.
    RECORD(AnimatorHelper, audioClips, particles, particleDatas)

    std::function<void(const std::string&clip)> on_clip_start, on_clip_finished;  // Optional.

    // Does what the event asks for. Logs an event that names no operation.
    void OnClipEvent(const ClipEvent& event);

    // The operations that an event can name. An index out of range is ignored.
    void PlaySound(SoundEffectKey key);  // An event gives the key by its name, such as "ATTACK".
    void PlayParticle(int index);
    void StopParticle(int index);
    void PlayParticleByData(int dataIndex);
    void OnClipStartPlay(const std::string& clipName);
    void OnClipPlayFinished(const std::string& clipName);
    void CameraShake(float value);
    // Destroys the parent object, but only this one if the parent is the scene's root. Events call this "Destroy".
    void DestroyModel();
    void DestroySelf();

private:
    void Created() override;
    Ref<ParticleSource> ParticleAt(int index) const;

    std::map<SoundEffectKey, std::vector<std::string>> _audioClipDic;
};
