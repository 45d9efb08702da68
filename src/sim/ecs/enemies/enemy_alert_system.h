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

// Cues about where enemies will come out of the fog. ENEMY_HINT_LIST_END follows the last hint.
struct EnemyHintArg {
    TileIndex tile;  // The first unlocked tile on the enemies' path.
    Vector3d start;
};
struct ENEMY_HINT : EventWith<EnemyHintArg> {};

struct EnemyHintListArg {
    bool generatedEnemy = false;  // True for enemies on the map, false for an announced wave.
};
struct ENEMY_HINT_LIST_END : EventWith<EnemyHintListArg> {};

// Tells the player where enemies will come out of the fog, and where the last few are.
class EnemyAlertSystem : public FixedUpdateSystemBase {
public:
    static constexpr TileIndex NoStart = {-10000, -10000};

    explicit EnemyAlertSystem(Scope& match);

    int GetEnemyCount() const;

    // The positions of all awake enemies on the map, or empty if there are more than ten.
    const std::vector<Vector3d>& RemainingEnemyList() const { return _remaining; }

    // Shows hints for a coming wave. `bornIndexList` has the spawn group of each start tile. Skips NoStart.
    void UpdateAlertHintsByStartIndex(std::span<const TileIndex> startIndexList, std::span<const int> bornIndexList);

    // Follows the spawn group's lane from `start` to the first unlocked tile. Null if there is none.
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
    bool _foundEnemy = false;  // Whether there have been enemies since the last hints for a coming wave.
};
