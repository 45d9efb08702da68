#pragma once

#include <map>
#include <unordered_set>

#include "sim/data/rows/building_rows.h"
#include "view/lessons/steps/waiting_steps.h"

// Steps about the town's buildings.

class GuideStepAddBuildingCount : public GuideStepAction {
public:
    explicit GuideStepAddBuildingCount(std::string buildingKey) : _buildingKey(std::move(buildingKey)) {}

private:
    void Act() override { Stage().match.Send(RaiseBuildingCount{.key = _buildingKey}); }

    const std::string _buildingKey;
};

class GuideStepAutoRepairBuilding : public GuideStepAction {
public:
    explicit GuideStepAutoRepairBuilding(TileIndex index) : _index(index) {}

private:
    void Act() override;

    const TileIndex _index;
};

class GuideStepEnableBuildingRepair : public GuideStepAction {
public:
    explicit GuideStepEnableBuildingRepair(bool enable) : _enable(enable) {}

private:
    void Act() override { Stage().guide.CanRepairBuilding = _enable; }

    const bool _enable;
};

class GuideStepSetBuildingDurationRate : public GuideStepAction {
public:
    Fix BuildingDurationRate = 1;

private:
    void Act() override { Stage().match.Send(SetBuildDurationRate{.rateRaw = BuildingDurationRate.Raw()}); }
};

// Not used by the game yet. Only SetForceFinished can end this step.
class GuideStepSelectBuilding : public GuideStepBase {
public:
    explicit GuideStepSelectBuilding(TileIndex buildingIndex) : _buildingIndex(buildingIndex) {}

private:
    void OnEnter() override;

    const TileIndex _buildingIndex;
};

class GuideStepHideBuildingOperationView : public GuideStepAction {
    void Act() override;
};

// Not used by the game yet.
class GuideStepShowRebuildView : public GuideStepAction {
public:
    explicit GuideStepShowRebuildView(TileIndex index) : _index(index) {}

private:
    void Act() override;

    const TileIndex _index;
};

class GuideStepWaitForBuildFinish : public GuideStepBase {
public:
    explicit GuideStepWaitForBuildFinish(TileIndex buildingIndex) : _buildingIndex(buildingIndex) {}
    void OnUpdate() override;

private:
    void OnEnter() override {}

    const TileIndex _buildingIndex;
};

// Not used by the game yet.
class GuideStepHasBuilding : public GuideStepBaseWithTask<GuideStepTaskBuildBuilding> {
public:
    using GuideStepBaseWithTask::GuideStepBaseWithTask;
    bool CheckFinish() override { return task->IsBuildingBuildFinished(Stage()); }
};

// Not used by the game yet.
class GuideStepRepairBuilding : public GuideStepBaseWithTask<GuideStepTaskRepairBuilding> {
public:
    using GuideStepBaseWithTask::GuideStepBaseWithTask;
    bool CheckFinish() override;
};

// The middle tile of each building that a town has at some moment.
using BuildingSnapshot = std::shared_ptr<std::unordered_set<TileIndex>>;

class GuideStepCopyBuildingDic : public GuideStepActionOnce {
public:
    explicit GuideStepCopyBuildingDic(BuildingSnapshot buildings) : _buildings(std::move(buildings)) {}

    static void Copy(const GuideStage& stage, std::unordered_set<TileIndex>& buildings);

private:
    void Act() override { Copy(Stage(), *_buildings); }

    const BuildingSnapshot _buildings;
};

// The player builds freely until the town has exactly the wanted buildings and daily production. For static resources,
// the stock counts instead of the production. After a wrong result, removes all buildings that are not in `backup`.
class GuideStepWaitForBuildingListAndResourceList : public GuideStepBase {
public:
    using BuildingCounts = std::map<BuildingTypeType, int>;
    GuideStepWaitForBuildingListAndResourceList(BuildingCounts buildingCounts, BuildingSnapshot backup,
                                                std::vector<ResourceKeyPair> resourceList)
        : _buildingCounts(std::move(buildingCounts)),
          _backup(std::move(backup)),
          _neededResourceList(std::move(resourceList)) {}

    void OnUpdate() override;

private:
    void OnEnter() override {}
    void OnFinish() override {}
    void OnBreak() override;
    bool BringsWhatIsWanted() const;

    const BuildingCounts _buildingCounts;
    const BuildingSnapshot _backup;
    const std::vector<ResourceKeyPair> _neededResourceList;
};
