#pragma once

#include "sim/core/controller_basic.h"
#include "sim/data/tables/parameters.h"

class Configurator;
class GameBuffController;
class ResourceController;
class ResourceModel;
class SoldierModel;

// A hardship of higher difficulties, for who plays alone: the more his town lacks, the worse a buff he has to bear.
class EconomyRule : public ControllerBasic {
public:
    explicit EconomyRule(Scope& match);

    // For the hint, which is shown for buffs from 1 on and counts the levels from 1.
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
