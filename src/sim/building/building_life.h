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

// Raised before a building is upgraded or removed, for listeners that need its old record.
struct BEFORE_BUILDING_UPGRADE : EventWith<const BuildingDao> {};
struct BEFORE_BUILDING_REMOVE : EventWith<const BuildingDao> {};

// Adds, finishes, upgrades, ruins and removes buildings, with all effects on the economy and the land.
class BuildingLife {
public:
    explicit BuildingLife(Scope& match);

    // Adds a building, which waits for a worker unless it is `finished` or needs no construction time. The place must
    // be free.
    BuildingDao& Add(const BuildingConfig& config, int64_t playerId, TileIndex index, bool finished = false);

    // Ends the construction: the building starts to work. FinishUpgrade also raises its level.
    void Finish(BuildingDao& building, bool isUpgrade = false);
    void FinishUpgrade(BuildingDao& building);

    // Ruin takes the building's health and benefits, and cancels the work on it. Recover gives back the same benefits.
    void Ruin(BuildingDao& building);
    void Recover(BuildingDao& building);

    // Removes the building and gives its owner the refund.
    void Remove(BuildingDao& building);

    // Adds the building to the enemies' targets, or removes it. The functions above already do this.
    void SyncTarget(const BuildingDao& building);

    // To be called after loading: removes buildings whose rows have left the table, and cancels upgrades to such rows.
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
