#include "view/battle/siege.h"

#include <algorithm>

#include "engine/base/scope.h"
#include "sim/building/building_events.h"
#include "sim/core/game_timer.h"
#include "sim/ecs/base/enemy_grid.h"
#include "sim/match/match_view.h"

Siege::Siege(Scope& scene) : _match(scene.Need<MatchView>()) {
    scene.Need<EventBus>().Listen<ON_BUILDING_HURT>(
        *this, [this](const OnBuildingHurtArg&) { _lastHit = _match.Read<GameTimer>().CurrentTime(); });
}

bool Siege::IsFighting() const {
    return IsUnderAttack() || std::ranges::any_of(_match.Read<EnemyGrid>().All(), &QuadrantData::InsideMap);
}

bool Siege::IsUnderAttack() const {
    constexpr int Lull = 5;
    return _match.Read<GameTimer>().CurrentTime() - _lastHit < Fix(Lull);
}
