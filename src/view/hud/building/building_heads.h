#pragma once

#include <span>
#include <string>
#include <unordered_map>

#include "engine/base/scope.h"
#include "sim/math/vectord.h"
#include "view/hud/building/building_head_holder.h"

class Buildings;
struct BuildingDao;

// Shows texts over the buildings that a planned one would change. For each planned place, call:
//
//     heads.ResetAllBuildingHead();
//     heads.ShowProductionBuffIconOnBuilding(neighbour, resources, ratio);
//     heads.ClearExpiredBuildingHead();
class BuildingHeads {
public:
    explicit BuildingHeads(Scope& scene);

    void ResetAllBuildingHead();
    void ShowProductionBuffIconOnBuilding(const BuildingDao& building, std::span<const std::string> resources,
                                          Fix ratio);
    void ShowBuffIconOnBuilding(const BuildingDao& building, const ResourceKeyPair& gain);
    void ClearExpiredBuildingHead();

    void ClearAllBuildingHead();  // Call it when the player stops placing a building.

private:
    struct BuildingHeadInfo {
        Ref<BuildingHeadHolder> head;
        bool expired = false;  // No text was shown over the building since the last reset.
    };

    BuildingHeadHolder* GetBuildingHead(const BuildingDao& building);

    Scope& _scene;
    Buildings& _buildings;
    std::unordered_map<TileIndex, BuildingHeadInfo> _buildingHeadHolderDic;
};
