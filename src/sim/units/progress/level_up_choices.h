#pragma once

#include <functional>
#include <string>
#include <vector>

#include "sim/core/controller_basic.h"
#include "sim/units/progress/level_up_content.h"

class BuildingModel;
class Configurator;
class Cues;
class GameTimer;
class LabModel;
class LevelUpModel;
class LevelUpRequests;
class ResourceModel;
class SoldierModel;

// Carries out the commands of the local player's level-ups: it makes his offer, hands out what he takes of it, and
// raises his level. Those of other players change nothing on this device.
class LevelUpChoices : public ControllerBasic {
public:
    explicit LevelUpChoices(Scope& match);

    // The soldiers' offer: what is still valid of the present one, else a new one, which stays paid for if that was.
    const LevelUpContentDao& GenerateSoldierLevelUpContent(const std::function<std::vector<LevelUpSelection>()>& draw);

private:
    void OnInputOpenLabLevelUpPanel();
    void GenerateLabLevelUpContentDao();
    void OnInputTakeResourcesCard();
    void OnInputTakeBuildingCountCard(const std::string& key);
    void OnInputUseLabLevelUpContent();
    void OnInputPayForTrainSoldier();

    bool IsValid(const LevelUpSelection& selection) const;
    const LevelUpContentDao* UsableLabOffer() const;

    const Configurator& _tables;
    const GameTimer& _timer;
    const LabModel& _lab;
    const SoldierModel& _army;
    BuildingModel& _buildings;
    ResourceModel& _stock;
    LevelUpModel& _model;
    LevelUpRequests& _requests;
    Cues& _cues;
};
