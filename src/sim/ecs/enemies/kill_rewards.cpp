/*
 * Turns the collected deaths, hits and crits into events, cues and achievement records. Other code
 * fills the public lists, and Pay reads them in a fixed order and empties them at the end, so that
 * each entry is paid once. The deaths feed the stars, the kill count, the experience and the
 * achievements.
 */
#include "sim/ecs/enemies/kill_rewards.h"

#include <algorithm>
#include <utility>

#include "engine/base/scope.h"
#include "sim/core/achievement_events.h"
#include "sim/core/cues.h"
#include "sim/core/match_setup.h"
#include "sim/core/resource_events.h"
#include "sim/core/state_hash.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/data/lookups/row_lookups.h"
#include "sim/data/rows/enemy_rows.h"
#include "sim/ecs/base/battle_cues.h"

namespace {

constexpr int MinExpStars = 1, MaxExpStars = 5, DeadPerExpStar = 20;
constexpr int ShowExpStarProbability = 50;

}  // namespace

// Uses MatchTables, because only these tables contain all enemies of a versus match.
KillRewards::KillRewards(Scope& match)
    : _tables(match.Need<MatchTables>().Of(LocalPlayer)),
      _lesson(match.Need<LessonRules>()),
      _events(match.Need<EventBus>()),
      _cues(match.Need<Cues>()) {}

void KillRewards::Pay() {
    ShowExpStars();
    AddKillsAndExp();
    if (!_lesson.inLesson) RecordAchievements();
    for (BuildingHurtEnemyInfo kill : BuildingKillEnemyList) _events.Dispatch<ON_BUILDING_KILL_ENEMY>(kill);
    for (BuildingHurtEnemyInfo hit : BuildingHitEnemyList) _events.Dispatch<ON_BUILDING_HURT_ENEMY>(hit);
    for (const WeaponCritInfo& crit : WeaponCritSet) _cues.Show<SHOW_CRIT>(crit);

    // Comes last, because every step above still reads these lists.
    EnemyDeadList.Clear();
    BuildingKillEnemyList.Clear();
    BuildingHitEnemyList.Clear();
    WeaponCritSet.Clear();
}

// Always shows a star for a single dead enemy, but only sometimes for more.
void KillRewards::ShowExpStars() {
    const int count = EnemyDeadList.Count();
    // The check for 0 also keeps the random pick below from an empty range.
    if (count == 0 || (count > 1 && _random.Next(1, 100) > ShowExpStarProbability)) return;
    // The division rounds down before the clamp: 19 dead give 0, raised to 1 star, 45 give 2, and
    // 200 give 10, cut to 5.
    for (int star = 0; star < std::clamp(count / DeadPerExpStar, MinExpStars, MaxExpStars); ++star) {
        // Picks may repeat, so two stars can start from the same enemy.
        const EnemyDeadInfo& dead = EnemyDeadList[_random.Next(0, count - 1)];
        _cues.Show<GENERATE_FLYING_RESOURCE_ON_POSITION>({"exp_small", 4, dead.Position});
    }
}

void KillRewards::AddKillsAndExp() {
    AddKillCountArg kills = {EnemyDeadList.Count()};
    _events.Dispatch<ADD_KILL_COUNT>(kills);
    AddExpArg total;
    for (const EnemyDeadInfo& dead : EnemyDeadList) total.exp += dead.Exp;
    if (total.exp > 0) _events.Dispatch<ADD_EXP>(total);
}

// Sends one record for each kind of enemy that has a group key, in the order of the first deaths.
void KillRewards::RecordAchievements() {
    for (const EnemyDeadInfo& dead : EnemyDeadList) {
        // The vector grows to the largest ID seen and keeps that size for later calls.
        if (size_t(dead.ID) >= _kills.size()) _kills.resize(size_t(dead.ID) + 1);
        ++_kills[size_t(dead.ID)];
    }
    for (const EnemyDeadInfo& dead : EnemyDeadList) {
        // Taking the count and leaving 0 makes later deaths of the same kind skip, and leaves the
        // vector all zero for the next call. Deaths with the IDs 7, 3, 7 send 2 for ID 7, then 1
        // for ID 3.
        const int count = std::exchange(_kills[size_t(dead.ID)], 0);
        if (count == 0) continue;
        const std::string_view group = GetEnemyGroupKey(_tables, dead.ID);
        if (NamesSomething(group)) _events.Ask<RECORD_ACHIEVEMENT_PROGRESS>({"enemy_kill", group, count});
    }
}

// WeaponCritSet is left out, because it only feeds a cue.
void KillRewards::AddToHash(StateHash& hash) const {
    for (const EnemyDeadInfo& dead : EnemyDeadList) hash.Shared("dead", dead);
    for (const BuildingHurtEnemyInfo& hit : BuildingHitEnemyList) hash.Shared("buildingHit", hit);
    for (const BuildingHurtEnemyInfo& kill : BuildingKillEnemyList) hash.Shared("buildingKill", kill);
}
