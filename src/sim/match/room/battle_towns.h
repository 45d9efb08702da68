#pragma once

#include <map>
#include <string>

#include "engine/base/scope.h"
#include "engine/containers/ordered_map.h"
#include "sim/building/building_dao.h"
#include "sim/core/match_setup.h"
#include "sim/match/room/battle_record.h"

class BuildingModel;
class Commands;
class FrameSyncService;
class MapController;
class MatchTables;
class ResourceModel;
class StateHash;
struct MapGrid;

// The towns, stocks and enemy maps of the players in a battle, as they report them.
class BattleTowns {
public:
    using Buildings = OrderedMap<TileIndex, BuildingDao>;

    explicit BattleTowns(Scope& match);

    // The towns of the players who have not lost the battle.
    const OrderedMap<int64_t, Buildings>& All() const { return _towns; }
    void Remove(int64_t playerId);

    const Buildings* GetBuildingDicByPlayerId(int64_t playerId) const { return _towns.Find(playerId); }
    const std::string* GetEnemyMapByPlayerId(int64_t playerId) const;
    int GetResourceCountByPlayerId(int64_t playerId, const std::string& key) const;
    const BattleRecord& RecordOf(int64_t playerId) const { return _records.at(playerId); }

    void TellStock() const;
    void TellWhatOthersMissed();

    void AddToHash(StateHash& hash) const;

private:
    void RecordAddBuilding(int configId, TileIndex index, int64_t playerId);
    void TellHeadquarters() const;

    const MatchSetup& _setup;
    const MatchTables& _tables;
    const MapGrid& _grid;
    const MapController& _map;
    const FrameSyncService& _frames;
    const BuildingModel& _ownTown;
    const ResourceModel& _ownStock;
    Commands& _commands;

    OrderedMap<int64_t, Buildings> _towns;
    std::map<int64_t, BattleRecord> _records;
    std::map<int64_t, std::string> _enemyMaps;
    std::map<int64_t, std::map<std::string, int>> _stocks;
    bool _othersMissedSomething = false;
};
