#include "view/objects/scene_object.h"

#include <utility>

namespace {

constexpr Color GrayTint = {0.1225f, 0.1225f, 0.1225f, 1};  // Reflects 1.5 % of the light.
constexpr float UsualTransparency = 0.5f;

}  // namespace

void SceneObject::Place(Vector3 position, Quaternion rotation, float scale) {
    _position = position;
    _rotation = rotation;
    _scale = scale;
    _toWorld = Matrix4::Placed(position, rotation, {scale, scale, scale});
}

void SceneObject::HideObject(bool keepCollider) {
    if (IsObjHide()) return;
    _visibility = keepCollider ? Visibility::HiddenWithCollider : Visibility::Hidden;
    BeforeHide();
}

void SceneObject::ShowObject() {
    if (!IsObjHide()) return;
    _visibility = Visibility::Shown;
    BeforeShow();
}

Box SceneObject::Collider() const {
    return {_toWorld.Point(_model->extent.Center()), _rotation, _model->extent.Size() * _scale};
}

void SceneObject::SetGray(bool gray) {
    if (std::exchange(_isGray, gray) == gray) return;
    ResetColors();
    if (gray) _look.tint.color = GrayTint;
}

void SceneObject::SetBelongToSelf(bool belong) {
    ResetColors();
    _look.belongsToOtherPlayer = !belong;
}

void SceneObject::SetTransparent(Color color, float alpha, bool top) {
    using enum ObjectLook::Surface;
    if (_look.surface == Solid) _look.surface = top ? TransparentAlwaysTop : Transparent;
    ResetColors();
    _look.tint = {color, alpha};
}

ObjectLook SceneObject::Look() const {
    ObjectLook look = _look;
    look.tint.color = _overlay.value_or(look.tint.color);
    return look;
}

void SceneObject::ResetColors() {
    _look.belongsToOtherPlayer = false;
    _look.tint = {.opacity = _look.surface == ObjectLook::Surface::Solid ? 1 : UsualTransparency};
}

void SceneObject::PlayAnimationClipByKey(std::string_view key, bool unscaled, float delay) {
    if (const Clip* clip = _model->FindClip(key)) {
        _animator.PlayClip(*clip);
    } else if (IsAbleToPlayAnimation()) {
        _animator.PlayTween(key, unscaled, delay);
    }
}

void SceneObject::PlayAnimationClipByKeyWithTime(std::string_view key, float seconds) {
    const Clip* clip = _model->FindClip(key);
    if (!clip) return;
    seconds > 0 ? _animator.PlayClip(*clip, clip->length / seconds) : _animator.PlayClip(*clip, 0, clip->length);
}

Matrix4 SceneObject::TweenedToWorld() const {
    const float width = _scale * float(GetBuildingWidth());
    const std::optional<Matrix4> tweened = _animator.Tweened(width, _model->extent.high.y);
    return tweened ? _toWorld * *tweened : _toWorld;
}

void SceneObject::Draw(ObjectCrowd& crowd) const {
    if (!IsObjHide()) crowd.Add(*_model, TweenedToWorld(), Look(), _animator.ClipName(), _animator.ClipSeconds());
}
