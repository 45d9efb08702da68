/*
 * These functions compute the flight from a weapon's start, end, start time and config, and write
 * nothing to the weapon. PositionAt takes the part of the flight that Progress returns, so such a
 * flight does not depend on earlier positions. Circle instead turns the previous position a little
 * further, so it has to be called once per tick. The speed that DrawSpeed returns affects Progress
 * only after the caller has stored it in RealSpeed.
 */
#include "sim/ecs/weapons/weapon_flight.h"

#include "sim/data/rows/unit_rows.h"
#include "sim/ecs/base/buff_set.h"
#include "sim/math/random_helper.h"

namespace WeaponFlight {
namespace {

constexpr Fix SpeedJitter = Fix(0.3);
constexpr int FirstDoubledWeaponId = 48, LastDoubledWeaponId = 53;

Fix Speed(const WeaponDataComponent& weapon) {
    return weapon.RealSpeed > Fix::Zero ? weapon.RealSpeed : weapon.Config->motion_speed;
}

Fix Duration(const WeaponDataComponent& weapon) {
    const WeaponConfig& config = *weapon.Config;
    const bool goesNowhere = config.weapon_distance == Fix::Zero || config.motion_type == MotionType::CIRCLE;
    // The distance from Start to End says nothing about how long such a weapon lasts, so the
    // config sets the time.
    if (config.damage_type == DamageType::PATH && goesNowhere) return config.exist_time;
    return Vector3d::Distance(weapon.Start, weapon.End) / Speed(weapon);
}

}  // namespace

Fix DrawSpeed(const WeaponDataComponent& weapon, Fix now) {
    const Fix spread = weapon.Config->motion_speed * SpeedJitter;
    // Equal times and starts give equal seeds. At time 2.5 and a start with x = 3 and y = 1, the
    // seed is 250 + 4 = 254.
    const int seed = Mathd::FloorToInt(now * 100) + Mathd::FloorToInt(weapon.Start.x + weapon.Start.y);
    return Speed(weapon) + RandomHelper::RandomFix(-spread, spread, seed);
}

Fix Progress(const WeaponDataComponent& weapon, Fix now) {
    if (weapon.Config->motion_type == MotionType::ARRIVE_IMME) return 1;
    const Fix duration = Duration(weapon);
    // A flight without duration counts as finished, which also avoids dividing by zero. After 1 of
    // 4 time units the result is 0.25.
    return duration > Fix::Zero ? (now - weapon.StartMovingTime) / duration : Fix::One;
}

Vector3d PositionAt(const WeaponDataComponent& weapon, Fix progress) {
    const MotionType motion = weapon.Config->motion_type;
    if (motion == MotionType::PARABOLA || motion == MotionType::BYRNNDI_WORLD)
        return BezierUtil::Bezier2(weapon.Start, ControlPoint(weapon), weapon.End, progress);
    return weapon.Start + (weapon.End - weapon.Start) * progress;
}

Vector3d ControlPoint(const WeaponDataComponent& weapon) {
    const Vector3d middle = (weapon.Start + weapon.End) * Fix::Half;
    return {middle.x, weapon.Start.y + weapon.Config->parabola_height, middle.z};
}

Vector3d Circle(const WeaponDataComponent& weapon, Vector3d position, Vector3d middle, Fix deltaTime) {
    const Fix radius = weapon.Config->weapon_distance * weapon.Buffs->WeaponDistanceRate();
    // Arc length divided by radius gives radians: speed 6, deltaTime 0.5 and radius 30 turn the
    // weapon by 0.1. The rotation keeps the length of the arm, so the radius only sets how fast it
    // turns.
    const Fix angle = weapon.Config->motion_speed * deltaTime / radius;
    const Fix cosine = Mathd::Cos(angle), sine = Mathd::Sin(angle);
    const Vector3d arm = position - middle;
    return {middle.x + arm.x * cosine + arm.z * sine, position.y, middle.z - arm.x * sine + arm.z * cosine};
}

Fix Radius(const WeaponDataComponent& weapon) { return weapon.Config->atk_radius_0 * weapon.Buffs->AtkRadiusRate(); }

Fix Scale(const WeaponDataComponent& weapon, Fix now) {
    if (weapon.Config->motion_type == MotionType::BYRNNDI_WORLD) {
        const Fix progress = Progress(weapon, now);
        // A radius of 2 is shown as 2, then as 3 from progress 0.15, and as 4 from 0.3.
        return Radius(weapon) * (progress < Fix(0.15) ? Fix::One : progress < Fix(0.3) ? Fix(1.5) : Fix(2));
    }
    const bool isDoubled = FirstDoubledWeaponId <= weapon.ConfigId && weapon.ConfigId <= LastDoubledWeaponId;
    return weapon.Config->atk_radius_0 * (isDoubled ? 2 : 1);
}

}  // namespace WeaponFlight
