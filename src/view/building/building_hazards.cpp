#include "view/building/building_hazards.h"

#include <algorithm>

#include "engine/geometry/colliders.h"
#include "engine/template/register_all.h"
#include "engine/time/frame_clock.h"
#include "sim/match/match_view.h"
#include "view/units/town_places.h"
#include "view/view_components.h"

namespace {

constexpr int HealthTakenFromAll = 10;

bool IsSparedByHazards(const BuildingDao& building) {
    return building.config->building_type == BuildingTypeType::HEADQUARTER;
}

float HazardTime(const Scope& scene) { return float(scene.Need<FrameClock>().FixedTime()); }

}  // namespace

void BuildingTrigger::Updated() {
    std::swap(_touched, _touchedBefore);
    _touched.clear();
    const Ref<BoxCollider> volume = GetObject().Get<BoxCollider>();
    if (!volume) return;
    for (const BuildingDao* building : GetScope().Need<MatchView>().Read<BuildingModel>().GetBuildingList()) {
        const int width = building->config->width;
        if (IsSparedByHazards(*building) ||
            !volume->Touches(MiddleOfBuilding(building->index, width), float(width) / 2))
            continue;
        _touched.push_back(building->index);
        if (std::ranges::count(_touchedBefore, building->index) == 0) OnEnter(building->index);
    }
}

void BuffBurnBuildingWhenCollide::OnEnter(TileIndex building) {
    GetScope().Need<EventBus>().Ask<BUFF_BURN_BUILDING>({building});
}

void BuffDamageBuildingWhenCollide::OnEnter(TileIndex building) {
    GetScope().Need<EventBus>().Ask<BUFF_DAMAGE_BUILDING>({building});
}

void BuffMinesBuildingHealthWhenCollide::Updated() {
    BuildingTrigger::Updated();
    const float now = HazardTime(GetScope());
    if (now - last_work_time <= WorkInterval) return;
    last_work_time = now;
    if (!Touched().empty()) GetScope().Need<EventBus>().Ask<BUFF_BUILDING_MINES_HEALTH>({Touched().back(), WorkAmount});
}

void BuffMinesAllBuildingHealth::Updated() {
    const float now = HazardTime(GetScope());
    if (now - last_update <= working_interval) return;
    last_update = now;
    GetScope().Need<EventBus>().Ask<BUFF_BUILDING_MINES_HEALTH>(
        {BuffBuildingMinesHealthArg::EveryBuilding, HealthTakenFromAll});
}

void BuffRandomMinesBuildingHealth::Updated() {
    const float now = HazardTime(GetScope());
    if (now - last_working_time < work_interval) return;
    last_working_time = now;
    const BuildingDao* building = GetScope().Get<TownPlaces>().RandomBuilding(false);
    if (building && !IsSparedByHazards(*building))
        GetScope().Need<EventBus>().Ask<BUFF_BUILDING_MINES_HEALTH>({building->index, mines_amount});
}

void RegisterBuildingHazards(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<BuffBurnBuildingWhenCollide, BuffDamageBuildingWhenCollide, BuffMinesAllBuildingHealth,
                BuffMinesBuildingHealthWhenCollide, BuffRandomMinesBuildingHealth>(components, handlers);
}
