#pragma once

#include <string_view>
#include <vector>

#include "sim/core/controller_basic.h"

class BuildingModel;
class Cues;
class DataUtil;
class LabModel;
struct BuildingDao;

// Carries out what the players discover, and lets the labs that work yield experience: match.Need<LabController>().
// The LabModel tells all that is unlocked.
class LabController : public ControllerBasic {
public:
    explicit LabController(Scope& match);

    bool IsBuildingUnlocked(std::string_view buildingKey) const;

    // Whether all players who are still there have what the next level of the headquarters needs. In a battle no player
    // waits for another.
    bool IsAllPlayerUnlockHeadquarter() const;

    // Of another player's discovery this device only keeps what it permits the headquarters.
    void UnlockLabItem(int id, int64_t playerId);

    // Of all players.
    bool IsLabAvailable() const;               // One stands and is no ruin.
    int GetCurrentResearchPointSpeed() const;  // The experience that the working ones yield each time.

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
