#pragma once

#include <limits>
#include <optional>
#include <vector>

#include "engine/geometry/shapes.h"
#include "engine/object/object.h"
#include "engine/record/record.h"

class Collider;

struct RayHit {
    Vector3 point;
    float distance = 0;
    Ref<Object> object;
};

// All colliders that are enabled. The app has one Colliders, made before its first scene.
class Colliders {
public:
    // The nearest collider that the ray hits in these layers.
    std::optional<RayHit> Cast(const Ray& ray, LayerMask layers = AllLayers,
                               float farthest = std::numeric_limits<float>::infinity()) const;

private:
    friend class Collider;
    std::vector<Collider*> _colliders;
};

// A shape that rays and spheres can hit. Colliders::Cast ignores it while the component is disabled.
class Collider : public Component {
public:
    virtual std::optional<float> DistanceAlong(const Ray& ray) const = 0;
    virtual bool Touches(Vector3 sphereCenter, float radius) const = 0;

private:
    void Enabled() override;
    void Disabled() override;
};

class BoxCollider : public Collider {
public:
    // In the object's own coordinates.
    Vector3 center;
    Vector3 size = {1, 1, 1};

    std::optional<float> DistanceAlong(const Ray& ray) const override { return DistanceTo(InWorld(), ray); }
    bool Touches(Vector3 sphereCenter, float radius) const override { return Overlap(InWorld(), sphereCenter, radius); }

    RECORD(BoxCollider, center, size)

private:
    Box InWorld() const;
};
