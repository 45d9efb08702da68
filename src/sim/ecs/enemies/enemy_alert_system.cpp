/*
 * Finds out where enemies will leave the fog and sends cues for it. Every five ticks FindEnemies
 * collects the awake enemies on locked tiles, HintAtSome picks some of them at random, and
 * FirstUnlockedTile follows the lane of each to the tile for its hint. Announced waves also go
 * through HintAt, but start from UpdateAlertHintsByStartIndex.
 */
#include "sim/ecs/enemies/enemy_alert_system.h"

#include "engine/base/scope.h"
#include "sim/core/cues.h"
#include "sim/ecs/enemies/enemy_space_division_system.h"
#include "sim/map/flow_fields.h"
#include "sim/math/collision_detect_helper.h"

namespace {

constexpr int MinCheckCount = 5, MaxCheckCount = 30;
constexpr int EnemiesForEachHint = 200;
constexpr int TicksBetweenHints = 5;
constexpr size_t MostRemainingEnemies = 10;

}  // namespace

EnemyAlertSystem::EnemyAlertSystem(Scope& match)
    : _land(match.Need<MapGrid>()),
      _flow(match.Need<FlowFields>()),
      _counts(match.Need<EnemySpaceDivisionSystem>()),
      _cues(match.Need<Cues>()),
      _enemies(match.Need<World>()) {
    _remaining.reserve(MostRemainingEnemies + 1);
}

int EnemyAlertSystem::GetEnemyCount() const { return _counts.EnemyCount(); }

void EnemyAlertSystem::UpdateAlertHintsByStartIndex(std::span<const TileIndex> startIndexList,
                                                    std::span<const int> bornIndexList) {
    bool hasHints = false;
    for (size_t i = 0; i < std::min(startIndexList.size(), bornIndexList.size()); ++i) {
        if (startIndexList[i] == NoStart) continue;
        _foundEnemy = false;
        // The |= calls HintAt for each start, even after one has succeeded.
        hasHints |= HintAt(Standing(startIndexList[i]), bornIndexList[i]);
    }
    if (hasHints) _cues.Show<ENEMY_HINT_LIST_END>({.generatedEnemy = false});
}

void EnemyAlertSystem::OnFixedUpdate(Fix now, Fix deltaTime) {
    const int samples = std::max(MinCheckCount, GetEnemyCount() / EnemiesForEachHint);
    if (now - _lastUpdateTime >= deltaTime * TicksBetweenHints) {
        _lastUpdateTime = now;
        FindEnemies();
        // With 2000 enemies, 10 are drawn, but only if at least 20 are in the fog. HintAtSome
        // relies on this, as it needs `count` entries to draw from.
        if (int(_inFog.size()) >= 2 * samples) HintAtSome(samples);
        _cues.Show<ENEMY_HINT_LIST_END>({.generatedEnemy = true});
    }

    // When few enemies are left, sends this cue in every tick, so that old hints disappear sooner.
    _foundEnemy |= GetEnemyCount() > 0;
    // Goes on after the last enemy is gone, until hints for a coming wave reset _foundEnemy. Up to
    // 9 enemies pass the test, as 2 * 5 = 10.
    if (_foundEnemy && GetEnemyCount() < 2 * std::min(samples, MaxCheckCount))
        _cues.Show<ENEMY_HINT_LIST_END>({.generatedEnemy = true});
}

void EnemyAlertSystem::FindEnemies() {
    _inFog.clear();
    _remaining.clear();
    _enemies.ForEach([this](const FixedPosition& place, const EnemyIdleComponent& idle, const Agent& agent) {
        const TileIndex tile = TileAt(OnGround(place.Position));
        if (idle.Idle || !_land.state.Contains(tile)) return;
        if (!_land.IsTileUnlocked(tile)) _inFog.push_back({place.Position, agent.MapIndex});
        // An eleventh entry only shows that there are too many; the list is then emptied below.
        if (_remaining.size() <= MostRemainingEnemies) _remaining.push_back(place.Position);
    });
    if (_remaining.size() > MostRemainingEnemies) _remaining.clear();
}

void EnemyAlertSystem::HintAtSome(int count) {
    for (int drawn = 0; drawn < count; ++drawn) {
        InFog& enemy = _inFog[size_t(drawn)];
        // Draws without repeats: the picked enemy moves to place `drawn`, which later draws no
        // longer touch, and `enemy` then refers to it.
        std::swap(enemy, _inFog[size_t(_random.Next(drawn, int(_inFog.size())))]);
        HintAt(enemy.position, enemy.bornIndex);
    }
}

bool EnemyAlertSystem::HintAt(Vector3d start, int bornIndex) {
    const std::optional<TileIndex> tile = FirstUnlockedTile(TileAt(OnGround(start)), bornIndex);
    if (tile) _cues.Show<ENEMY_HINT>({*tile, start});
    return tile.has_value();
}

// Limits the number of steps, in case a lane leads in a circle.
std::optional<TileIndex> EnemyAlertSystem::FirstUnlockedTile(TileIndex start, int bornIndex) const {
    const TileMap<int8_t>& directions = _flow.DirectionsOf(bornIndex);
    TileIndex tile = start;
    // A lane without a circle visits each tile once at most, so the number of tiles is enough.
    for (size_t steps = 0; steps < directions.Values().size(); ++steps) {
        if (_land.IsTileUnlocked(tile)) return tile;
        const int direction = directions.Get(tile, -1);
        if (direction < 0) break;
        tile = tile + CollisionDetectHelper::GetDirByDirIndex(direction);
    }
    return std::nullopt;
}
