#pragma once

#include "view/lessons/guide_step.h"

// Steps about the camera.

class GuideStepCameraFocus : public GuideStepBase {
public:
    explicit GuideStepCameraFocus(TileIndex index) : FocusedIndex(index) {}

protected:
    void OnEnter() override;
    void OnBackEnter() override { breaked = true; }

    TileIndex FocusedIndex;
};

class GuideStepCameraFocusIfFaraway : public GuideStepCameraFocus {
public:
    GuideStepCameraFocusIfFaraway(TileIndex focusedIndex, float checkDistance)
        : GuideStepCameraFocus(focusedIndex), _checkDistance(checkDistance) {}

private:
    void OnEnter() override;

    const float _checkDistance;
};

class GuideStepCameraFocusOnEnemyHint : public GuideStepCameraFocus {
public:
    GuideStepCameraFocusOnEnemyHint() : GuideStepCameraFocus({}) {}

private:
    void OnEnter() override;
};

// Shows the whole town at the end. The player can no longer move the view or tap.
class GuideStepGameEndCameraControl : public GuideStepBase {
    void OnEnter() override;
};

class GuideStepChangeCameraToMaxDistance : public GuideStepAction {
    void Act() override;
};

class GuideStepLockCameraMoving : public GuideStepActionOnce {
public:
    explicit GuideStepLockCameraMoving(bool locked) : _locked(locked) {}

private:
    void Act() override { Stage().LockMoving(_locked); }

    const bool _locked;
};

class GuideStepLockCamera : public GuideStepAction {
public:
    explicit GuideStepLockCamera(bool stopMoving) : _stopMoving(stopMoving) {}

private:
    void Act() override { Stage().LockCamera(_stopMoving); }

    const bool _stopMoving;
};

// A finger on the screen shows a gesture, and the player repeats it.
class CameraLesson : public GuideStepBase {
protected:
    explicit CameraLesson(std::string dialogKey) : _dialogKey(std::move(dialogKey)) {}
    void OnEnter() override;
    void OnUpdate() override {
        if (!_dialogKey.empty()) Stage().KeepAskingFor(_dialogKey);
    }
    void OnBreak() override;

private:
    const std::string _dialogKey;
};

class GuideStepMoveCamera : public CameraLesson {
public:
    GuideStepMoveCamera(TileIndex index, std::string dialogKey)
        : CameraLesson(std::move(dialogKey)), _targetIndex(index) {}

private:
    void OnEnter() override;

    const TileIndex _targetIndex;
    bool _moved = false;
};

// Not used by the game yet.
class GuideStepRotateCamera : public CameraLesson {
public:
    explicit GuideStepRotateCamera(std::string dialogKey) : CameraLesson(std::move(dialogKey)) {}

private:
    void OnEnter() override;

    float _initAngle = 0;  // Degrees.
};

class GuideStepZoomCamera : public CameraLesson {
public:
    enum class Zoom { In, Out };
    GuideStepZoomCamera(Zoom zoom, std::string dialogKey) : CameraLesson(std::move(dialogKey)), _zoom(zoom) {}

private:
    void OnEnter() override;
    bool IsReached() const;

    const Zoom _zoom;
    float _startDistance = 0;
};

class GuideStepCameraZoomIn : public GuideStepZoomCamera {
public:
    explicit GuideStepCameraZoomIn(std::string dialogKey) : GuideStepZoomCamera(Zoom::In, std::move(dialogKey)) {}
};

class GuideStepCameraZoomOut : public GuideStepZoomCamera {
public:
    explicit GuideStepCameraZoomOut(std::string dialogKey) : GuideStepZoomCamera(Zoom::Out, std::move(dialogKey)) {}
};

Tween ZoomOutFully(const GuideStage& stage, const Owner& owner, float seconds);
