#pragma once

#include "sim/ecs/base/weapon_components.h"

// The flight of a weapon, for the match and for the screen.
namespace WeaponFlight {

// A random speed around the weapon's own, so that shots don't all arrive together.
Fix DrawSpeed(const WeaponDataComponent& weapon, Fix now);

// The part of the planned flight time that has passed. 1 or more if all of it has.
Fix Progress(const WeaponDataComponent& weapon, Fix now);

// The position of a weapon that does not circle.
Vector3d PositionAt(const WeaponDataComponent& weapon, Fix progress);

Vector3d ControlPoint(const WeaponDataComponent& weapon);

// The next position on the circle around `middle`, at the same height.
Vector3d Circle(const WeaponDataComponent& weapon, Vector3d position, Vector3d middle, Fix deltaTime);

// The config's atk_radius_0 with the weapon's buffs applied. Ignores RealRadius.
Fix Radius(const WeaponDataComponent& weapon);

Fix Scale(const WeaponDataComponent& weapon, Fix now);

}  // namespace WeaponFlight
