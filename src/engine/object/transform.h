#pragma once

#include <cstdint>

#include "engine/math/matrix.h"

// The position, rotation and scale of an object. x points right, y up, z forward.
// A positive angle about the y axis turns +z towards +x.
class Transform {
public:
    Vector3 LocalPosition() const { return _position; }
    Quaternion LocalRotation() const { return _rotation; }
    Vector3 LocalScale() const { return _scale; }
    void SetLocalPosition(Vector3 position);
    void SetLocalRotation(Quaternion rotation);
    void SetLocalScale(Vector3 scale);

    Vector3 Position() const;
    Quaternion Rotation() const;
    Vector3 Scale() const;  // Along its own axes. Inexact for a rotated object below an unevenly scaled one.
    void SetPosition(Vector3 position);
    void SetRotation(Quaternion rotation);

    Vector3 Right() const { return Rotation() * Vector3{1, 0, 0}; }
    Vector3 Up() const { return Rotation() * Vector3{0, 1, 0}; }
    Vector3 Forward() const { return Rotation() * Vector3{0, 0, 1}; }
    void SetForward(Vector3 direction) { SetRotation(Quaternion::Look(direction)); }
    void LookAt(Vector3 point) { SetForward(point - Position()); }
    void TurnAround(Vector3 point, Vector3 axis, float degrees);

    const Matrix4& ToWorld() const { return InWorld().matrix; }
    Vector3 ToLocal(Vector3 worldPoint) const;

    // Whether the object has been moved, turned or scaled in the world since ClearChanged.
    bool Changed() const { return InWorld().version != _versionSeen; }
    void ClearChanged() { _versionSeen = InWorld().version; }

protected:
    void HangFrom(const Transform* above);

private:
    struct World {
        Matrix4 matrix;
        Quaternion rotation;
        uint32_t version = 0;
    };
    const World& InWorld() const;

    const Transform* _above = nullptr;
    Vector3 _position;
    Quaternion _rotation;
    Vector3 _scale = {1, 1, 1};

    mutable World _world;
    mutable uint32_t _versionAbove = 0;
    mutable bool _moved = true;
    uint32_t _versionSeen = 0;
};
