#pragma once

#include <string>

#include "engine/model/model_crowd.h"

// The model of a preview, which turns about its middle and plays one of its clips.
class PreviewModel {
public:
    static constexpr float RotateIntensity = 0.25f;         // In degrees per frame, if `rotateSpeed` is 1.
    static constexpr float RotateDecelerationRate = 0.85f;  // The factor on the speed in each frame.

    PreviewModel(const Model& model, Vector3 euler) : _model(model), _tilt(Quaternion::FromEuler(euler)) {}

    float yaw = 0;
    float rotateSpeed = 0;  // A positive speed lowers the yaw.

    // Does nothing when the model lacks the clip.
    void Play(std::string_view clipName);

    // Advances by one frame. False if it looks the same as before.
    bool Advance(float seconds, bool maySpin);

    void Draw(DrawList& list);

private:
    const Model& _model;
    Quaternion _tilt;
    const Clip* _clip = nullptr;
    double _clipTime = 0;
    ModelCrowd _crowd;
    Material _material{"model"};
};
