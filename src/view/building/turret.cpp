#include "view/building/turret.h"

#include <algorithm>
#include <cmath>

#include "engine/motion/ease.h"
#include "engine/template/templates.h"
#include "engine/ui/core/canvas.h"
#include "sim/core/game_timer.h"
#include "sim/match/match_view.h"
#include "sim/units/towers/tower_launchers.h"
#include "view/objects/scene_object.h"
#include "view/ui/framework/adaptation/canvas_util.h"
#include "view/ui/widgets/basic/progress_bar.h"
#include "view/ui/widgets/followers/ui_scene_follower.h"

namespace {

constexpr float HighestPitch = -60, LowestPitch = 25;  // Degrees; upwards is negative.
constexpr float AimedHeight = 0.4f;                    // Above the enemy's feet.
constexpr float RecoilSeconds = 0.3f, RecoilDistance = 0.12f;

}  // namespace

Turret::Turret(Scope& scene, TileIndex tile, const SceneObject& tower)
    : _scene(scene),
      _clock(scene.Need<FrameClock>()),
      _timer(scene.Need<MatchView>().Read<GameTimer>()),
      _launchers(scene.Need<MatchView>().Read<TowerLaunchers>()),
      _tile(tile),
      _tower(tower) {}

Turret::~Turret() {
    if (_currentTimerBar) _currentTimerBar->Destroy();
}

void Turret::Follow() {
    if (_model != &_tower.GetModel()) TakeModel();
    const WeaponsLauncher* launcher = _launchers.Find(_tile);
    PlayClip(launcher);
    if (launcher && launcher->Aim()) {
        Aim(*launcher);
        Recoil();
        if (launcher->AimingBar(_timer.CurrentTime())) ShowAimingBar(PartDone(_aiming));
    } else if (_top) {
        _angles.yaw = _pose->Of(*_top).turn.y;  // The next aim starts from the clip's yaw.
    }
    _pose->FindPlaces(_parts);
}

std::optional<Vector3> Turret::Muzzle() const {
    const Model::Spot* muzzle = _model->FindSpot("muzzle");
    if (!muzzle) return {};
    return _tower.ToWorld().Point(_parts[size_t(muzzle->part)].Point(muzzle->position));
}

void Turret::TakeModel() {
    _model = &_tower.GetModel();
    _top = _model->FindPart("top");
    _barrel = _model->FindPart("barrel");
    _idleClip = _model->FindClip("idle");
    _attackClip = _model->FindClip("attack");
    _pose.emplace(*_model).FindPlaces(_parts);
}

bool Turret::Begins(Stretch& stretch, Fix start, Fix duration) const {
    if (stretch.matchStart == start) return false;
    stretch = {start, _clock.Time() - double(float(_timer.CurrentTime() - start)), float(duration)};
    return true;
}

float Turret::PartDone(const Stretch& stretch) const {
    return stretch.seconds > 0 ? std::min(float(_clock.Time() - stretch.start) / stretch.seconds, 1.0f) : 1;
}

void Turret::PlayClip(const WeaponsLauncher* launcher) {
    if (launcher && launcher->Animation().clip == "attack")
        Begins(_attack, launcher->Animation().startTime, launcher->Animation().duration);
    _pose->Rest();
    if (_attackClip && PartDone(_attack) < 1) {
        _pose->Show(*_attackClip, PartDone(_attack));
    } else if (_idleClip) {
        const double seconds = _clock.Time() + _tile.x + _tile.y;  // Shifted by the tower's tile, for variety.
        _pose->Show(*_idleClip, float(std::fmod(seconds / _idleClip->length, 1)));
    }
}

Turret::Angles Turret::AnglesTowards(Vector3 target) const {
    const Vector3 pivot = _barrel ? _parts[size_t(_barrel - _model->parts.data())].Point({}) : Vector3();
    const Vector3 way = _tower.ToWorld().Inverse().Point(target + Vector3{0, AimedHeight, 0}) - pivot;
    const float pitch = -Degrees(std::atan2(way.y, std::hypot(way.x, way.z)));
    return {Degrees(std::atan2(way.x + pivot.x, way.z + pivot.z)), std::clamp(pitch, HighestPitch, LowestPitch)};
}

void Turret::Aim(const WeaponsLauncher& launcher) {
    const Targetable& aim = *launcher.Aim();
    if (Begins(_aiming, aim.startTime, aim.duration)) {
        _from = _angles;
        _to = AnglesTowards(aim.position.ToVector3());
        _to.yaw = _from.yaw + std::remainder(_to.yaw - _from.yaw, 360.0f);  // The shorter way round.
    }
    const float part = FunctionOf(EaseKind::OutQuad)(PartDone(_aiming), 0, 1, 1);
    _angles = {Lerp(_from.yaw, _to.yaw, part), Lerp(_from.pitch, _to.pitch, part)};
    if (_top) _pose->Of(*_top).turn.y = _angles.yaw;
    if (_barrel) _pose->Of(*_barrel).turn.x += _angles.pitch;
}

void Turret::Recoil() {
    if (!_top || _attack.seconds <= 0) return;
    const float left = std::max(0.0f, 1 - float(_clock.Time() - _attack.start) / RecoilSeconds);
    const Vector3 ahead = Quaternion::FromEuler({0, _angles.yaw, 0}) * Vector3{0, 0, 1};
    _pose->Of(*_top).move -= ahead * (RecoilDistance * left * left);
}

void Turret::ShowAimingBar(float progress) {
    if (!_currentTimerBar) {
        _currentTimerBar =
            _scene.Need<Templates>().Instantiate("fuse_bar", CanvasUtil::GameCanvas(_scene)->GetObject());
        _currentTimerBar->Get<UISceneFollower>()->constantPos =
            _tower.Position() + Vector3{0, _tower.Height() + 0.5f, 0};
    }
    _currentTimerBar->Get<ProgressBar>()->SetProgress(progress);
}
