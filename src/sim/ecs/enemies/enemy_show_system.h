#pragma once

#include "engine/base/scope.h"
#include "engine/ecs/query.h"
#include "sim/ecs/base/enemy_components.h"
#include "sim/ecs/base/fixed_update_system_base.h"
#include "sim/map/map_grid.h"

// Reveals hidden enemies that stand on an unlocked tile, and never hides them again.
class EnemyShowSystem : public FixedUpdateSystemBase {
public:
    explicit EnemyShowSystem(Scope& match) : _land(match.Need<MapGrid>()), _enemies(match.Need<World>()) {}

    void OnFixedUpdate(Fix, Fix) override {
        _enemies.ForEachParallel([this](const FixedPosition& place, EnemyHideComponentData& hide) {
            if (hide.Hidden && _land.IsTileUnlocked(TileAt(OnGround(place.Position)))) hide.Hidden = false;
        });
    }

private:
    const MapGrid& _land;
    Query<const FixedPosition, EnemyHideComponentData> _enemies;
};
