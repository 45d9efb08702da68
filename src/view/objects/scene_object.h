#pragma once

#include <optional>

#include "engine/base/owner.h"
#include "engine/geometry/shapes.h"
#include "view/objects/object_animator.h"
#include "view/objects/object_crowd.h"

// A model on the map that can be touched. Its owner draws it into an ObjectCrowd.
class SceneObject : public Owner {
public:
    SceneObject(const FrameClock& clock, const Model& model) : _model(&model), _animator(clock) {}
    virtual ~SceneObject() = default;

    const Model& GetModel() const { return *_model; }
    void SetModel(const Model& model) { _model = &model; }  // The clip goes on if the new model has it, too.

    // Sets the position, rotation and size. Animations change only how the object is drawn.
    void Place(Vector3 position, Quaternion rotation = {}, float scale = 1);
    Vector3 Position() const { return _position; }
    const Matrix4& ToWorld() const { return _toWorld; }
    float Height() const { return _scale * _model->extent.high.y; }

    // With `keepCollider`, the hidden object can still be touched.
    void HideObject(bool keepCollider = false);
    void ShowObject();
    bool IsObjHide() const { return _visibility != Visibility::Shown; }
    bool HasCollider() const { return _visibility != Visibility::Hidden; }
    virtual Box Collider() const;

    // Each change resets the colours set by the other two functions. The first SetTransparent makes the object
    // transparent for good; later ones ignore `top`.
    void SetGray(bool gray);
    void SetBelongToSelf(bool belong);
    void SetTransparent(Color color, float alpha, bool top);
    ObjectLook Look() const;

    // Plays the model's clip of that name, or else a tween. `unscaled` and `delay` apply only to tweens.
    void PlayAnimationClipByKey(std::string_view key, bool unscaled = false, float delay = 0);
    void PlayAnimationClipByKeyWithTime(std::string_view key, float seconds);  // Stretches the clip to `seconds`.
    void StopAnimationPlay() { _animator.StopClip(); }
    virtual bool IsAbleToPlayAnimation() const { return true; }  // Whether it can play tweens.

    virtual void OnClick() { PlayAnimationClipByKey("click_response", true); }
    virtual void OnSelection(bool /*selected*/) {}
    virtual int GetBuildingWidth() const { return 2; }

    virtual void Draw(ObjectCrowd& crowd) const;

protected:
    ObjectAnimator& Animator() { return _animator; }
    Matrix4 TweenedToWorld() const;

    std::optional<Color> _overlay;  // While set, it replaces the colour in `_look`.

private:
    enum class Visibility { Shown, HiddenWithCollider, Hidden };

    virtual void BeforeHide() {}
    virtual void BeforeShow() {}
    void ResetColors();

    const Model* _model;
    Vector3 _position;
    Quaternion _rotation;
    float _scale = 1;
    Matrix4 _toWorld;
    Visibility _visibility = Visibility::Shown;
    ObjectLook _look;
    bool _isGray = false;
    ObjectAnimator _animator;
};
