#pragma once

#include <deque>

#include "engine/event/event_bus.h"
#include "sim/units/enemies/mono_enemy_base.h"

class CameraHolder;
class CanvasGroup;
class LargeEnemies;
class MatchView;
class Tweens;

// Raised when a boss's entrance takes the camera from the player.
struct ON_BOSS_ENTRANCE : EventWithout {};

// Moves the camera to a boss that comes out of the fog, and back again.
class BossEntrance : public Owner {
public:
    explicit BossEntrance(Scope& scene);

private:
    const MonoEnemyBase* Find(const BossAppearsArg& boss) const;
    bool HasNext();
    void BeginWhenFree();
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
    std::string_view _shownKey;
    Vector3 _lastView;  // The player's view, to which the camera returns.
    float _lastDistance = 0;
};
