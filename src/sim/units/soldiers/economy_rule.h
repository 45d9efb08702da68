#pragma once

#include "sim/core/controller_basic.h"
#include "sim/data/tables/parameters.h"

class Configurator;
class GameBuffController;
class ResourceController;
class ResourceModel;
class SoldierModel;

// On higher difficulties, makes the enemies stronger as the deficits of the player's town grow.
class EconomyRule : public ControllerBasic {
public:
    explicit EconomyRule(Scope& match);

    EconomyLevel GetEconomyLevel() const { return _level; }

    void OnFixedUpdate(Fix currentTime, Fix deltaTime) override;

private:
    int CalculateDeficit() const;

    const Configurator& _tables;
    const ResourceModel& _stock;
    const ResourceController& _economy;
    GameBuffController& _buffs;
    SoldierModel& _model;
    bool _isOn;
    EconomyLevel _level;
};
