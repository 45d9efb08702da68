#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/ecs/query.h"
#include "sim/ecs/base/enemy_components.h"
#include "sim/ecs/base/soldier_components.h"
#include "sim/ecs/base/unit_components.h"
#include "sim/map/tile_map.h"
#include "view/battle/match_query.h"

class BuildingModel;
struct MapGrid;

// What a tile of the small map shows. From WALL on, each value hides all earlier ones.
enum class MiniMapCellType : uint8_t {
    OUTER,  // Not unlocked yet.
    INNER,
    EDGE,  // The edge of the unlocked land. Hides OBSTACLE and AURA.
    OBSTACLE,
    AURA,
    WALL,
    ENEMY,
    ELITE_ENEMY,
    SOLDIER,
    HEADQUARTER,
};

// Collects from the match what the small map shows.
class MiniMapCollectSystem {
public:
    explicit MiniMapCollectSystem(const MatchView& match);

    void Refresh();

    // The cells and the bosses that the last Refresh found. The cells come row by row from the lower left corner.
    std::span<const MiniMapCellType> MiniMapCells() const { return _cells; }
    std::span<const Vector2> BossPositionList() const { return _bosses; }
    int MapWidth() const;

private:
    void ShowLand();
    void ShowTown();
    void ShowArmies();
    void Raise(TileIndex tile, MiniMapCellType type);

    const MapGrid& _land;
    const BuildingModel& _town;
    std::vector<TileIndex> _headquarterTiles;
    MatchQuery<SoldierComponentData, WalkComponentData, FixedPosition> _soldiers;
    MatchQuery<EnemyAttackComponent, FixedPosition> _enemies;
    MatchQuery<MonoEnemyComponent, FixedPosition> _largeEnemies;

    std::vector<MiniMapCellType> _cells;
    std::vector<Vector2> _bosses;
};
