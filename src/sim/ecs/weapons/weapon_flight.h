#pragma once

#include "sim/ecs/base/weapon_components.h"

// The flight of a weapon, for the match and for the screen.
namespace WeaponFlight {

// A random speed around the weapon's own, so that shots from different places don't arrive together.
Fix DrawSpeed(const WeaponDataComponent& weapon, Fix now);

// The part of the flight that is over. 1 or more if the weapon has arrived.
Fix Progress(const WeaponDataComponent& weapon, Fix now);

// The position of a weapon that does not circle.
Vector3d PositionAt(const WeaponDataComponent& weapon, Fix progress);

Vector3d ControlPoint(const WeaponDataComponent& weapon);

// The next position on the circle around `middle`, at the same height.
Vector3d Circle(const WeaponDataComponent& weapon, Vector3d position, Vector3d middle, Fix deltaTime);

// The first radius of the weapon's row, including buffs. Ignores RealRadius.
Fix Radius(const WeaponDataComponent& weapon);

Fix Scale(const WeaponDataComponent& weapon, Fix now);

}  // namespace WeaponFlight
