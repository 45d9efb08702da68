#pragma once

#include <optional>
#include <string>

#include "engine/draw/camera.h"
#include "engine/draw/surroundings.h"
#include "engine/screen/input.h"
#include "engine/task/event.h"
#include "view/ui/widgets/canvas_particles.h"
#include "view/ui/widgets/preview/preview_model.h"
#include "view/ui/widgets/preview/ui_camera_background.h"

// Shows a model, in a picture or on the whole screen, with a camera of its own.
class UICameraControllerBase : public Component {
public:
    // The usual angles for each kind of model.
    struct PresetEuler {
        static constexpr Vector3 Building = {-30, -30, 15}, Tower = {30, 150, -15}, Soldier = {15, 150, -7.5f};
        static constexpr Vector3 MoneyPack = {30, 200, 11}, TreasureBox = {18, 200, 6}, Enemy = {8, 200, 4};
    };

    Camera Cam = {.fieldOfView = 20};
    UICameraBackground Background;
    bool CanTouch = true;
    float InitRotateAngle = 90;  // Degrees by which a new model swings into place.
    Vector2 HorizontalPadding;   // The widths to keep free at the left and right, in the units of GetRenderSize.
    Vector3 CameraOffset;
    Ref<CanvasParticles> BornParticle;

    // Logs a warning for an unknown model, and keeps the last one.
    void SetModel(const std::string& key, Vector3 euler, float cameraDistance);
    const std::optional<PreviewModel>& GetModel() const { return _model; }
    void PlayAnimation(std::string_view clipName);

    // Starts a spin that slows down and stops after `targetAngle` degrees. A positive angle lowers the yaw.
    void InitRotateSpeed(float targetAngle);

    void AddClickCallBack(const Owner& owner, std::function<void()> callback) {
        _onPointClick.Listen(owner, std::move(callback));
    }

    // Whether the pixel is in the element, and nothing covers it there.
    bool IsTouchValid(const RectTransform& element, Vector2 screenPosition) const;

protected:
    void Created() override;
    void Enabled() override;
    void Disabled() override;
    void Updated() override;

    virtual int TouchPriority() const = 0;
    virtual Ref<RectTransform> GetUIClickRectransform() const = 0;
    virtual Vector2 GetRenderSize() const = 0;
    virtual void OnTouchEvents(const Touch& touch);
    virtual void Draw(DrawList& list);

    void Frame();  // Places the camera to suit the preview's size and HorizontalPadding.
    static Surroundings StudioLight();

    bool _changed = true;
    bool _touchStarted = false;
    Vector2 _startTouchPos;

private:
    void ListenToTaps();

    std::optional<PreviewModel> _model;
    float _cameraDistance = 0;
    Vector2 _framedSize;
    float _startYaw = 0, _lastTouchX = 0;
    std::optional<Vector2> _pointDownPosition;
    Event<> _onPointClick;

public:
    RECORD(UICameraControllerBase, CanTouch, InitRotateAngle, HorizontalPadding, CameraOffset, BornParticle)
};
