#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "engine/event/event_bus.h"
#include "engine/job/parallel_list.h"
#include "engine/job/parallel_set.h"
#include "engine/random/seeded_random.h"
#include "sim/ecs/base/building_blows.h"

class Configurator;
class Cues;
class Scope;
class StateHash;
struct LessonRules;

// How many enemies died of damage in the last tick, possibly 0. Leaves out enemies whose row has a `dead_convert`.
struct AddKillCountArg {
    int Count = 0;
};
struct ADD_KILL_COUNT : EventWith<AddKillCountArg> {};

// A cue: icons of a resource fly away from this position.
struct GenerateFlyingResourceIconArg {
    std::string_view key;
    int count = 0;
    Vector3d position;
};
struct GENERATE_FLYING_RESOURCE_ON_POSITION : EventWith<GenerateFlyingResourceIconArg> {};

// A cue: a critical hit. The screen shows its damage once, however many enemies it has struck.
struct WeaponCritInfo {
    int Atk = 0;
    Vector2d Position;

    bool operator==(const WeaponCritInfo&) const = default;
};
struct SHOW_CRIT : EventWith<WeaponCritInfo> {};

template <>
struct std::hash<WeaponCritInfo> {
    size_t operator()(const WeaponCritInfo& crit) const {
        return size_t(crit.Atk) * 31 + std::hash<Fix>()(crit.Position.x * 10 + crit.Position.y);
    }
};

struct EnemyDeadInfo {
    Vector3d Position;
    int ID = 0;  // The id of the enemy's row.
    Fix Exp;
    RECORD(EnemyDeadInfo, Position, ID, Exp)
};

// Collects the enemies that were hit or killed in a tick. Pays the rewards in the next tick.
class KillRewards {
public:
    explicit KillRewards(Scope& match);

    void Pay();
    void AddToHash(StateHash& hash) const;

    ParallelList<EnemyDeadInfo> EnemyDeadList;
    ParallelList<BuildingHurtEnemyInfo> BuildingHitEnemyList, BuildingKillEnemyList;
    ParallelSet<WeaponCritInfo> WeaponCritSet;

private:
    void ShowExpStars();
    void AddKillsAndExp();
    void RecordAchievements();

    const Configurator& _tables;
    const LessonRules& _lesson;
    const EventBus& _events;
    Cues& _cues;
    SeededRandom _random{0};  // For display only.
    std::vector<int> _kills;  // By the id of the enemy's row. Only used during RecordAchievements.
};
