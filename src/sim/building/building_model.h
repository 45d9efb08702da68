#pragma once

#include <memory>
#include <unordered_map>

#include "sim/building/building_dao.h"
#include "sim/core/model_basic.h"
#include "sim/data/match_tables.h"

struct BuildingModelDao {
    std::vector<std::shared_ptr<BuildingDao>> building_dao_list;
    RECORD(BuildingModelDao, building_dao_list)
};

// The buildings of all players in the order in which they were added: match.Get<BuildingModel>(). A record stays where
// it is until its building is removed.
class BuildingModel : public ModelBasic<BuildingModelDao> {
public:
    explicit BuildingModel(Scope& match);

    const std::vector<std::shared_ptr<BuildingDao>>& GetBuildingList() const { return _dao.building_dao_list; }

    // Null when none stands there, with its middle on that tile.
    BuildingDao* GetBuildingDaoByIndex(TileIndex index) const;

    // Null when one stands there already.
    BuildingDao* AddBuildingByConfig(const BuildingConfig& config, int64_t playerId, TileIndex index);
    void RemoveBuildingByDao(const BuildingDao& building);

protected:
    void OnSyncSave() override;

private:
    std::unordered_map<TileIndex, BuildingDao*> _byIndex;
};
