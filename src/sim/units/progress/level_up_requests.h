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

// How the local player takes the town and the army to their next levels: match.Need<LevelUpRequests>(). A request is
// sent as commands if he can have it; otherwise it is false.
class LevelUpRequests {
public:
    explicit LevelUpRequests(Scope& match);

    // The town's level costs experience.

    // Asks for the choices. SHOW_LAB_LEVEL_UP_CONTENT tells when the LevelUpModel has them.
    bool OpenLabLevelUpPanel();

    // Takes the choice at that place of the offer, and the level with it.
    bool ChooseLabSelection(size_t place);

    // The army's level costs a fee, which he pays between asking and choosing.

    GrabSoldierUpgradeCostArg GetSoldierUpgradeCost() const;
    bool IsAbleToTrain() const;  // He has paid, or can.

    // Asks for the choices. SHOW_SOLDIER_LEVEL_UP_CONTENT tells when the LevelUpModel has them.
    bool OpenSoldierLevelUpPanel();

    // ON_TRAIN_SOLDIER_PAID tells when he may choose.
    bool PayForTrainSoldier();
    bool IsFeeOnItsWay() const;

    // Also false for a choice that the match has overtaken. The offer loses those when he asks for it again.
    bool ChooseSoldierSelection(size_t place);

    // A discovery may have to wait for a higher headquarters, a building or a unit for its card, and a unit's last
    // level for the rare resource that it costs.
    bool IsLocked(const LevelUpSelection& selection) const;
    bool ReachesLastLevel(const LevelUpSelection& selection) const;

    // What he has sent for one kind of level-up. The tick tells it when the commands come back.
    class Errand {
    public:
        bool OnOpenArrived();  // Whether he has asked on this device, just now.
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
