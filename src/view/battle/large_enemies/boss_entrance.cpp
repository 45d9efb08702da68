#include "view/battle/large_enemies/boss_entrance.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/motion/tweens.h"
#include "engine/template/templates.h"
#include "engine/ui/core/canvas_group.h"
#include "engine/ui/core/ui_tweens.h"
#include "sim/data/localization.h"
#include "sim/data/tables/configurator.h"
#include "sim/match/match_end.h"
#include "sim/match/match_view.h"
#include "sim/units/enemies/mono_enemies.h"
#include "view/battle/large_enemies/boss_show_time_view.h"
#include "view/battle/large_enemies/large_enemies.h"
#include "view/ui/framework/adaptation/canvas_util.h"
#include "view/ui/framework/camera/camera_holder.h"
#include "view/ui/framework/screens/player_hands.h"

namespace {

// Real seconds, even while the match slows down.
constexpr float FadeSeconds = 0.3f, ZoomSeconds = 0.25f;
constexpr float ShownSeconds = 3, NameSeconds = 2.7f;

}  // namespace

BossEntrance::BossEntrance(Scope& scene)
    : _scene(scene),
      _match(scene.Need<MatchView>()),
      _tweens(scene.Need<Tweens>()),
      _camera(scene.Need<CameraHolder>()),
      _enemies(scene.Need<LargeEnemies>()) {
    scene.Need<EventBus>().Listen<ON_BOSS_APPEARS>(*this, [this](const BossAppearsArg& boss) {
        if (boss.key != _shownKey) _waiting.push_back(boss);
        if (!_isRunning) BeginWhenFree();
    });
}

const MonoEnemyBase* BossEntrance::Find(const BossAppearsArg& boss) const {
    const auto& enemies = _match.Read<MonoEnemies>().All();
    const auto found = std::ranges::find(enemies, boss.enemy, &MonoEnemyBase::Body);
    return found == enemies.end() || (*found)->IsDestroyed() ? nullptr : found->get();
}

// Whether another boss waits for its entrance. False once the match is over.
bool BossEntrance::HasNext() {
    std::erase_if(_waiting, [this](const BossAppearsArg& boss) { return !Find(boss); });
    return !_waiting.empty() && !_match.Read<MatchEnd>().IsGameOver();
}

// Begins the next entrance once no finger is down.
void BossEntrance::BeginWhenFree() {
    constexpr float SecondsBetweenLooks = 0.1f;
    _isRunning = HasNext();
    if (!_isRunning) return;
    if (!_scene.Need<PlayerHands>().IsFingerDown()) return Begin();
    _tweens.After(*this, SecondsBetweenLooks, [this] { BeginWhenFree(); }).Unscaled();
}

void BossEntrance::Begin() {
    _scene.Need<EventBus>().Dispatch<ON_BOSS_ENTRANCE>();
    _lastView = _camera.GetObject().Position();
    _lastDistance = _camera.CameraDistance();
    LockPlayer(true);
    FadeInterface(0);
    _match.LockPause();
    ShowNext();
}

void BossEntrance::ShowNext() {
    const BossAppearsArg boss = _waiting.front();
    _shownKey = boss.key;
    std::erase_if(_waiting, [&boss](const BossAppearsArg& other) { return other.key == boss.key; });
    const MonoEnemyBase* enemy = Find(boss);  // The boss may have moved while it waited.
    GoTo((enemy ? enemy->CurrentPosition() : boss.position).ToVector3(),
         _scene.Need<Configurator>().GetParameters().BOSS_SHOW_CAMERA_HEIGHT, {});
    const auto showName = [this, boss] {
        if (const Ref<LargeEnemy> shown = _enemies.Find(boss.enemy)) shown->Appear();
        ShowName(boss.key);
    };
    _tweens.After(*this, FadeSeconds, showName).Unscaled();
    const auto goOn = [this] { HasNext() ? ShowNext() : GoTo(_lastView, _lastDistance, [this] { End(); }); };
    _tweens.After(*this, ShownSeconds, goOn).Unscaled();
}

void BossEntrance::ShowName(std::string_view boss) {
    if (!_scene.Need<Localization>().Find(fmt::format("boss_alert_{}", boss))) return;
    Object& canvas = CanvasUtil::GameCanvas(_scene)->GetObject();
    _scene.Need<Templates>().Instantiate("boss_show_time", canvas)->Get<BossShowTimeView>()->Show(boss, NameSeconds);
}

void BossEntrance::End() {
    FadeInterface(1);
    LockPlayer(false);
    _match.UnlockPause();
    _isRunning = false;
    _shownKey = {};
    if (!_waiting.empty()) BeginWhenFree();
}

void BossEntrance::LockPlayer(bool locked) {
    for (RCLock* lock : {&_camera.LockMoving, &_camera.LockRotation, &_camera.LockCameraDistance})
        lock->SetLocked(locked);
    Interface().interactable = !locked;
}

CanvasGroup& BossEntrance::Interface() { return CanvasGroup::Of(CanvasUtil::GameCanvas(_scene)->GetObject()); }
void BossEntrance::FadeInterface(float alpha) {
    _tweens.Kill(Interface());
    UiTweens::Fade(Interface(), alpha, FadeSeconds);
}

void BossEntrance::GoTo(Vector3 position, float distance, std::function<void()> finishedCall) {
    // Lifts only this entrance's own lock. Other locks still prevent the zoom.
    const auto zoom = [this](float now) {
        if (!_isRunning) return;
        _camera.LockCameraDistance.SetLocked(false);
        _camera.SetCameraDistance(now);
        _camera.LockCameraDistance.SetLocked(true);
    };
    _tweens.Run(*this, _camera.CameraDistance(), distance, ZoomSeconds, zoom).Unscaled();
    _camera.CameraFocusOnPos(position, std::move(finishedCall), true, -1);
}
