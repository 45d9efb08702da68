#include "engine/object/transform.h"

void Transform::SetLocalPosition(Vector3 position) {
    _moved = _moved || position != _position;
    _position = position;
}

void Transform::SetLocalRotation(Quaternion rotation) {
    rotation = Normalized(rotation);  // Otherwise rounding errors would add up to a distortion.
    _moved = _moved || rotation != _rotation;
    _rotation = rotation;
}

void Transform::SetLocalScale(Vector3 scale) {
    _moved = _moved || scale != _scale;
    _scale = scale;
}

Vector3 Transform::Position() const { return ToWorld().Point({}); }

Quaternion Transform::Rotation() const { return InWorld().rotation; }

Vector3 Transform::Scale() const {
    const Matrix4& matrix = ToWorld();
    return {Dot(matrix.Direction({1, 0, 0}), Right()), Dot(matrix.Direction({0, 1, 0}), Up()),
            Dot(matrix.Direction({0, 0, 1}), Forward())};
}

void Transform::SetPosition(Vector3 position) { SetLocalPosition(_above ? _above->ToLocal(position) : position); }

void Transform::SetRotation(Quaternion rotation) {
    SetLocalRotation(_above ? _above->Rotation().Inverse() * rotation : rotation);
}

void Transform::TurnAround(Vector3 point, Vector3 axis, float degrees) {
    const Quaternion turn = Quaternion::AroundAxis(axis, degrees);
    SetPosition(point + turn * (Position() - point));
    SetRotation(turn * Rotation());
}

Vector3 Transform::ToLocal(Vector3 worldPoint) const {
    const Vector3 above = _above ? _above->ToLocal(worldPoint) : worldPoint;
    const Vector3 scaled = _rotation.Inverse() * (above - _position);
    // Avoids dividing by zero: a scale of 0 is a way to hide an object.
    const auto unscaled = [](float length, float scale) { return scale == 0 ? 0 : length / scale; };
    return {unscaled(scaled.x, _scale.x), unscaled(scaled.y, _scale.y), unscaled(scaled.z, _scale.z)};
}

void Transform::HangFrom(const Transform* above) {
    _above = above;
    _moved = true;
}

const Transform::World& Transform::InWorld() const {
    const World* above = _above ? &_above->InWorld() : nullptr;
    if (!_moved && (!above || above->version == _versionAbove)) return _world;
    _world.matrix = Matrix4::Placed(_position, _rotation, _scale);
    _world.rotation = _rotation;
    if (above) {
        _world.matrix = above->matrix * _world.matrix;
        _world.rotation = above->rotation * _rotation;
        _versionAbove = above->version;
    }
    ++_world.version;
    _moved = false;
    return _world;
}
