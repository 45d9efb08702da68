#include "view/hud/army/own_towers.h"

#include "sim/building/building_model.h"
#include "sim/match/match_view.h"
#include "sim/units/soldiers/army_records.h"

std::vector<const BuildingDao*> OwnTowers(const MatchView& match, const DefenceTowerDao& kind) {
    std::vector<const BuildingDao*> towers;
    for (const BuildingDao* building : match.Read<BuildingModel>().GetBuildingList()) {
        const bool isOwn = match.Read<MatchSetup>().IsSelf(building->player_id);
        if (isOwn && building->config->key == kind.key) towers.push_back(building);
    }
    return towers;
}

float HealthOf(const std::vector<const BuildingDao*>& towers) {
    float health = 0, most = 0;
    for (const BuildingDao* tower : towers) {
        health += float(tower->health);
        most += float(tower->MaxHealth());
    }
    return most > 0 ? health / most : 1;
}
