#include "sim/ecs/soldiers/soldier_attack_system.h"

#include <utility>

#include "engine/base/scope.h"
#include "sim/core/game_timer.h"
#include "sim/core/whole_ticks.h"
#include "sim/data/rows/unit_rows.h"
#include "sim/ecs/base/ecs_consts.h"
#include "sim/ecs/buffs/soldier_buff_helper.h"
#include "sim/ecs/movement/people_rush_system.h"
#include "sim/ecs/weapons/soldier_weapon_source.h"
#include "sim/math/random_helper.h"

namespace {

struct SoldierAttackTiming {
    Fix speed;     // The speed of the attack cycle and of its clip.
    Fix interval;  // Between the starts of two cycles.
    Fix delay;     // From the start of a cycle to its first shot.
};

SoldierAttackTiming TimingOf(const SoldierConfig& soldier, Fix speedRate) {
    const Fix speed = soldier.atk_speed * speedRate, duration = soldier.atk_before + soldier.atk_after;
    const Fix interval = duration / speed;
    Fix before = soldier.atk_before / duration;
    if (soldier.is_close_weapon) before *= Fix(0.9);
    return {speed, interval, before * interval};
}

// A soldier with a close weapon leaps to about one tile before the enemy.
Fix LeapLength(Fix distance) { return Mathd::Max(distance - 1, Fix::PointOne); }

// The place of a shot beside the first one: -1, 1, -2, 2 and so on.
int PlaceInVolley(int shot) { return shot % 2 == 0 ? -(shot / 2 + 1) : (shot + 1) / 2; }

struct SoldierAttackStep {
    const Fix now;
    SoldierShots& shots;
    BuffSets& buffSets;

    const Entity& entity;
    const SoldierBehaviourComponentData& behaviour;
    const GameBuffComponent& ownBuffs;
    const SoldierCardComponentData& card;
    SoldierComponentData& soldier;
    SoldierAttackComponentData& attack;
    FixedPosition& place;
    RushComponentData& rush;
    UnitAnimation& animation;

    const SoldierConfig& config = *soldier.Config;
    const BuffSet& buffs = *ownBuffs.Buffs;
    SoldierAttackTiming timing;
    Vector3d aim, facing;

    void Run() {
        if (soldier.IsDead()) return;
        if (rush.Rushing) return ShowBlow();
        timing = Timing();
        if (!Aim()) {
            place.Lock = false;
            return;
        }
        if (IsOwedShotDue()) return ShootOwed();
        if (now - attack.LastAttackTime >= timing.interval) StartCycle();
        if (!attack.CurrentAtkDone && now - attack.LastAttackTime >= timing.delay) Release();
    }

    void ShowBlow() {
        if (!std::exchange(rush.RushingForwardEndTag, false)) return;
        facing = {place.LookAtDir.x, 0, place.LookAtDir.y};
        shots.AddEffect(config, Muzzle(), facing);
    }

    SoldierAttackTiming Timing() const {
        Fix rate = 1 + buffs.AttackSpeedAddRate() + buffs.GetAtkSpeedRateByUnitCount(card.CurrentGroupUnitCount) +
                   buffs.GetAtkSpeedRateByAllUnitCount(card.AllUnitCount);
        if (const Fix whenLow = buffs.LowHpAttackSpeedRate(); whenLow != 0)
            rate += Mathd::Lerp(Fix(soldier.Health) / MaxHealthOf(soldier, ownBuffs), whenLow, 0);
        return TimingOf(config, rate);
    }

    // Chooses the point to attack. False if the soldier does not attack now.
    bool Aim() {
        // A close attack keeps its target until it strikes or is broken off.
        if (!config.is_close_weapon || attack.TargetPos == NoPoint) {
            if (soldier.ClosestPoint == NoPoint) return false;
            if (now - attack.LastAttackTime > timing.interval) {
                const int seed = Mathd::FloorToInt(place.Position.y * place.Position.x * now);
                attack.LastAttackTime = now - timing.interval + RandomHelper::RandomFix(Fix(-0.2), 0, seed);
            }
            attack.TargetPos = soldier.ClosestPoint;
        }
        if (behaviour.State != SoldierState::ATTACKING) {
            attack.TargetPos = NoPoint;
            return false;
        }
        aim = Standing(attack.TargetPos);
        facing = (aim - place.Position).Normalized();
        return true;
    }

    void StartCycle() {
        attack.LastAttackTime = now;
        attack.LastShootTime = -1;
        attack.ShootCount = config.weapon_count + buffs.AddWeaponCount();
        attack.CurrentAtkDone = false;
        TakePose(now);
    }

    void TakePose(Fix clipStart) {
        place.Lock = true;
        place.LookAtDir = OnGround(facing);
        animation.Play(UnitClip::ATTACK, clipStart, timing.speed);
    }

    bool IsOwedShotDue() const {
        return config.shoot_type == ShootType::Continuous && attack.LastShootTime > 0 && attack.ShootCount >= 1 &&
               now - attack.LastShootTime >= config.shoot_param;
    }

    void ShootOwed() {
        TakePose(now - config.atk_before / timing.speed);  // The clip skips to the moment of the shot.
        AddWeaponInfo shot = CountShot(Muzzle(), aim);
        if (attack.ShootCount <= buffs.AddWeaponCount()) shot.Buffs = &BuffsOfExtraShot();
        Fire(shot);
    }

    void Release() {
        const AddWeaponInfo shot = config.is_close_weapon ? Strike() : Shoot();
        attack.CurrentAtkDone = true;
        Fire(shot);
        if (config.shoot_type == ShootType::InstantAlongside || config.shoot_type == ShootType::InstantFanShaped)
            FireVolley(shot);
    }

    AddWeaponInfo Shoot() {
        AddWeaponInfo shot = CountShot(Muzzle(), aim);
        shot.RealSpeed = -1;
        return shot;
    }

    // The weapon moves with the leaping soldier.
    AddWeaponInfo Strike() {
        constexpr Fix ForwardTime = Fix::PointOne, SlowestBlow = 10;
        const Vector3d from = place.Position;
        const Fix distance = LeapLength(Vector3d::Distance(aim, from));
        const int seed = Mathd::FloorToInt(now * 100) + soldier.SoldierId;
        const auto jitter = [](int factor) { return RandomHelper::RandomFix(Fix(-0.25), Fix(0.25), factor); };
        const Vector3d aside = {jitter(seed), 0, jitter(seed + 1)};
        const Vector3d rushPoint = from + facing * distance + aside;
        PeopleRushSystem::StartRushHelper(rush, rushPoint, ForwardTime, timing.interval - timing.delay - ForwardTime,
                                          config.moving_speed);

        AddWeaponInfo blow = CountShot(from, from + facing * (distance + 1) + aside);
        blow.RealSpeed = Mathd::Max(distance / ForwardTime, SlowestBlow);
        blow.DistanceDiff = Vector3d::Distance(rushPoint, from);
        return blow;
    }

    AddWeaponInfo CountShot(Vector3d start, Vector3d end) {
        AddWeaponInfo shot = {.StartPosition = start,
                              .TargetPosition = end,
                              .Buffs = &buffs,
                              .WeaponSource = SoldierWeaponSource(entity, soldier, card, buffs)};
        shot.WeaponSource.AlwaysCrit =
            shots.HandleOnSoldierAttackBuff(soldier, attack, place.Position, shot, facing, now);
        return shot;
    }

    void Fire(const AddWeaponInfo& shot) {
        shots.Launch(config, {config.weapon_id, shot}, facing);
        shots.AddSound(config, place.Position);
        --attack.ShootCount;
        attack.LastShootTime = now;
        attack.TargetPos = NoPoint;
    }

    // Fires all remaining shots of this attack at once.
    void FireVolley(AddWeaponInfo shot) {
        const int count = std::exchange(attack.ShootCount, 0);
        for (int number = 0; number < count; ++number) {
            if (number >= count - buffs.AddWeaponCount() && shot.Buffs == &buffs) shot.Buffs = &BuffsOfExtraShot();
            shot.TargetPosition = VolleyTarget(shot.StartPosition, config.shoot_param * PlaceInVolley(number));
            shots.Launch(config, {config.weapon_id, shot}, facing);
        }
    }

    // `aside` is in tiles for shots side by side, and in degrees for a fan.
    Vector3d VolleyTarget(Vector3d start, Fix aside) const {
        if (config.shoot_type == ShootType::InstantAlongside)
            return aim + Vector3d::Cross(facing, Vector3d::Cross(facing, Vector3d::Right)).Normalized() * aside;
        const Vector3d ray = {aim.x - start.x, 0, aim.z - start.z};
        const Vector3d turned = Vector3d::RotateAround(ray, Vector3d::Up, aside * Mathd::Deg2Rad);
        return Standing(OnGround(start + turned.Normalized() * ray.Magnitude()));
    }

    Vector3d Muzzle() const {
        const Vector3d pivot = {config.attack_pivot_x, config.attack_pivot_y, config.attack_pivot_z};
        return SoldierAttackSystem::CalculateAtkStartPosByAtkOffset(pivot, facing, place.Position);
    }

    const BuffSet& BuffsOfExtraShot() const {
        return buffSets.With(buffs, soldier.PlayerId, ECSConsts::WeaponAttack50PercentBuffId);
    }
};

}  // namespace

SoldierAttackSystem::SoldierAttackSystem(Scope& match)
    : _timer(match.Need<GameTimer>()),
      _buffSets(match.Need<BuffSets>()),
      _shots(match),
      _soldiers(match.Need<World>()) {}

Vector3d SoldierAttackSystem::CalculateAtkStartPosByAtkOffset(Vector3d offset, Vector3d faceDir, Vector3d currentPos) {
    const Fix fromBack = Vector3d::Angle(Vector3d::Back, faceDir);
    Fix degrees = (faceDir.x < 0 ? fromBack : 360 - fromBack) + 180;
    if (degrees >= 360) degrees -= 360;
    return currentPos + Vector3d::RotateAround(offset, Vector3d::Up, degrees * Mathd::Deg2Rad);
}

Fix SoldierAttackSystem::TimeBetweenAttacks(const SoldierConfig& soldier, Fix speedRate, Fix distance) {
    const SoldierAttackTiming timing = TimingOf(soldier, speedRate);
    if (!soldier.is_close_weapon) return InWholeTicks(timing.interval);
    const Fix wayBack = LeapLength(distance) / soldier.moving_speed;
    const Fix leap = Fix::PointOne + InWholeTicks(timing.interval - timing.delay + wayBack);  // Begins a tick later.
    return InWholeTicks(timing.delay) + leap;
}

void SoldierAttackSystem::SetSoldierCrazyModeAt(Vector3d pos, Fix radius) {
    _crazyMode = {OnGround(pos), radius, _timer.CurrentTime(), true};
}

void SoldierAttackSystem::OnFixedUpdate(Fix now, Fix) {
    _soldiers.ForEachParallel([&](int, auto&... components) {
        SoldierAttackStep{now, _shots, _buffSets, components...}.Run();
    });
    _shots.PlaySounds();
}

void SoldierAttackSystem::AfterAllUpdate() {
    _crazyMode.active = false;
    _shots.HandOver();
}
