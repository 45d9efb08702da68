#include "view/hud/placing/enemy_ways.h"

#include <algorithm>

#include "sim/core/game_timer.h"
#include "sim/ecs/base/enemy_components.h"
#include "sim/ecs/enemies/enemy_alert_system.h"
#include "sim/map/flow_fields.h"
#include "sim/map/map_model.h"
#include "sim/math/collision_detect_helper.h"
#include "sim/math/math_util.h"
#include "sim/units/enemies/enemy_model.h"
#include "sim/units/enemies/wave_alerts.h"
#include "view/battle/match_query.h"

EnemyWays::EnemyWays(const MatchView& match)
    : _land(match.Read<MapGrid>()), _flow(match.Read<FlowFields>()), _lanes(_land.Width()), _endangered(_land.Width()) {
    MatchQuery<FixedPosition, EnemyIdleComponent, Agent> enemies(match);
    enemies.ForEach([this](const FixedPosition& place, const EnemyIdleComponent& idle, const Agent& agent) {
        if (!idle.Idle) Follow(TileAt(OnGround(place.Position)), agent.MapIndex);
    });

    const EnemyGenerateConfig* next = match.Read<EnemyModel>().GetNextEnemyGenerateConfig();
    if (!next || !match.Read<WaveAlerts>().IsAnnounced(*next)) return;
    constexpr int Soon = 60;  // In seconds.
    const bool isSoon = next->time - match.Read<GameTimer>().CurrentTime() <= Soon;
    const auto& map = match.Read<MapModel>();
    for (const int day : next->day_list) {
        const std::optional<TileIndex> start = map.GetFirstEnemyBornIndex(day);
        if (!start) continue;
        const int spawnGroup = map.GetEnemyBornIndexByDayCount(day);
        if (isSoon) Follow(*start, spawnGroup);
        if (const auto exit = match.Read<EnemyAlertSystem>().FirstUnlockedTile(*start, spawnGroup)) {
            Endanger(*exit);
            _exits.push_back(*exit);
        }
    }
}

bool EnemyWays::ComeOutNear(TileIndex place) const {
    constexpr int Reach = 8;
    return std::ranges::any_of(_exits, [place](TileIndex exit) { return MathUtil::XYInDistance(exit, place, Reach); });
}

void EnemyWays::Follow(TileIndex tile, int spawnGroup) {
    constexpr uint32_t Lanes = 4;  // This many groups have a lane of their own; all others share one.
    const auto lane = uint8_t(1 << std::min(uint32_t(spawnGroup), Lanes));
    while (_lanes.Contains(tile) && !(_lanes[tile] & lane)) {  // Stops at a way that is already marked.
        if (!_lanes[tile]) Endanger(tile);
        _lanes[tile] |= lane;
        const int direction = _flow.GetTargetDirection(tile, spawnGroup);
        if (direction < 0 || _land.building[tile] >= 0) break;
        tile = tile + CollisionDetectHelper::GetDirByDirIndex(direction);
    }
}

void EnemyWays::Endanger(TileIndex tile) {
    constexpr int Reach = 5;  // In tiles. A crowd of enemies is wider than its way.
    for (int y = tile.y - Reach; y <= tile.y + Reach; ++y) {
        for (int x = tile.x - Reach; x <= tile.x + Reach; ++x) {
            if (_endangered.Contains({x, y})) _endangered[{x, y}] = true;
        }
    }
}
