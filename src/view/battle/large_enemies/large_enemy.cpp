#include "view/battle/large_enemies/large_enemy.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/camera.h"
#include "engine/model/model_crowd.h"
#include "engine/model/models.h"
#include "engine/motion/ease.h"
#include "engine/time/frame_clock.h"
#include "sim/core/game_timer.h"
#include "sim/match/match_view.h"
#include "sim/units/enemies/mono_enemy_base.h"
#include "view/effects/animator_helper.h"
#include "view/effects/hurt_effect_editor.h"
#include "view/render/lamp_map.h"
#include "view/ui/widgets/followers/scene_icon_system.h"

namespace {

constexpr float LargeEnemyTurnSpeed = 120;  // Degrees a second.
constexpr float SecondsBetweenClips = 0.25f;
constexpr float SecondsToEmerge = 1.2f;
constexpr float LampStrength = 1.5f;
// In real time, however fast the match is: more than three large flashes a second can cause seizures.
constexpr double LeastSecondsBetweenFlashes = 0.4;

// Returns the flash's colour at full brightness. Its alpha tells how strongly it covers the model.
Color CoverFor(Color flash, float strength) {
    const float brightest = std::max({flash.r, flash.g, flash.b, 0.001f});
    return {flash.r / brightest, flash.g / brightest, flash.b / brightest, std::min(brightest * strength * 0.6f, 1.0f)};
}

}  // namespace

float LargeEnemy::PlayingClip::MomentAt(double time) const {
    const double rounds = (time - start) / clip->length;
    return float(clip->loop ? rounds - std::floor(rounds) : std::clamp(rounds, 0.0, 1.0));
}

void LargeEnemy::Created() {
    Scope& scene = GetScope();
    _clock = &scene.Need<FrameClock>();
    _timer = &scene.Need<MatchView>().Read<GameTimer>();
    _looks = &scene.Get<HurtEffectEditor>();
    _helper = GetObject().Get<AnimatorHelper>();
}

void LargeEnemy::Follow(const MonoEnemyBase& enemy, bool jumps) {
    if (!_model) {
        _body = enemy.Body();
        _model = &GetScope().Need<Models>().Get(enemy.Config().prefab_key);
        _hidingClip = _model->FindClip("hiding");
        _ammoClip = _model->FindClip("ammo");
        _pose.emplace(*_model);
        jumps = true;
    }
    Move(enemy, jumps);
    TakeUpClip(enemy.Pose(), jumps);
    DoWhatIsAsked(_clip, _clock->Time());
    DoWhatIsAsked(_entrance, _clock->UnscaledTime());
    NoticeHealth(enemy, jumps);
}

void LargeEnemy::Appear() { _entrance = {_model->FindClip("born"), _clock->UnscaledTime()}; }

void LargeEnemy::Move(const MonoEnemyBase& enemy, bool jumps) {
    const MonoEnemyPose& pose = enemy.Pose();
    FixedPosition place = {enemy.CurrentPosition(), pose.lockFacing, pose.facing};
    if (jumps) _motion.JumpTo(place);
    MotionStep step = MotionStep::Of(*_clock);
    step.degrees = _clock->DeltaTime() * LargeEnemyTurnSpeed;
    if (_clock->Scale() < 1 && !_entrance.IsOverAt(_clock->UnscaledTime())) FaceThePlayer(place, step);
    _motion.Follow(place, step);
    GetObject().SetPosition(_motion.position);
    GetObject().SetRotation(Quaternion::FromEuler({0, _motion.yaw, 0}));

    const float wanted = pose.hiding ? 1 : 0, change = jumps ? 1 : _clock->UnscaledDeltaTime() / SecondsToEmerge;
    _hidden += std::clamp(wanted - _hidden, -change, change);
    _ammoStatus = float(pose.ammoStatus);
}

// Turns the enemy towards the camera.
void LargeEnemy::FaceThePlayer(FixedPosition& place, MotionStep& step) const {
    const Vector3 way = GetScope().Need<Camera>().position - _motion.position;
    place.Lock = true;
    place.LookAtDir = {Fix(double(way.x)), Fix(double(way.z))};
    step.degrees = _clock->UnscaledDeltaTime() * LargeEnemyTurnSpeed;
}

void LargeEnemy::TakeUpClip(const MonoEnemyPose& pose, bool jumps) {
    const std::pair asked(pose.clip, pose.clipStart);
    if (asked == _askedClip) return;
    _askedClip = asked;
    const Clip* clip = FindClip(pose);
    if (!clip || (clip == _clip.clip && clip->loop && !jumps)) return;
    _lastClip = jumps ? PlayingClip() : _clip;
    _clipChange = _clock->Time();
    const float since = float(_timer->CurrentTime() - pose.clipStart) + float(pose.clipFrom) * clip->length;
    _clip = {clip, _clipChange - since};
    if (jumps) _clip.doneUntil = _clip.MomentAt(_clipChange);
}

// Attacks on close targets may have a clip of their own.
const Clip* LargeEnemy::FindClip(const MonoEnemyPose& pose) const {
    const Clip* near =
        pose.clip == "attack" && pose.attackStatus < Fix::Half ? _model->FindClip("attack_near") : nullptr;
    return near ? near : _model->FindClip(pose.clip);
}

void LargeEnemy::DoWhatIsAsked(PlayingClip& playing, double time) const {
    if (!playing.clip || !_helper) return;
    const float last = std::exchange(playing.doneUntil, playing.MomentAt(time));
    playing.clip->ForEachEvent(last, playing.doneUntil,
                               [this](const ClipEvent& event) { _helper->OnClipEvent(event); });
}

void LargeEnemy::NoticeHealth(const MonoEnemyBase& enemy, bool jumps) {
    const int health = std::max(enemy.Health(), 0), last = std::exchange(_hurt.LastHealth, health);
    if (last == -1 || health == last) return;
    const auto now = float(_clock->Time());
    // A hit during a flash starts no new one. Otherwise constant fire would keep the enemy white.
    const bool isOver = _hurt.Progress(now, _looks->enemyHurtDuration) >= 1;
    if (!jumps && health < last && isOver && _flashes.IsDue(_clock->UnscaledTime(), LeastSecondsBetweenFlashes))
        _hurt.EffectStartTime = now;
    if (!_currentHealthBar) {
        auto& icons = GetScope().Get<SceneIconSystem>();
        const Vector3 above = {0, float(enemy.Config().height), 0};
        _currentHealthBar = (BossHealthBar ? icons.ShowBossHealthBar(GetObject(), above)
                                           : icons.ShowBossHealthBarShort(GetObject(), above))
                                .view;
    }
    if (_currentHealthBar) _currentHealthBar->SetProgress(float(health) / float(enemy.MaxHealth()));
}

void LargeEnemy::Pose() {
    const double now = _clock->Time();
    _pose->Rest();
    const float fade = std::min(float(now - _clipChange) / SecondsBetweenClips, 1.0f);
    const bool fades = fade < 1 && !_lastClip.IsOverAt(_clipChange);
    if (fades) _pose->Show(*_lastClip.clip, _lastClip.MomentAt(now), 1 - fade);
    if (_clip.clip) _pose->Show(*_clip.clip, _clip.MomentAt(now), fades ? fade : 1);
    if (_hidingClip && _hidden > 0) {
        const float moment = float(std::fmod(now / _hidingClip->length, 1));
        _pose->Show(*_hidingClip, moment, FunctionOf(EaseKind::InOutSine)(_hidden, 0, 1, 1));
    }
    if (const double unscaled = _clock->UnscaledTime(); !_entrance.IsOverAt(unscaled))
        _pose->Show(*_entrance.clip, _entrance.MomentAt(unscaled));
    if (_ammoClip) _pose->Show(*_ammoClip, std::min(_ammoStatus, 1.0f));
    _pose->FindPlaces(_parts);
}

void LargeEnemy::Draw(ModelCrowd& crowd, LampMap& lamps) {
    Pose();
    const float flash = _hurt.Progress(float(_clock->Time()), _looks->enemyHurtDuration);
    ModelTint tint;
    if (flash < 1) tint.color = CoverFor(_looks->enemyHurtColorAdd, HurtEffectComponent::StrengthAt(flash));
    crowd.AddPosed(*_model, GetObject().ToWorld(), _parts, tint);
    if (const Model::Spot* lamp = _model->FindSpot("lamp"))
        lamps.Burn(GetObject().ToWorld().Point(_parts[size_t(lamp->part)].Point(lamp->position)), LampStrength);
}
