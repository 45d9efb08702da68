#pragma once

#include <deque>

#include "engine/event/event_bus.h"
#include "engine/motion/tween.h"
#include "sim/units/enemies/mono_enemy_base.h"

class CameraHolder;
class CanvasGroup;
class LargeEnemies;
class MatchView;
class Tweens;

// The view leaves the player for a boss.
struct ON_BOSS_ENTRANCE : EventWithout {};

// Shows each boss that comes out of the fog: the match slows down, the view goes to it, and the interface fades for its
// name. Then the view returns, and the match goes on at its normal speed: a boss can fell the hall within seconds. Of
// several at once each kind has its turn. It waits while the player has a finger down, and gives way to what he presses
// before the interface has faded, a few times. Who has died meanwhile has no entrance, nor has anybody after the match.
class BossEntrance : public Owner {
public:
    explicit BossEntrance(Scope& scene);

private:
    const MonoEnemyBase* Find(const BossAppearsArg& boss) const;
    bool HasNext();
    void BeginWhenFree();
    void BeginIn(float seconds);
    void GiveWay();
    void Begin();
    void ShowNext();
    void ShowName(std::string_view boss);
    void End();

    void LockPlayer(bool locked);
    CanvasGroup& Interface();
    void FadeInterface(float alpha);
    void GoTo(Vector3 position, float distance, std::function<void()> finishedCall);

    Scope& _scene;
    MatchView& _match;
    Tweens& _tweens;
    CameraHolder& _camera;
    const LargeEnemies& _enemies;
    std::deque<BossAppearsArg> _waiting;
    bool _isRunning = false;
    Tween _fading;           // Until it begins.
    int _pressesHeeded = 0;  // Since the last entrance.
    std::string_view _shownKey;
    Vector3 _lastView;  // As the player had it.
    float _lastDistance = 0;
};
