/*
 * Declares the controller that feeds the local player's experience and kills into LevelUpModel.
 * Buildings reach it through events, other gains through AddExp, and its fixed update reports the
 * total to the peers.
 */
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

// Counts the local player's experience and the killed enemies.
class LevelUpController : public ControllerBasic {
public:
    explicit LevelUpController(Scope& match);

    // `building` is the source of the gain or loss.
    void AddExp(Fix exp, std::optional<TileIndex> building = {});

    // The points that removing the building would cost; OnBuildingRemove subtracts the same value.
    int GetBuildingRemoveExp(const BuildingDao& building) const;

    void OnUnscaledFixedUpdate(Fix currentTime, Fix deltaTime) override;
    void AddToHash(StateHash& hash) const override;

private:
    void ListenToBuildings();
    void OnBuildingFinish(const BuildingDao& building);
    void OnBuildingUpgrade(const BuildingDao& building);
    void OnBuildingRemove(const BuildingDao& building);
    // `sign` is 1 when a building becomes a ruin and -1 when it stops being one.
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
