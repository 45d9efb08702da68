#pragma once

#include <cstddef>

#include "sim/units/progress/level_up_content.h"

class BuildingModel;
class Commands;
class LabModel;
class LevelUpModel;
class Scope;

// How the local player takes the town to its next level: match.Need<LevelUpRequests>(). A request is sent as commands
// if he can have it; otherwise it is false.
class LevelUpRequests {
public:
    explicit LevelUpRequests(Scope& match);

    // Asks for the choices. SHOW_LAB_LEVEL_UP_CONTENT tells when the LevelUpModel has them.
    bool OpenLabLevelUpPanel();

    // A discovery may have to wait for a higher headquarters, and a building for its card.
    bool IsLocked(const LevelUpSelection& selection) const;

    // Takes the choice at that place of the offer, and the level with it.
    bool ChooseLabSelection(size_t place);

    // For the tick, when the commands come back. The first tells whether he has asked on this device, just now.
    bool OnOpenArrived();
    void OnChoiceArrived() { _isChoiceOnItsWay = false; }

private:
    bool SendChoice(const LevelUpSelection& selection);

    const BuildingModel& _buildings;
    const LabModel& _lab;
    const LevelUpModel& _levels;
    Commands& _commands;
    bool _hasClicked = false;
    bool _isChoiceOnItsWay = false;
};
