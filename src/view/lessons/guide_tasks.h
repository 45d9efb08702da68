#pragma once

#include <string>

#include "engine/event/event_bus.h"
#include "sim/core/resource_pair.h"
#include "sim/math/vectord.h"

class GuideStage;
struct BuildingDao;

// A goal of a lesson, shown in a line of the HUD.
class GuideStepTaskBase {
public:
    explicit GuideStepTaskBase(int taskId) : taskId(taskId) {}
    virtual ~GuideStepTaskBase() = default;

    // Called again and again, because the text may contain a count.
    virtual std::string GetTaskString(const GuideStage& stage) const = 0;

    // The text after the goal has been reached.
    virtual std::string GetFinishedString(const GuideStage& stage) const { return GetTaskString(stage); }

    const int taskId;
};

// Events on the scene's bus.
struct ON_GUIDE_TASK_STARTED : EventWith<const GuideStepTaskBase> {};
struct ON_GUIDE_TASK_FINISHED : EventWith<const GuideStepTaskBase> {};

class GuideStepTask : public GuideStepTaskBase {
public:
    GuideStepTask(int taskId, std::string desc) : GuideStepTaskBase(taskId), _desc(std::move(desc)) {}
    std::string GetTaskString(const GuideStage& stage) const override;

private:
    const std::string _desc;  // In Chinese. The player sees its translation.
};

class GuideStepTaskBuildBuilding : public GuideStepTaskBase {
public:
    GuideStepTaskBuildBuilding(int taskId, std::string buildingKey, int count)
        : GuideStepTaskBase(taskId), _buildingKey(std::move(buildingKey)), _count(count) {}
    std::string GetTaskString(const GuideStage& stage) const override { return Describe(stage, CountFinished(stage)); }
    std::string GetFinishedString(const GuideStage& stage) const override { return Describe(stage, _count); }
    bool IsBuildingBuildFinished(const GuideStage& stage) const { return CountFinished(stage) >= _count; }

private:
    int CountFinished(const GuideStage& stage) const;
    std::string Describe(const GuideStage& stage, int built) const;

    const std::string _buildingKey;
    const int _count;
};

class GuideStepTaskDefeatEnemy : public GuideStepTaskBase {
public:
    explicit GuideStepTaskDefeatEnemy(int taskId, std::string content = {})
        : GuideStepTaskBase(taskId), _content(std::move(content)) {}
    std::string GetTaskString(const GuideStage& stage) const override;

private:
    const std::string _content;  // Has a placeholder for the number of enemies left. If empty, a usual text is shown.
};

// Not used by the game yet.
class GuideStepTaskRepairBuilding : public GuideStepTaskBase {
public:
    GuideStepTaskRepairBuilding(int taskId, TileIndex index) : GuideStepTaskBase(taskId), _index(index) {}
    std::string GetTaskString(const GuideStage& stage) const override;
    const BuildingDao* GetBuildingDao(const GuideStage& stage) const;

private:
    const TileIndex _index;
};

// Not used by the game yet.
class GuideStepTaskResourceCount : public GuideStepTaskBase {
public:
    GuideStepTaskResourceCount(int taskId, std::string resourceKey, int count)
        : GuideStepTaskBase(taskId), _resource{std::move(resourceKey), count} {}
    std::string GetTaskString(const GuideStage& stage) const override;

private:
    const ResourceKeyPair _resource;
};

// Not used by the game yet.
class GuideResourceProductionTask : public GuideStepTaskBase {
public:
    GuideResourceProductionTask(int taskId, std::string resourceKey, int count)
        : GuideStepTaskBase(taskId), _resource{std::move(resourceKey), count} {}
    std::string GetTaskString(const GuideStage& stage) const override;
    const ResourceKeyPair& GetResourcePair() const { return _resource; }

private:
    const ResourceKeyPair _resource;
};
