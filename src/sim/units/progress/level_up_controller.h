#pragma once

#include <optional>

#include "sim/core/controller_basic.h"
#include "sim/math/vectord.h"

class BuildingModel;
class BuildingWorth;
class Commands;
class Cues;
class LevelUpModel;
struct BuildingDao;

// Gathers the local player's experience and counts the kills: match.Need<LevelUpController>(). What his buildings
// bring when they are finished or upgraded, they take back when he removes them. The other players learn his total.
class LevelUpController : public ControllerBasic {
public:
    explicit LevelUpController(Scope& match);

    // `building` has earned it, or lost it.
    void AddExp(Fix exp, std::optional<TileIndex> building = {});

    // What it would cost him to remove it.
    int GetBuildingRemoveExp(const BuildingDao& building) const;

    void OnUnscaledFixedUpdate(Fix currentTime, Fix deltaTime) override;
    void AddToHash(StateHash& hash) const override;

private:
    void ListenToBuildings();
    void OnBuildingFinish(const BuildingDao& building);
    void OnBuildingUpgrade(const BuildingDao& building);
    void OnBuildingRemove(const BuildingDao& building);
    void CountRuin(const BuildingDao& building, int sign);
    void AddKillCount(int count);
    void CheckUploadExpChange();

    const BuildingModel& _buildings;
    const BuildingWorth& _worth;
    LevelUpModel& _model;
    Commands& _commands;
    Cues& _cues;
    int _ticks = 0;
};
