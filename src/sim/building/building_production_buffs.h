#pragma once

#include "sim/buffs/game_buff_controller.h"
#include "sim/building/building_model.h"

struct ProductionInfluence {
    TileIndex building;  // The existing building that affects the planned one, or is affected by it.
    Fix ratio = Fix::One;
    std::vector<std::string> resources;
};

// A snapshot of the working buildings that change the production of their neighbours.
class BuildingProductionBuffs {
public:
    BuildingProductionBuffs(const BuildingModel& buildings, const GameBuffController& buffs, const MatchTables& tables);

    Fix GetProductionRatio(const BuildingConfig& building, TileIndex index, int64_t playerId) const;

    // What neighbours add to the building's static resources. `given` lists the building's own resources.
    std::vector<ResourceKeyPair> GetStaticGains(const BuildingConfig& building, TileIndex index, int64_t playerId,
                                                const std::vector<ResourceKeyPair>& given) const;

    // How working buildings, and those under construction, affect the planned building.
    std::vector<ProductionInfluence> GetInfluencesOn(const BuildingDao& planned) const;
    // How the planned building affects all existing ones.
    std::vector<ProductionInfluence> GetInfluencesOf(const BuildingDao& planned) const;

private:
    struct Source {
        TileIndex index;
        Fix reach;
        const BuildingDao* building;
        const BuildingProductionBuffConfig* buff;
        Fix ratio;

        bool Reaches(TileIndex tile, int64_t playerId) const;
    };

    static std::vector<Source> SourcesOf(const BuildingDao& building, const GameBuffController& buffs,
                                         const MatchTables& tables);
    void AddInfluence(std::vector<ProductionInfluence>& influences, TileIndex other, const BuildingDao& from,
                      const BuildingDao& to) const;

    const BuildingModel& _buildings;
    const GameBuffController& _buffs;
    const MatchTables& _tables;
    std::vector<Source> _sources;
    const Table<ResourceConfig>& _resources;
};
