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

// A building is about to be upgraded: for listeners that need the record as it was before.
struct BEFORE_BUILDING_UPGRADE : EventWith<const BuildingDao> {};
struct BEFORE_BUILDING_REMOVE : EventWith<const BuildingDao> {};

// The turns in the life of a building, each with all that it changes: the economy, the land, and what others hear.
class BuildingLife {
public:
    explicit BuildingLife(Scope& match);

    // It waits for a worker, unless it is `finished` already or takes no time to build. There must be room for it.
    BuildingDao& Add(const BuildingConfig& config, int64_t playerId, TileIndex index, bool finished = false);

    // A worker is done with it: it works, at its next level after an upgrade.
    void Finish(BuildingDao& building, bool isUpgrade = false);
    void FinishUpgrade(BuildingDao& building);

    // It loses its health and all that it brings, and the worker who was at it goes: a ruin's rebuilding may also end
    // so. Whole again it brings the same.
    void Ruin(BuildingDao& building);
    void Recover(BuildingDao& building);

    // Its owner gets back what can be given back.
    void Remove(BuildingDao& building);

    // Offers it to the enemies as a target, or withdraws it: they pass a ruin by until a worker is at it. The turns
    // above see to that themselves.
    void SyncTarget(const BuildingDao& building);

    // After a load: buildings that the table no longer has go as if removed, and upgrades to such levels are lost.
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
