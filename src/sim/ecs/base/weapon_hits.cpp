#include "sim/ecs/base/weapon_hits.h"

HitAreas::HitAreas(int) {}

void HitAreas::Index() {}

std::span<const int> HitAreas::Near(Vector2d) const { return {}; }

void HitAreas::Clear() { _areas.Clear(); }
