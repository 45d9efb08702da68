#pragma once

#include <cstddef>

#include "sim/units/progress/level_up_content.h"
#include "sim/units/progress/progress_events.h"

class BuildingModel;
class Commands;
class LabModel;
class LevelUpModel;
class Scope;
class SentOrders;
class SoldierModel;
class SoldierOffers;

// The local player's requests for the next levels of the town and the army.
class LevelUpRequests {
public:
    explicit LevelUpRequests(Scope& match);

    // Requests for the town's next level. It costs experience.

    // Requests the choices. SHOW_LAB_LEVEL_UP_CONTENT is raised when LevelUpModel has them.
    bool OpenLabLevelUpPanel();

    bool ChooseLabSelection(size_t place);

    // Requests for the army's next level. It costs a fee, which the player pays after he has seen the choices.

    GrabSoldierUpgradeCostArg GetSoldierUpgradeCost() const;
    bool IsAbleToTrain() const;  // True if the player has paid or can pay.

    // Requests the choices. SHOW_SOLDIER_LEVEL_UP_CONTENT is raised when LevelUpModel has them.
    bool OpenSoldierLevelUpPanel();

    // Pays the fee. ON_TRAIN_SOLDIER_PAID is raised when the player can choose.
    bool PayForTrainSoldier();
    bool IsFeeOnItsWay() const;

    // Takes the choice at `place` in the offer. False if the player can't take it.
    bool ChooseSoldierSelection(size_t place);

    // Whether a choice is shown but can't be taken.
    bool IsLocked(const LevelUpSelection& selection) const;
    bool ReachesLastLevel(const LevelUpSelection& selection) const;

    // Remembers which commands for one kind of level-up are on their way.
    class Errand {
    public:
        bool OnOpenArrived();  // Call it when the choices arrive. True if the player is waiting for them.
        void OnChoiceArrived() { _isChoiceOnItsWay = false; }

    private:
        friend LevelUpRequests;
        bool _hasClicked = false;
        bool _isChoiceOnItsWay = false;
    };
    Errand& LabErrand() { return _labErrand; }
    Errand& SoldierErrand() { return _soldierErrand; }

private:
    template <typename OpenCommand>
    bool Open(Errand& errand);
    template <typename UseCommand>
    bool Choose(Errand& errand, const LevelUpContentDao& offer, size_t place);
    bool SendChoice(const LevelUpSelection& selection);

    const EventBus& _events;
    const BuildingModel& _buildings;
    const LabModel& _lab;
    const SoldierModel& _army;
    const SoldierOffers& _soldierOffers;
    const LevelUpModel& _levels;
    Commands& _commands;
    SentOrders& _orders;
    Errand _labErrand, _soldierErrand;
};
