#pragma once

#include "sim/buffs/game_buff_controller.h"
#include "sim/building/building_model.h"

// Working buildings that change what their owner's buildings around them make and hold, as they stand at the moment.
class BuildingProductionBuffs {
public:
    BuildingProductionBuffs(const BuildingModel& buildings, const GameBuffController& buffs, const MatchTables& tables);

    // Times all that the building makes and uses up in a day.
    Fix GetProductionRatio(const BuildingConfig& building, TileIndex index, int64_t playerId) const;

    // What the others add to the static resources among those that the building gives.
    std::vector<ResourceKeyPair> GetStaticGains(const BuildingConfig& building, TileIndex index, int64_t playerId,
                                                const std::vector<ResourceKeyPair>& given) const;

private:
    struct Source {
        TileIndex index;
        Fix reach;
        const BuildingDao* building;
        const BuildingProductionBuffConfig* buff;
        Fix ratio;

        bool Reaches(TileIndex tile, int64_t playerId) const;
    };

    std::vector<Source> _sources;
    const Table<ResourceConfig>& _resources;
};
