#pragma once

#include "sim/ecs/base/weapon_components.h"

// Where a weapon is on its way, by its row and the clock. The screen may ask too.
namespace WeaponFlight {

// The speed that a weapon keeps, a little off its row's, so that the shots of a volley do not arrive together.
Fix DrawSpeed(const WeaponDataComponent& weapon, Fix now);

// From 0 at its launch; at 1 or more it has arrived.
Fix Progress(const WeaponDataComponent& weapon, Fix now);

// Where a weapon is that does not circle.
Vector3d PositionAt(const WeaponDataComponent& weapon, Fix progress);

// The point towards which an arc bends.
Vector3d ControlPoint(const WeaponDataComponent& weapon);

// One step further round the middle, at the same height.
Vector3d Circle(const WeaponDataComponent& weapon, Vector3d position, Vector3d middle, Fix deltaTime);

// How far its first hit reaches, by its row and its firer's buffs.
Fix Radius(const WeaponDataComponent& weapon);

// How large it is drawn.
Fix Scale(const WeaponDataComponent& weapon, Fix now);

}  // namespace WeaponFlight
