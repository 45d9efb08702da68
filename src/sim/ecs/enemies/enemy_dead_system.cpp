#include "sim/ecs/enemies/enemy_dead_system.h"

#include "engine/base/scope.h"
#include "sim/core/cues.h"
#include "sim/data/rows/enemy_rows.h"

namespace {

constexpr Fix EnemyCorpseTime = 1;
constexpr int MostDeadEffectsOfAKind = 15;

}  // namespace

EnemyDeadSystem::EnemyDeadSystem(Scope& match)
    : _world(match.Need<World>()), _events(match.Need<EventBus>()), _cues(match.Need<Cues>()), _enemies(_world) {}

void EnemyDeadSystem::OnFixedUpdate(Fix now, Fix) {
    _enemies.ForEachParallel([&](Entity entity, const EnemyAttackComponent& enemy, const FixedPosition& place) {
        if (enemy.Ignore || enemy.Health > 0 || now - enemy.DeadTime < EnemyCorpseTime) return;
        _world.DestroyLater(entity);
        if (const std::string_view key = enemy.Config->dead_effect; key != "empty")
            _effects.Append({.key = key, .position = place.Position, .maxGun = MostDeadEffectsOfAKind});
    });
}

void EnemyDeadSystem::AfterAllUpdate() {
    if (_effects.Empty()) return;
    for (const PlayEffectArg& effect : _effects) _cues.Show<PLAY_EFFECT>(effect);
    const Vector3d last = _effects[_effects.Count() - 1].position;
    _effects.Clear();
    _events.Dispatch<ON_ENEMY_DEAD_EFFECTS>(last);
}
