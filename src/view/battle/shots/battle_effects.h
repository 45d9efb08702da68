#pragma once

#include "engine/base/owner.h"
#include "engine/math/vector.h"

class Buildings;
class CameraHolder;
class CameraUtil;
class FrameSyncService;
class ParticleEffects;
class ParticleSystemManager;
class Scope;
class SettingsUtil;
struct PlayEffectArg;

// Plays the match's effects: particles, camera shake and vibration.
class BattleEffects : public Owner {
public:
    explicit BattleEffects(Scope& scene);

private:
    void TriggerCameraShake(Vector3 position, float shakeValue, bool haptic);
    void Play(const PlayEffectArg& effect);
    bool IsNearThePicture(Vector3 position) const;

    Scope& _scene;
    const ParticleEffects& _effects;
    const FrameSyncService& _frames;
    const CameraUtil& _view;
    const SettingsUtil& _settings;
    ParticleSystemManager& _particles;
    Buildings& _buildings;
    CameraHolder& _camera;
};
