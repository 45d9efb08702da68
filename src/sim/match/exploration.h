#pragma once

#include "sim/building/resource_controller.h"
#include "sim/building/sent_orders.h"
#include "sim/data/rows/enemy_rows.h"
#include "sim/map/map_controller.h"
#include "sim/map/map_events.h"

class EnemySpawnerSystem;

// A cue: what the local player has found in the fog.
struct ON_EXPLORE_REWARD : EventWith<ResourceKeyPair> {};

// Players pay ink to explore the fog, and may find resources or enemies there.
class Exploration : public ControllerBasic {
public:
    explicit Exploration(Scope& match);

    // What the local player can explore if he points at a hidden tile.
    struct Offer {
        std::vector<TileIndex> points;
        int cost = 0;  // The price in ink, with a minus sign.
    };
    // Null if the fog near `tile` can't be entered from explored land.
    std::optional<Offer> GetOffer(TileIndex tile) const;
    bool Explore(const Offer& offer) const;  // False if the player can't pay or the order can't be sent.

private:
    void OnExploration(const ExplorationArg& exploration);
    void Pay(int cost);
    void TriggerExploreEvent(const std::vector<TileIndex>& tiles, bool isSelf);
    void SpawnEnemies(int enemyId, int count, const std::vector<TileIndex>& tiles, int seed);

    const LessonRules& _lesson;
    const GameTimer& _timer;
    const Table<ExploreEventConfig>& _exploreEvents;
    const GameBuffController& _buffs;
    const MapGrid& _grid;
    const MapModel& _land;
    const MapController& _map;
    EnemySpawnerSystem& _enemies;
    ResourceModel& _stock;
    SentOrders& _orders;
    const Localization& _texts;
    Cues& _cues;
};
