#pragma once

#include "sim/buffs/game_buff_controller.h"
#include "sim/building/building_model.h"

// What one building does to the production of another one.
struct ProductionInfluence {
    TileIndex building;  // The other of the two.
    Fix ratio = Fix::One;
    std::vector<std::string> resources;
};

// Working buildings that change what their owner's buildings around them make and hold, as they stand at the moment.
class BuildingProductionBuffs {
public:
    BuildingProductionBuffs(const BuildingModel& buildings, const GameBuffController& buffs, const MatchTables& tables);

    // Times all that the building makes and uses up in a day.
    Fix GetProductionRatio(const BuildingConfig& building, TileIndex index, int64_t playerId) const;

    // What the others add to the static resources among those that the building gives.
    std::vector<ResourceKeyPair> GetStaticGains(const BuildingConfig& building, TileIndex index, int64_t playerId,
                                                const std::vector<ResourceKeyPair>& given) const;

    // For a building that is only planned: what each of its owner's buildings around it would do to it, sites as well,
    // and what it would do to each of them.
    std::vector<ProductionInfluence> GetInfluencesOn(const BuildingDao& planned) const;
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
