#pragma once

#include "sim/ecs/base/weapon_components.h"

// The flight of a weapon, by its row and the time. The screen uses it, too.
namespace WeaponFlight {

// A random speed close to the weapon's own, so that shots from different places don't arrive together.
Fix DrawSpeed(const WeaponDataComponent& weapon, Fix now);

// The part of the flight that is over. 1 or more if the weapon has arrived.
Fix Progress(const WeaponDataComponent& weapon, Fix now);

// The position of a weapon that does not circle.
Vector3d PositionAt(const WeaponDataComponent& weapon, Fix progress);

// The control point of an arc's Bezier curve.
Vector3d ControlPoint(const WeaponDataComponent& weapon);

// The next position on the circle around `middle`, at the same height.
Vector3d Circle(const WeaponDataComponent& weapon, Vector3d position, Vector3d middle, Fix deltaTime);

// The first radius of the weapon's row, including buffs. Ignores RealRadius.
Fix Radius(const WeaponDataComponent& weapon);

// The size at which the weapon is drawn.
Fix Scale(const WeaponDataComponent& weapon, Fix now);

}  // namespace WeaponFlight
