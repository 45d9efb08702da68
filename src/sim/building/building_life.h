#pragma once

#include <cstdint>
#include <string_view>

#include "engine/event/event_bus.h"
#include "sim/math/vectord.h"

class BuildingModel;
class BuildingPayments;
class BuildingWorth;
class Commands;
class Cues;
class DataUtil;
class EnemyAttackBuildingDetectSystem;
class GameTimer;
class MapController;
class ResourceController;
class Scope;
class SoldierBehaviourSystem;
struct BuildingConfig;
struct BuildingDao;
struct LessonRules;
struct MatchSetup;

// BEFORE_BUILDING_UPGRADE is raised when an upgrade ends, while the building still has its old level.
struct BEFORE_BUILDING_UPGRADE : EventWith<const BuildingDao> {};
struct BEFORE_BUILDING_REMOVE : EventWith<const BuildingDao> {};

// Adds, finishes, upgrades, ruins and removes buildings.
class BuildingLife {
public:
    explicit BuildingLife(Scope& match);

    // Adds a building. The place must be free.
    BuildingDao& Add(const BuildingConfig& config, int64_t playerId, TileIndex index, bool finished = false);

    // Ends the construction: the building starts to work.
    void Finish(BuildingDao& building, bool isUpgrade = false);
    // Ends an upgrade and raises the building's level.
    void FinishUpgrade(BuildingDao& building);

    // Sets the building's health to 0, ends its benefits and cancels the work on it. Also makes the ruins with which a
    // match begins.
    void Ruin(BuildingDao& building);
    // Restores a ruin's health and benefits.
    void Recover(BuildingDao& building);

    // Removes the building and gives its owner the refund.
    void Remove(BuildingDao& building);

    // Adds the building to the enemies' targets, or removes it. The functions above already do this.
    void SyncTarget(const BuildingDao& building);

    // Call this after loading. Refunds buildings and cancels upgrades that are no longer in the building table.
    void DropWhatLeftTheTable();

private:
    void NoteFirstTime(std::string_view key);
    void CountLevel(const BuildingDao& building);
    void AbandonJob(BuildingDao& building);
    void SettleAccounts(BuildingDao& building);

    template <typename Event>
    void Announce(typename Event::Argument argument);
    template <typename Message>
    void TellOtherTowns(int64_t ownerId, Message message);

    const MatchSetup& _setup;
    const LessonRules& _lesson;
    const GameTimer& _timer;
    DataUtil& _notes;
    BuildingModel& _buildings;
    ResourceController& _economy;
    MapController& _map;
    SoldierBehaviourSystem& _soldiers;
    EnemyAttackBuildingDetectSystem& _targets;
    const BuildingWorth& _worth;
    BuildingPayments& _payments;
    EventBus& _events;
    Commands& _commands;
    Cues& _cues;
};
