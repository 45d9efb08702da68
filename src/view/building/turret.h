#pragma once

#include <optional>
#include <span>
#include <vector>

#include "engine/model/model.h"
#include "engine/object/object.h"
#include "sim/math/vectord.h"

class FrameClock;
class GameTimer;
class SceneObject;
class TowerLaunchers;
class WeaponsLauncher;

// Turns a tower's parts "top" and "barrel" to its enemy, and plays its clip "attack".
class Turret {
public:
    Turret(Scope& scene, TileIndex tile, const SceneObject& tower);
    ~Turret();
    Turret(const Turret&) = delete;
    Turret& operator=(const Turret&) = delete;

    void Follow();

    // The pose at the last Follow().
    const Model& PosedModel() const { return *_model; }
    std::span<const Matrix4> Parts() const { return _parts; }
    std::optional<Vector3> Muzzle() const;  // In world space. Empty if the model has no muzzle.

private:
    // The time that an aim or an attack takes. The frame's clock measures it, because that also runs between ticks.
    struct Stretch {
        Fix matchStart = -1;
        double start = 0;
        float seconds = 0;
    };
    struct Angles {
        float yaw = 0, pitch = 0;
    };

    void TakeModel();
    bool Begins(Stretch& stretch, Fix start, Fix duration) const;
    float PartDone(const Stretch& stretch) const;
    Angles AnglesTowards(Vector3 target) const;
    void PlayClip(const WeaponsLauncher* launcher);
    void Aim(const WeaponsLauncher& launcher);
    void Recoil();
    void ShowAimingBar(float progress);

    Scope& _scene;
    const FrameClock& _clock;
    const GameTimer& _timer;
    const TowerLaunchers& _launchers;
    const TileIndex _tile;
    const SceneObject& _tower;

    const Model* _model = nullptr;
    const Model::Part *_top = nullptr, *_barrel = nullptr;
    const Clip *_idleClip = nullptr, *_attackClip = nullptr;
    std::optional<ModelPose> _pose;
    std::vector<Matrix4> _parts;

    Stretch _aiming, _attack;
    Angles _from, _to, _angles;
    Ref<Object> _currentTimerBar;
};
