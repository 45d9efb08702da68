#pragma once

#include <string_view>
#include <vector>

#include "sim/core/controller_basic.h"

class BuildingModel;
class Cues;
class DataUtil;
class LabModel;
struct BuildingDao;

// Unlocks discoveries, and adds the experience from working labs.
class LabController : public ControllerBasic {
public:
    explicit LabController(Scope& match);

    bool IsBuildingUnlocked(std::string_view buildingKey) const;

    // Whether all players still present have researched the next level of the headquarters. True in every battle.
    bool IsAllPlayerUnlockHeadquarter() const;

    // For other players, this only stores the headquarters level that they have researched.
    void UnlockLabItem(int id, int64_t playerId);

    // Both functions include the labs of all players.
    bool IsLabAvailable() const;               // Whether there is a finished lab that is not a ruin.
    int GetCurrentResearchPointSpeed() const;  // The experience from all working labs in 20 seconds.

    void OnStart() override;
    void OnFixedUpdate(Fix currentTime, Fix deltaTime) override;
    void AddToHash(StateHash& hash) const override;

private:
    std::vector<const BuildingDao*> GetWorkingLabBuildingList() const;
    int SpeedOf(const BuildingDao& lab) const;

    const BuildingModel& _buildings;
    LabModel& _model;
    DataUtil& _notes;
    Cues& _cues;
};
