#include "view/building/building_shape.h"

#include <fmt/format.h>

#include <algorithm>

#include "sim/match/match_view.h"
#include "sim/units/soldiers/soldier_controller.h"

std::string BuildingShape::ModelName() const {
    if (config->building_type == BuildingTypeType::WALL) return fmt::format("{}_{}", config->key, wall.piece);
    return isFinal ? config->key + "_final" : config->key;
}

int BuildingShape::Width() const {
    constexpr int Widest = 6;
    return std::clamp(config->width, 1, Widest);
}

// Leaves a small gap between buildings, except between walls.
float BuildingShape::Scale() const {
    return config->building_type == BuildingTypeType::WALL ? 1 : (float(Width()) - 0.3f) / float(Width());
}

BuildingShapes::BuildingShapes(Scope& scene)
    : _town(scene.Need<MatchView>().Read<BuildingModel>()),
      _grid(scene.Need<MatchView>().Read<MapGrid>()),
      _soldiers(scene.Need<MatchView>().Read<SoldierController>()) {}

BuildingShape BuildingShapes::Of(const BuildingDao& building) const {
    BuildingShape shape = {.config = building.config};
    if (building.config->building_type == BuildingTypeType::WALL) {
        shape.wall = FindWallPiece(_town, _grid, building.index);
    } else if (building.config->building_type == BuildingTypeType::ATTACK) {
        const DefenceTowerDao* tower = _soldiers.GetDefenceTowerDaoByKey(building.config->key, building.player_id);
        shape.isFinal = tower && tower->IsMaxLevel();
    }
    return shape;
}
