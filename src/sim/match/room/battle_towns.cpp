#include "sim/match/room/battle_towns.h"

#include <algorithm>
#include <utility>

#include "sim/building/resource_controller.h"
#include "sim/core/state_hash.h"

namespace {

constexpr size_t EnemyMapSize = 100;

}  // namespace

BattleTowns::BattleTowns(Scope& match)
    : _setup(match.Need<MatchSetup>()),
      _tables(match.Need<MatchTables>()),
      _grid(match.Need<MapGrid>()),
      _map(match.Need<MapController>()),
      _frames(match.Need<FrameSyncService>()),
      _ownTown(match.Need<BuildingModel>()),
      _ownStock(match.Need<ResourceModel>()),
      _commands(match.Need<Commands>()) {
    // Adds every player's headquarters now, because players who start late have not reported theirs.
    for (const LocalPlayerInfo& player : _setup.players) {
        _towns[player.PlayerId];
        _records[player.PlayerId];
        RecordAddBuilding(0, _map.GetMapCenter(player.PlayerId), player.PlayerId);
    }
    const auto note = [this](const auto& told) { _records.at(told.playerId).Note(told, _frames.CurrentFrameIndex()); };
    const auto setDamaged = [this, note](const auto& change, bool damaged) {
        Buildings* town = _towns.Find(change.playerId);
        if (BuildingDao* building = town ? town->Find(change.index) : nullptr) building->damaged = damaged;
        note(change);
    };
    _commands.Handle<BuildingAdded>([this, note](const auto& added) {
        RecordAddBuilding(added.configId, added.index, added.playerId);
        note(added);
    });
    _commands.Handle<BuildingListRemoved>([this, note](const auto& removed) {
        note(removed);
        if (Buildings* town = _towns.Find(removed.playerId))
            std::ranges::for_each(removed.indexList, [town](TileIndex index) { town->Remove(index); });
    });
    _commands.Handle<BuildingDamaged>([setDamaged](const auto& change) { setDamaged(change, true); });
    _commands.Handle<BuildingRecovered>([setDamaged](const auto& change) { setDamaged(change, false); });
    _commands.Handle<SyncResourceList>([this](const auto& stock) {
        for (const ResPair& held : stock.resourceList) {
            if (const ResourceConfig* resource = _tables.Of(LocalPlayer).template Get<ResourceConfig>().At(held.id))
                _stocks[stock.playerId][resource->key] = std::max(0, held.count);
        }
    });
    _commands.Handle<SyncEnemyPos>([this](const auto& map) {
        if (map.data.size() == EnemyMapSize && _towns.ContainsKey(map.playerId)) _enemyMaps[map.playerId] = map.data;
    });
}

// Adds a building to the town of `playerId`, unless the tile already has one.
void BattleTowns::RecordAddBuilding(int configId, TileIndex index, int64_t playerId) {
    Buildings* town = _towns.Find(playerId);
    const BuildingConfig* config = _tables.Of(playerId).Get<BuildingConfig>().At(configId);
    if (!town || !config || !_grid.terrain.Contains(index)) return;
    town->TryAdd(
        index,
        {.player_id = playerId, .index = index, .config_id = configId, .health = config->health_max, .config = config});
}

void BattleTowns::Remove(int64_t playerId) {
    _towns.Remove(playerId);
    _enemyMaps.erase(playerId);
}

const std::string* BattleTowns::GetEnemyMapByPlayerId(int64_t playerId) const {
    const auto map = _enemyMaps.find(playerId);
    return map == _enemyMaps.end() ? nullptr : &map->second;
}

int BattleTowns::GetResourceCountByPlayerId(int64_t playerId, const std::string& key) const {
    const auto stock = _stocks.find(playerId);
    if (stock == _stocks.end()) return 0;
    const auto count = stock->second.find(key);
    return count == stock->second.end() ? 0 : count->second;
}

void BattleTowns::TellStock() const {
    SyncResourceList stock;
    for (const ResourcePair& held : _ownStock.GetResourceList()) {
        const ResourceConfig* resource = _tables.Of(LocalPlayer).Get<ResourceConfig>().At(held.resource_id);
        if (resource && !resource->is_static) stock.resourceList.push_back({held.resource_id, held.count});
    }
    _commands.Send(std::move(stock));
}

// After the device has caught up on missed frames, reports how its town has changed meanwhile.
void BattleTowns::TellWhatOthersMissed() {
    const bool isBehind = _frames.IsCatchingFrame();
    const Buildings* told = _towns.Find(_setup.localPlayerId);
    if (!std::exchange(_othersMissedSomething, isBehind) || isBehind || !told) return;

    BuildingListRemoved removed;
    for (const auto& [index, building] : *told) {
        if (!_ownTown.GetBuildingDaoByIndex(index)) removed.indexList.push_back(index);
    }
    if (!removed.indexList.empty()) _commands.Send(std::move(removed));
    if (!RecordOf(_setup.localPlayerId).KnowsHeadquarters()) TellHeadquarters();
    for (const BuildingDao* building : _ownTown.GetBuildingList()) {
        const BuildingDao* known = told->Find(building->index);
        if (!known) _commands.Send(BuildingAdded{.configId = building->config_id, .index = building->index});
        if (building->damaged == (known && known->damaged)) continue;
        if (building->damaged) {
            _commands.Send(BuildingDamaged{.index = building->index});
        } else {
            _commands.Send(BuildingRecovered{.index = building->index});
        }
    }
}

// Reports the headquarters. Otherwise, BattleRecord would ignore its fall.
void BattleTowns::TellHeadquarters() const {
    const BuildingDao* headquarters = _ownTown.GetBuildingDaoByIndex(_map.GetMapCenter());
    _commands.Send(BuildingAdded{.index = _map.GetMapCenter()});
    if (headquarters && headquarters->damaged) _commands.Send(BuildingDamaged{.index = headquarters->index});
}

void BattleTowns::AddToHash(StateHash& hash) const {
    hash.Shared("towns", _towns);
    hash.Shared("records", _records);
    hash.Shared("resources", _stocks);
}
