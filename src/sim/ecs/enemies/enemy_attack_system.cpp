/*
 * Turns the hits stored with each enemy into attacks. The parallel pass locks an enemy while he
 * has a target, and once his pause is over it stores the attack in one of two maps by the target's
 * id. Health is not lowered here: the damage and the attacker's own cost are only recorded.
 * AfterAllUpdate empties the maps, so they must be read before it.
 */
#include "sim/ecs/enemies/enemy_attack_system.h"

#include "engine/base/scope.h"
#include "sim/core/state_hash.h"
#include "sim/data/rows/enemy_rows.h"

EnemyAttackSystem::EnemyAttackSystem(Scope& match) : _enemies(match.Need<World>()) {}

void EnemyAttackSystem::OnFixedUpdate(Fix now, Fix) {
    _enemies.ForEachParallel([&](Entity entity, const EnemyAttackBuildingHitData& building,
                                 const EnemyAttackSoldierHitData& soldier, const EnemyHitFlyComponent& flight,
                                 const EnemyBuffComponentData& buff, EnemyAttackComponent& enemy, FixedPosition& place,
                                 UnitAnimation& animation) {
        const bool isHelpless = flight.IsFlying || enemy.Health < 1;
        const bool hasTarget = soldier.HitSoldierId != -1 || building.HitBuildingId != -1;
        // Set before the pause is checked, so the lock also holds between two attacks.
        place.Lock = isHelpless || hasTarget;
        if (isHelpless || !hasTarget || now - enemy.LastAttackTime < enemy.Config->atk_duration) return;

        const EnemyAttackElement attack = {entity, buff.GetAtk(enemy.Config->atk)};
        if (soldier.HitSoldierId != -1) {
            place.LookAtDir = soldier.HitSoldierPos - OnGround(place.Position);
            EnemySoldierAttackMap.Add(soldier.HitSoldierId, attack);
        } else {
            place.LookAtDir = building.HitBuildingPos - OnGround(place.Position);
            EnemyBuildingAttackMap.Add(building.HitBuildingId, attack);
        }
        enemy.LastAttackTime = now;
        // With 300 maximum health the cost is 3; with 20 it is 1, the least.
        enemy.Thorns = CostOfAttack(buff.GetMaxHp(enemy.Config->health));
        animation.Play(UnitClip::ATTACK, now);
    });
}

void EnemyAttackSystem::AfterAllUpdate() {
    EnemyBuildingAttackMap.Clear();
    EnemySoldierAttackMap.Clear();
}

// Leaves out the attacks on soldiers: they have taken effect by the end of the tick.
void EnemyAttackSystem::AddToHash(StateHash& hash) const {
    for (const auto& [buildingId, attacks] : EnemyBuildingAttackMap) {
        // The id goes in as well, so the same attacks on another building give different input.
        hash.Shared("building", buildingId);
        hash.Shared("attacks", attacks);
    }
}
