#include "view/hud/placing/place_choice.h"

#include <algorithm>

#include "sim/building/building_model.h"
#include "sim/building/placement_rules.h"
#include "sim/match/match_view.h"
#include "view/guide/guide_system.h"
#include "view/hud/placing/first_place.h"
#include "view/map/tiles_around.h"

bool PlaceChoice::IsFixedByLesson() const { return IsForbidden(GuideSystem::NoTile); }

bool PlaceChoice::IsForbidden(TileIndex tile) const { return _guide.IsExistBuildPositionLimit(_building.key, tile); }

bool PlaceChoice::IsSuitable(TileIndex tile) const {
    return IsFixedByLesson() ? !IsForbidden(tile) : _match.Read<PlacementRules>().Examine(tile, _building).CanBuild();
}

TileIndex PlaceChoice::Near(TileIndex tile) const {
    const std::vector<TileIndex> beside = TilesAround(tile, 1);
    const auto marked = std::ranges::find_if(
        beside, [this](TileIndex place) { return _guide.IsBuildingWantedAt(_building.key, place); });
    if (marked != beside.end()) return *marked;
    if (IsFixedByLesson()) return tile;
    const std::vector<TileIndex> around = TilesAround(tile, 2);
    const auto free = std::ranges::find_if(around, [this](TileIndex place) { return IsSuitable(place); });
    return free == around.end() ? tile : *free;
}

// Prefers a good place. In a lesson, returns the possible place that is nearest to `start`.
std::optional<TileIndex> PlaceChoice::First(TileIndex start) const {
    const auto& rules = _match.Read<PlacementRules>();
    if (_guide.IsInGuideScene()) return rules.FindNearestPlace(_building, start);
    if (const std::optional<TileIndex> best = FindFirstPlace(_match, _building, start)) return best;
    std::optional<TileIndex> nearest = rules.FindNearestPlace(_building, start);
    // A search from the fog finds nothing, so this one starts at the hall.
    if (!nearest)
        nearest = rules.FindNearestPlace(_building, _match.Read<BuildingModel>().GetHeadquarter(LocalPlayer)->index);
    return nearest ? FindFirstPlace(_match, _building, *nearest).value_or(*nearest) : nearest;
}
