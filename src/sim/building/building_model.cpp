#include "sim/building/building_model.h"

#include "engine/base/log.h"
#include "sim/map/map_model.h"

BuildingModel::BuildingModel(Scope& match)
    : ModelBasic(match, "save.json", "building_model"),
      _setup(match.Need<MatchSetup>()),
      _tables(match.Need<MatchTables>()),
      _timer(match.Need<GameTimer>()),
      _buffs(match.Need<GameBuffController>()),
      _events(match.Need<EventBus>()),
      _map(match.Need<MapController>()),
      _grid(match.Need<MapGrid>()),
      _roads(_dao.road_list, _grid, match.Need<Cues>()) {
    Restore(match.Need<MapModel>());
}

void BuildingModel::Restore(const MapModel& land) {
    size_t towers = 0;
    for (BuildingDao& saved : std::exchange(_dao.building_dao_list, {})) {
        saved.config = _tables.Of(CaretakerOf(saved.player_id)).Get<BuildingConfig>().At(saved.config_id);
        if (!saved.config) {
            LogError("No such building any more: {}", saved.config_id);
            _lostBuildings.push_back(std::move(saved));
            continue;
        }
        if (GetBuildingDaoByIndex(saved.index)) continue;  // Two on one tile: the save is damaged.
        BuildingDao& building = *_buildings.emplace_back(std::make_unique<BuildingDao>(std::move(saved)));
        _byIndex[building.index] = &building;
        FillBuffs(building);
        if (!building.buffs.Buffs().empty()) _buffs.CheckSavedUnits(++towers);
        Cover(building, 1);
    }
    std::erase_if(_dao.building_repairing_list, [this](TileIndex index) { return !GetBuildingDaoByIndex(index); });
    std::erase_if(_dao.to_remove_nr_resource_list,
                  [&](const RemovableNrResourceDao& removal) { return !land.GetNrConfigByIndex(removal.index); });
    std::erase_if(_dao.worker_operation_list, [this](TileIndex index) {
        return !GetBuildingDaoByIndex(index) && !GetRemovableNrResourceByIndex(index);
    });
    if (!_lostBuildings.empty()) FreeGroundOfLostBuildings();
}

// Frees all ground that no building uses, because the width of the lost buildings is unknown.
void BuildingModel::FreeGroundOfLostBuildings() {
    _map.RemoveAbandonedObstacles();
    for (RoadDao& road : _dao.road_list) road.removing = true;
    for (const auto& building : _buildings) _roads.LayAround(building->index, building->config->RealWidth());
}

const BuildingDao* BuildingModel::GetBuildingDaoByIndex(TileIndex index) const {
    const auto building = _byIndex.find(index);
    return building == _byIndex.end() ? nullptr : building->second;
}

const BuildingDao* BuildingModel::GetHeadquarter(int64_t playerId) const {
    for (const auto& building : _buildings) {
        if (building->IsHeadquarter() && building->BelongToSamePlayer(playerId)) return building.get();
    }
    return nullptr;
}

std::vector<TileIndex> BuildingModel::GetAllSameBorderingBuildings(const BuildingDao& building, bool sameLevel) const {
    const int width = building.config->RealWidth();
    std::vector<TileIndex> found = {building.index};
    const auto visit = [&](TileIndex index) {
        const BuildingDao* other = GetBuildingDaoByIndex(index);
        if (!other || std::ranges::find(found, index) != found.end()) return;
        const bool isSame = sameLevel ? other->config_id == building.config_id
                                      : other->config->building_type == building.config->building_type;
        if (isSame) found.push_back(index);
    };
    for (size_t place = 0; place < found.size(); ++place) {
        for (const TileIndex side : MapAlgorithms::NeighborOffsetList4) {
            for (int along = 1 - width; along < width; ++along) {
                visit(found[place] +
                      TileIndex{side.x * width + std::abs(side.y) * along, side.y * width + std::abs(side.x) * along});
            }
        }
    }
    return found;
}

const BuildingConfig* BuildingModel::GetBuildingNextConfig(const BuildingDao& building) const {
    return _tables.Of(CaretakerOf(building.player_id)).Get<BuildingConfig>().At(building.config->next);
}

std::vector<int> BuildingModel::GetBuildingProductionLinkList(const BuildingConfig& config) const {
    std::vector<int> links;
    for (const ProductionLinkConfig& link : _tables.Of(LocalPlayer).Get<ProductionLinkConfig>()) {
        if (std::ranges::count(link.building_key_list, config.key) > 0) links.push_back(link.id);
    }
    return links;
}

BuildingDao* BuildingModel::AddBuildingByConfig(const BuildingConfig& config, int64_t playerId, TileIndex index) {
    if (GetBuildingDaoByIndex(index)) return nullptr;
    BuildingDao& building = *_buildings.emplace_back(std::make_unique<BuildingDao>());
    building.player_id = playerId;
    building.index = index;
    building.config_id = config.id;
    building.config = &config;
    FillBuffs(building);
    building.health = building.MaxHealth();
    _byIndex[index] = &building;
    Cover(building, 1);
    _roads.LayAround(index, config.RealWidth());
    return &building;
}

void BuildingModel::ChangeConfig(BuildingDao& building, const BuildingConfig& config) {
    Cover(building, -1);
    building.config_id = config.id;
    building.config = &config;
    building.buffs = {};
    FillBuffs(building);
    building.health = building.MaxHealth();
    std::erase(_dao.building_repairing_list, building.index);
    Cover(building, 1);
    _roads.LayAround(building.index, config.RealWidth());
}

void BuildingModel::RemoveBuildingByDao(const BuildingDao& building) {
    Cover(building, -1);
    const auto [index, width] = std::pair(building.index, building.config->RealWidth());
    _byIndex.erase(index);
    std::erase(_dao.worker_operation_list, index);
    std::erase(_dao.building_repairing_list, index);
    std::erase_if(_buildings, [&](const auto& other) { return other.get() == &building; });

    _roads.Withdraw(index, width);
    for (const auto& other : _buildings) {
        const int otherWidth = other->config->RealWidth();
        if (MapAlgorithms::IsTwoBuildingInRange(index, other->index, (width + otherWidth) / 2 + 2))
            _roads.LayAround(other->index, otherWidth);
    }
}

// Reserves the building's tiles if `change` is 1, or frees them if it is -1.
void BuildingModel::Cover(const BuildingDao& building, int change) {
    const int width = building.config->RealWidth();
    for (const TileIndex tile : MapAlgorithms::GetItemCoveredIndexByIndex(building.index, width)) {
        if (_grid.coverCount.Contains(tile)) _grid.coverCount[tile] = uint8_t(_grid.coverCount[tile] + change);
    }
    change > 0 ? _map.AddObstacleToMapByIndex(building.index, width)
               : _map.RemoveObstacleFromMapByIndex(building.index, width);
    const int32_t id = MapAlgorithms::GetTileIdByIndex(building.index);
    for (const TileIndex tile : MapAlgorithms::GetItemCoveredIndexByIndex(building.index, building.config->width)) {
        if (_grid.building.Contains(tile)) _grid.building[tile] = change > 0 ? id : -1;
    }
}

void BuildingModel::FillBuffs(BuildingDao& building) const {
    const int64_t owner = CaretakerOf(building.player_id);
    const std::string& key = building.config->key;
    const DefenceTowerConfig* tower = _tables.Of(owner).Get<DefenceTowerConfig>().Find(key);
    if (!tower) return;
    const std::string extraTag = _events.Ask<GRAB_EXTRA_TAG_BY_KEY>({key, owner}).ExtraTag;
    building.buffs =
        BuffContainer({owner, key, tower->tag_1, tower->tag_2, extraTag}, _buffs.GetBuffList(), _timer.CurrentTime());
}

bool BuildingModel::IsBuildingRepairing(TileIndex index) const {
    const auto has = [index](const std::vector<TileIndex>& list) {
        return std::ranges::find(list, index) != list.end();
    };
    return has(_dao.building_repairing_list) || has(_dao.worker_operation_list);
}

RemovableNrResourceDao* BuildingModel::GetRemovableNrResourceByIndex(TileIndex index) {
    const auto removal = std::ranges::find(_dao.to_remove_nr_resource_list, index, &RemovableNrResourceDao::index);
    return removal == _dao.to_remove_nr_resource_list.end() ? nullptr : &*removal;
}

int BuildingModel::GetUnderConstructionBuildingCount() const {
    return int(std::ranges::count_if(_buildings, [](const auto& building) {
        return building->HasWorker() && building->building_state != BuildingStateType::REBUILDING;
    }));
}

int BuildingModel::GetRemovingNrResourceCount() const {
    return int(std::ranges::count(_dao.to_remove_nr_resource_list, RemovableNrResourceState::Removing,
                                  &RemovableNrResourceDao::state));
}

int BuildingModel::GetBuildingLeftCount(const BuildingConfig& config) const {
    return config.need_count ? _dao.building_left_count_by_id.GetValueOrDefault(config.id) : -1;
}

void BuildingModel::AddBuildingLeftCount(const BuildingConfig& config, int count) {
    if (config.need_count)
        _dao.building_left_count_by_id[config.id] = std::max(0, GetBuildingLeftCount(config) + count);
}

void BuildingModel::OnSyncSave() {
    for (const auto& building : _buildings) _dao.building_dao_list.push_back(*building);
    MarkDirtyData();  // Always saves, because changes to the buildings are not tracked.
    ModelBasic::OnSyncSave();
    _dao.building_dao_list.clear();
}

void BuildingModel::AddToHash(StateHash& hash) const {
    for (const auto& building : _buildings) {
        const StateHash::Section section = hash.Enter("building({},{})", building->index.x, building->index.y);
        BuildingDao shared = *building;
        hash.Own("capacity_list", std::exchange(shared.capacity_list, {}));
        hash.Own("real_resource_add_list", std::exchange(shared.real_resource_add_list, {}));
        hash.Own("buff_resource_modification_list", std::exchange(shared.buff_resource_modification_list, {}));
        hash.Own("paid_list", std::exchange(shared.paid_list, {}));
        hash.Own("upgrade_paid_list", std::exchange(shared.upgrade_paid_list, {}));
        hash.Own("was_free_build", std::exchange(shared.was_free_build, false));
        hash.Shared(shared);
        hash.Shared("helper_id", building->helper_id);
    }
    BuildingModelDao shared = _dao;
    hash.Own("building_left_count_by_id", std::exchange(shared.building_left_count_by_id, {}));
    hash.Shared(shared);
}
