#include "view/battle/shots/battle_effects.h"

#include <cmath>

#include "engine/text/numbers.h"
#include "online/platform/bridge/game_helpers.h"
#include "sim/commands/frame_sync_service.h"
#include "sim/ecs/base/battle_cues.h"
#include "sim/match/match_view.h"
#include "view/building/buildings.h"
#include "view/effects/particle_system_manager.h"
#include "view/settings/settings_util.h"
#include "view/ui/framework/camera/camera_holder.h"
#include "view/ui/framework/camera/camera_util.h"

namespace {

constexpr int UsualEffectGuns = 8;
constexpr float FeltWithin = 50;  // The device vibrates only for effects within this many tiles of the view's middle.
constexpr int VibrationMilliseconds = 30;

}  // namespace

BattleEffects::BattleEffects(Scope& scene)
    : _scene(scene),
      _effects(scene.Need<ParticleEffects>()),
      _frames(scene.Need<MatchView>().Read<FrameSyncService>()),
      _view(scene.Get<CameraUtil>()),
      _settings(scene.Need<SettingsUtil>()),
      _particles(scene.Need<ParticleSystemManager>()),
      _buildings(scene.Need<Buildings>()),
      _camera(scene.Need<CameraHolder>()) {
    scene.Need<EventBus>().Listen<PLAY_EFFECT>(*this, [this](const PlayEffectArg& effect) {
        Play(effect);
        TriggerCameraShake(effect.position.ToVector3(), effect.shake, effect.haptic);
    });
}

void BattleEffects::Play(const PlayEffectArg& effect) {
    Vector3 position = effect.position.ToVector3();
    if (!IsNearThePicture(position) || !_effects.Find(effect.key)) return;
    Quaternion rotation;
    if (effect.direction != Vector3d::Zero) {  // Only an attack's effect has a direction.
        position = _buildings.SeenStartOfShot(position);
        rotation = Quaternion::Between({0, 1, 0}, Normalized(effect.direction.ToVector3()));
    }
    const float scale = float(effect.scale);
    _particles.PlayFromFreeGun(effect.key, effect.maxGun > 0 ? effect.maxGun : UsualEffectGuns,
                               Matrix4::Placed(position, rotation, {scale, scale, scale}));
}

bool BattleEffects::IsNearThePicture(Vector3 position) const {
    constexpr float Reach = 0.75f;  // Distance from the picture's middle, as a part of its size.
    const Vector3 seen = _view.WorldToViewportPoint(position);
    return seen.z > 0 && std::abs(seen.x - 0.5f) < Reach && std::abs(seen.y - 0.5f) < Reach;
}

void BattleEffects::TriggerCameraShake(Vector3 position, float shakeValue, bool haptic) {
    if (_frames.IsCatchingFrame()) return;
    auto* vibration = _scene.Find<VibrateHelper>();
    if (haptic && vibration && _settings.GetUserSettings().Vibrate &&
        Distance(_camera.GetObject().Position(), position) < FeltWithin)
        vibration->Vibrate(VibrationMilliseconds);
    if (!Miscs::Approximately(shakeValue, 0.0f)) _camera.AddCameraShake(position, shakeValue);
}
