/*
 * Declares the controller that handles opening, paying for and taking level-up offers for the town
 * and the army. Its handlers are private, so the constructor is its one entry point of its own. It
 * owns none of the models it refers to, so they must outlive it; the const references mark those
 * it only reads.
 */
#pragma once

#include <string>

#include "sim/core/controller_basic.h"
#include "sim/units/progress/level_up_content.h"

class BuildingModel;
class Configurator;
class Cues;
class GameTimer;
class LabModel;
class LevelUpModel;
class LevelUpRequests;
class ResourceController;
class ResourceModel;
class SeededRandom;
class SoldierModel;
class SoldierOffers;

// Executes the local player's level-up commands.
class LevelUpChoices : public ControllerBasic {
public:
    explicit LevelUpChoices(Scope& match);

private:
    void OnInputOpenLabLevelUpPanel();
    void GenerateLabLevelUpContentDao();
    // Takes no argument, because CommandOfChoice sends TakeResourcesCard without data, while the
    // building count card brings its key.
    void OnInputTakeResourcesCard();
    void OnInputTakeBuildingCountCard(const std::string& key);
    void OnInputUseLabLevelUpContent();
    const LevelUpContentDao* UsableLabOffer() const;

    void OnInputClickMilitaryButton();
    void GenerateSoldierLevelUpContent();
    void OnInputPayForTrainSoldier();
    void OnInputUseSoldierLevelUpContent();

    SeededRandom RandomForOffer(int number) const;

    const Configurator& _tables;
    const GameTimer& _timer;
    const LabModel& _lab;
    SoldierModel& _army;
    SoldierOffers& _soldierOffers;
    BuildingModel& _buildings;
    const ResourceController& _economy;
    ResourceModel& _stock;
    LevelUpModel& _model;
    LevelUpRequests& _requests;
    Cues& _cues;
};
