#include "view/objects/object_animator.h"

#include <algorithm>
#include <utility>

#include "view/objects/object_animation.h"

void ObjectAnimator::PlayTween(std::string_view key, bool unscaled, float delay) {
    constexpr std::pair<std::string_view, Scaling> Scalings[] = {
        {"born", Scaling::Born},
        {"click_response", Scaling::ClickResponse},
        {"click_response_building", Scaling::ClickResponseBuilding},
    };
    const TweenStart start = {Now(unscaled) + delay, unscaled};
    if (key == "building_born") _risen = start;
    for (const auto& [name, scaling] : Scalings) {
        if (key != name) continue;
        _scaling = scaling;
        _scaled = start;
    }
}

std::optional<Matrix4> ObjectAnimator::Tweened(float width, float height) const {
    if (std::min(Since(_scaled), Since(_risen)) > ObjectAnimation::LongestDuration) return std::nullopt;
    return Matrix4::Placed({0, ObjectAnimation::Rise(Since(_risen), height), 0}, {}, Scale(width));
}

Vector3 ObjectAnimator::Scale(float width) const {
    const double seconds = Since(_scaled);
    if (_scaling == Scaling::Born) return ObjectAnimation::Born(seconds);
    if (_scaling == Scaling::ClickResponse) return ObjectAnimation::ClickResponse(seconds);
    return ObjectAnimation::ClickResponseBuilding(seconds, width);
}
