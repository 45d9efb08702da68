#pragma once

#include <string_view>
#include <vector>

#include "sim/core/controller_basic.h"

class BuildingModel;
class Cues;
class DataUtil;
class LabModel;
struct BuildingDao;

// Executes the players' discoveries, and adds the experience from working labs.
class LabController : public ControllerBasic {
public:
    explicit LabController(Scope& match);

    bool IsBuildingUnlocked(std::string_view buildingKey) const;

    // Whether all players who have not left have researched the next level of the headquarters. Always true in a
    // battle.
    bool IsAllPlayerUnlockHeadquarter() const;

    // Unlocks the item for the local player. For any other player, only stores the headquarters level that he has
    // researched.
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
