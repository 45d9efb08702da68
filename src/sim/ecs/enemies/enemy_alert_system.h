#pragma once

#include <optional>
#include <span>
#include <vector>

#include "engine/ecs/query.h"
#include "engine/event/event_bus.h"
#include "engine/random/seeded_random.h"
#include "sim/ecs/base/enemy_components.h"
#include "sim/ecs/base/fixed_update_system_base.h"

class Cues;
class EnemySpaceDivisionSystem;
class FlowFields;
struct MapGrid;

// Cues. A list of hints is told as its hints one by one and then its end. An empty list lets the shown ones age.
struct EnemyHintArg {
    TileIndex tile;  // The first unlocked one on the way.
    Vector3d start;
};
struct ENEMY_HINT : EventWith<EnemyHintArg> {};

struct EnemyHintListArg {
    bool generatedEnemy = false;  // They are on the map already; else a wave is announced.
};
struct ENEMY_HINT_LIST_END : EventWith<EnemyHintListArg> {};

// Tells the player where enemies will come out of the fog, and where the last few are. No rule depends on it.
class EnemyAlertSystem : public FixedUpdateSystemBase {
public:
    static constexpr TileIndex NoStart = {-10000, -10000};

    explicit EnemyAlertSystem(Scope& match);

    int GetEnemyCount() const;

    // Of those on the map that are awake, while they are ten at most. Renewed every fifth tick.
    const std::vector<Vector3d>& RemainingEnemyList() const { return _remaining; }

    // Announces a wave: for each of its directions a tile where it sets out, or NoStart, and the spawn group.
    void UpdateAlertHintsByStartIndex(std::span<const TileIndex> startIndexList, std::span<const int> bornIndexList);

    // Where enemies of a spawn group who set out at `start` come out of the fog.
    std::optional<TileIndex> FirstUnlockedTile(TileIndex start, int bornIndex) const;

    void OnFixedUpdate(Fix now, Fix deltaTime) override;

private:
    struct InFog {
        Vector3d position;
        int bornIndex;
    };

    void FindEnemies();
    void HintAtSome(int count);
    bool HintAt(Vector3d start, int bornIndex);

    const MapGrid& _land;
    const FlowFields& _flow;
    const EnemySpaceDivisionSystem& _counts;
    Cues& _cues;
    Query<const FixedPosition, const EnemyIdleComponent, const Agent> _enemies;

    SeededRandom _random{0};
    std::vector<InFog> _inFog;
    std::vector<Vector3d> _remaining;
    Fix _lastUpdateTime;
    bool _foundEnemy = false;  // Since the last announcement.
};
