#include "engine/geometry/colliders.h"

#include "engine/base/scope.h"

std::optional<RayHit> Colliders::Cast(const Ray& ray, LayerMask layers, float farthest) const {
    std::optional<RayHit> nearest;
    for (const Collider* collider : _colliders) {
        Object& object = collider->GetObject();
        if (!(object.layer & layers)) continue;
        const std::optional<float> distance = collider->DistanceAlong(ray);
        if (!distance || *distance > farthest) continue;
        farthest = *distance;
        nearest = {ray.At(*distance), *distance, object};
    }
    return nearest;
}

void Collider::Enabled() { GetScope().Need<Colliders>()._colliders.push_back(this); }

void Collider::Disabled() { std::erase(GetScope().Need<Colliders>()._colliders, this); }

Box BoxCollider::InWorld() const {
    const Object& object = GetObject();
    return {object.ToWorld().Point(center), object.Rotation(), ::Scale(object.Scale(), size)};
}
