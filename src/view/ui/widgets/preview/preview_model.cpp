/*
 * Turns and animates a preview's model frame by frame, and draws it in its current pose.
 */
#include "view/ui/widgets/preview/preview_model.h"

#include <cmath>

void PreviewModel::Play(std::string_view clipName) {
    if (const Clip* clip = _model.FindClip(clipName)) {
        _clip = clip;
        _clipTime = 0;
    }
}

bool PreviewModel::Advance(float seconds, bool maySpin) {
    const bool spins = maySpin && std::abs(rotateSpeed) > 0.001f;
    if (spins) {
        yaw -= rotateSpeed * RotateIntensity;
        rotateSpeed *= RotateDecelerationRate;
    }
    // Checked before the time moves on, so the step that passes the clip's end still counts as a
    // change.
    const bool plays = _clip && (_clip->loop || _clipTime < _clip->length);
    _clipTime += seconds;
    return spins || plays;
}

void PreviewModel::Draw(DrawList& list) {
    // Applied from right to left: centre the model, turn it by the yaw, then tilt it.
    const Matrix4 place =
        Matrix4::Placed({}, _tilt * Quaternion::FromEuler({0, yaw, 0})) * Matrix4::Placed(-_model.extent.Center());
    _crowd.Clear();
    _crowd.Add(_model, place, _clip ? _clip->name : std::string_view(), _clipTime);
    _crowd.Draw(list, _material);
}
