#include "view/hud/placing/enemy_ways.h"

#include <algorithm>

#include "sim/core/game_timer.h"
#include "sim/core/match_setup.h"
#include "sim/ecs/base/enemy_components.h"
#include "sim/map/flow_fields.h"
#include "sim/map/map_model.h"
#include "sim/math/collision_detect_helper.h"
#include "sim/units/enemies/enemy_model.h"
#include "view/battle/match_query.h"

EnemyWays::EnemyWays(const MatchView& match)
    : _land(match.Read<MapGrid>()), _flow(match.Read<FlowFields>()), _lanes(_land.Width()), _endangered(_land.Width()) {
    MatchQuery<FixedPosition, EnemyIdleComponent, Agent> enemies(match);
    enemies.ForEach([this](const FixedPosition& place, const EnemyIdleComponent& idle, const Agent& agent) {
        if (!idle.Idle) Follow(TileAt(OnGround(place.Position)), agent.MapIndex);
    });

    constexpr int Soon = 60;  // In seconds.
    const EnemyGenerateConfig* next = match.Read<EnemyModel>().GetNextEnemyGenerateConfig();
    if (!match.Read<LessonRules>().enemiesCome || !next || next->time - match.Read<GameTimer>().CurrentTime() > Soon)
        return;
    const auto& map = match.Read<MapModel>();
    for (const int day : next->day_list) {
        if (const std::optional<TileIndex> start = map.GetFirstEnemyBornIndex(day))
            Follow(*start, map.GetEnemyBornIndexByDayCount(day));
    }
}

void EnemyWays::Follow(TileIndex tile, int spawnGroup) {
    constexpr uint32_t Lanes = 4;  // All other groups share a field.
    const auto lane = uint8_t(1 << std::min(uint32_t(spawnGroup), Lanes));
    while (_lanes.Contains(tile) && !(_lanes[tile] & lane)) {  // Others went on from there.
        if (!_lanes[tile]) Endanger(tile);
        _lanes[tile] |= lane;
        const int direction = _flow.GetTargetDirection(tile, spawnGroup);
        if (direction < 0 || _land.building[tile] >= 0) break;
        tile = tile + CollisionDetectHelper::GetDirByDirIndex(direction);
    }
}

void EnemyWays::Endanger(TileIndex tile) {
    constexpr int Reach = 5;  // They come as a crowd.
    for (int y = tile.y - Reach; y <= tile.y + Reach; ++y) {
        for (int x = tile.x - Reach; x <= tile.x + Reach; ++x) {
            if (_endangered.Contains({x, y})) _endangered[{x, y}] = true;
        }
    }
}
