#include "view/hud/army/soldier_march.h"

#include <algorithm>
#include <map>

#include "engine/ui/core/pointers.h"
#include "sim/building/building_model.h"
#include "sim/core/consts.h"
#include "sim/ecs/base/unit_components.h"
#include "sim/map/navigation.h"
#include "sim/match/match_view.h"
#include "sim/units/soldiers/soldier_model.h"
#include "sim/units/soldiers/soldier_placement.h"
#include "view/battle/shots/soldier_target_effect_system.h"
#include "view/effects/hurt_effect_editor.h"
#include "view/map/tiles_around.h"
#include "view/ui/framework/camera/camera_util.h"

namespace {

int WidthOf(const SoldierDao* soldier) { return soldier->config->width; }

void SortWidestFirst(SoldierMarch::Soldiers& soldiers) {
    std::ranges::stable_sort(soldiers, std::ranges::greater(), WidthOf);
}

}  // namespace

SoldierMarch::SoldierMarch(Scope& scene)
    : _match(scene.Need<MatchView>()), _marks(scene.Need<SoldierTargetEffectSystem>()) {}

float SoldierMarch::HeightOverPointer(Scope& scene) {
    return scene.Need<Pointers>().UsesMouse() ? 0 : scene.Get<HurtEffectEditor>().dragOffsetHeight;
}

std::optional<TileIndex> SoldierMarch::TileUnderDrag(Scope& scene, Vector2 pointer) {
    const Vector2 pixel = pointer + Vector2{0, HeightOverPointer(scene)};
    const TileIndex tile =
        MapAlgorithms::GetTileIndexByPosition(scene.Get<CameraUtil>().GetScreenWorldPosition(pixel, 1));
    return scene.Need<MatchView>().Read<MapGrid>().terrain.Contains(tile) ? std::optional(tile) : std::nullopt;
}

void SoldierMarch::ShowPlaces(Soldiers soldiers, TileIndex tile) {
    if (soldiers.empty()) return;
    const auto isSettingOut = [&](const SoldierDao& soldier) {
        return std::ranges::find(soldiers, &soldier) != soldiers.end();
    };
    const std::vector<TileIndex> obstacles = SoldierPlacement::FindObstacles(
        _match.Read<SoldierModel>(), _match.Read<BuildingModel>(), soldiers.front()->player_id, isSettingOut);
    const auto isGround = [&](TileIndex place) {
        return _match.Read<MapGrid>().IsWalkable(place, NavMap::Soldier) ||
               std::ranges::find(obstacles, place) != obstacles.end();
    };
    SortWidestFirst(soldiers);
    std::vector<int> widths;
    std::vector<Color> colors;
    for (const SoldierDao* soldier : soldiers) {
        widths.push_back(WidthOf(soldier));
        colors.push_back(Consts::GetTeamColorByTeamId(soldier->team_id, soldier->player_id, _match.Read<MatchSetup>()));
    }
    Forget();
    for (const TileIndex middle : TilesAround(tile, 3)) {
        if (!isGround(middle)) continue;
        _places = _match.Read<Navigation>().FindSoldierPositionsInMapWithSortedWidthList(widths, middle, obstacles);
        if (_places.size() >= soldiers.size()) break;  // Otherwise there is too little room around this tile.
    }
    if (!HasPlaceForAll(soldiers)) return;
    std::vector<SoldierCell> cells;
    for (size_t i = 0; i < soldiers.size(); ++i) cells.push_back({_places[i].x, _places[i].y});
    _marks.ShowMovingPlaceHolderEffectByIndexList(cells, widths, colors);
    ShowReach(soldiers);
}

void SoldierMarch::ShowReach(const Soldiers& soldiers) const {
    struct Group {
        Vector3 sum;
        int count = 0;
        Fix reach;
    };
    std::map<int, Group> groups;
    for (size_t i = 0; i < soldiers.size(); ++i) {
        Group& group = groups[soldiers[i]->group_id];
        group.sum += Standing(SoldierCell{_places[i].x, _places[i].y}.Middle()).ToVector3();
        ++group.count;
        group.reach = soldiers[i]->config->atk_distance;
    }
    std::vector<SoldierReach> rings;
    for (const auto& [id, group] : groups) {
        const Fix rate = _match.Read<SoldierModel>().GetSoldierGroupById(id)->buffs.AttackDistanceRate();
        rings.push_back({group.sum / float(group.count), float(group.reach * rate)});
    }
    _marks.ShowReach(rings);
}

void SoldierMarch::Order(Soldiers soldiers) {
    SortWidestFirst(soldiers);
    for (size_t i = 0; i < soldiers.size() && HasPlaceForAll(soldiers); ++i)
        _match.Send(SetSoldierTarget{.soldierId = soldiers[i]->soldier_id, .targetIndex = _places[i]});
    Forget();
}

void SoldierMarch::Forget() {
    _places.clear();
    _marks.HideAllMovingPlaceHolderEffect();
}
