#pragma once

#include <map>
#include <mutex>
#include <span>
#include <utility>
#include <vector>

#include "sim/buffs/buff_totals.h"
#include "sim/data/rows/buff_rows.h"

class MatchTables;
class Scope;

// The buffs of a soldier or a weapon. A set never changes and lives as long as the match.
class BuffSet : public BuffTotals {
    using enum GameBuffType;

public:
    BuffSet() = default;
    explicit BuffSet(std::vector<const GameBuffConfig*> rows);

    // In the order in which the buffs were added.
    std::span<const GameBuffConfig* const> Rows() const { return _rows; }

    Fix FullHpAtkAddRate() const { return Total(FULL_HP_ATK_RATE); }
    Fix AtkRateToFullHpEnemy() const { return 1 + Total(ATK_RATE_TO_FULL_HP_ENEMY); }
    Fix AtkRateToBurnEnemy() const { return 1 + Total(ATK_RATE_TO_BURN_ENEMY); }
    Fix AtkRateToPoisonEnemy() const { return 1 + Total(ATK_RATE_TO_POISON_ENEMY); }
    Fix LowHpAttackAddRate() const { return Mathd::Max(Total(LOW_HP_HIGH_ATK), 0); }
    Fix AtkAddRateByEnemyCount() const { return Total(ATK_BY_ENEMY_COUNT); }
    Fix AtkRateByNearbyEnemy() const { return Total(ATK_BY_NEARBY_ENEMY_COUNT); }
    Fix AtkRateByDistance() const { return Total(ATK_RATE_BY_DISTANCE); }
    Fix AtkRateByWeaponHitCount() const { return Total(ATK_RATE_BY_HIT_COUNT); }

    Fix GetAtkSpeedRateByUnitCount(int count) const { return GetRateByCount(ATK_SPEED_BY_UNIT_COUNT, count); }
    Fix GetAtkRateByUnitCount(int count) const { return GetRateByCount(ATK_BY_UNIT_COUNT, count); }
    Fix GetAtkSpeedRateByAllUnitCount(int count) const { return GetRateByCount(ATK_SPEED_BY_ALL_UNIT_COUNT, count); }
    Fix GetAtkRateByAllUnitCount(int count) const { return GetRateByCount(ATK_BY_ALL_UNIT_COUNT, count); }
    Fix GetCritRateBySameTagCount(int count) const { return GetRateByCount(CRIT_BY_SAME_TAG_COUNT, count); }
    Fix GetAtkRateBySameTagCount(int count) const { return GetRateByCount(ATK_BY_SAME_TAG_COUNT, count); }
    Fix GetAtkRateIfCountLessThan(int count) const {
        return GetRateIfCountLessEqual(ATK_RATE_IF_TAG_LESS_EQUAL, count);
    }
    Fix GetCritRateIfCountLessThan(int count) const {
        return GetRateIfCountLessEqual(CRIT_RATE_IF_TAG_LESS_EQUAL, count);
    }

    Fix AtkRadiusRate() const { return 1 + Total(ATK_RADIUS_RATE); }
    Fix PoisonRate() const { return Total(POISON_RATE); }
    Fix BurnRate() const { return Total(BURN_RATE); }
    Fix ExplosionRate() const { return Total(EXPLOSION_RATE_WHEN_KILL); }
    bool PoisonExplosionWhenKill() const { return HaveBuff(POISON_EXPLOSION_WHEN_KILL); }
    bool BurnExplosionWhenKill() const { return HaveBuff(BURN_EXPLOSION_WHEN_KILL); }
    bool BurnExplosionWhenHit() const { return HaveBuff(BURN_EXPLOSION_WHEN_HIT); }
    bool PoisonExpandWhenHit() const { return HaveBuff(POISON_EXPAND_WHEN_HIT); }
    bool CritBurn() const { return HaveBuff(CRIT_BURN); }
    bool CritPoison() const { return HaveBuff(CRIT_POISON); }
    bool BoomWhenHit() const { return HaveBuff(BOOM_WHEN_HIT); }

    Fix MovingSpeedRate() const { return 1 + Total(MOVING_SPEED); }

    std::pair<Fix, Fix> RandomAtkRateBounds() const;

private:
    Fix GetRateByCount(GameBuffType type, int count) const;
    Fix GetRateIfCountLessEqual(GameBuffType type, int count) const;

    std::vector<const GameBuffConfig*> _rows;
};

// All BuffSets of a match. Of and With take a lock, so that several threads can call them.
class BuffSets {
public:
    explicit BuffSets(Scope& match);

    const BuffSet& None() const { return _none; }

    // Ignores unknown ids.
    const BuffSet& Of(int64_t playerId, std::span<const int> buffIds);

    const BuffSet& With(const BuffSet& buffs, int64_t playerId, int buffId);

private:
    const BuffSet& FindOrMake();

    const MatchTables& _tables;
    BuffSet _none;
    std::mutex _lock;
    std::vector<const GameBuffConfig*> _wanted;  // Reused to avoid allocations.
    std::map<std::vector<const GameBuffConfig*>, BuffSet> _sets;
};
