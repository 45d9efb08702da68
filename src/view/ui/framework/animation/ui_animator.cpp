#include "view/ui/framework/animation/ui_animator.h"

#include <map>
#include <memory>

#include "engine/base/log.h"
#include "engine/base/scope.h"
#include "engine/motion/tweens.h"
#include "engine/object/object.h"
#include "engine/ui/core/canvas_group.h"

namespace {

using ObjectSetter = std::function<void(Object&, float)>;

ObjectSetter ScaleAlong(Vector2 axes) {
    return [axes](Object& object, float value) {
        const Vector3 scale = object.LocalScale();
        object.SetLocalScale({axes.x ? value : scale.x, axes.y ? value : scale.y, scale.z});
    };
}

// Adds the changes of the value to the object's position.
ObjectSetter MoveAlong(Vector3 axis) {
    return [axis, last = 0.0f](Object& object, float value) mutable {
        object.SetLocalPosition(object.LocalPosition() + axis * (value - last));
        last = value;
    };
}

ObjectSetter SetterOf(std::string_view property) {
    if (property == "scale") return ScaleAlong({1, 1});
    if (property == "scaleX") return ScaleAlong({1, 0});
    if (property == "scaleY") return ScaleAlong({0, 1});
    if (property == "moveX") return MoveAlong({1, 0, 0});
    if (property == "moveY") return MoveAlong({0, 1, 0});
    if (property == "turn")
        return [](Object& object, float degrees) { object.SetLocalRotation(Quaternion::FromEuler({0, 0, degrees})); };
    if (property == "alpha") return [](Object& object, float alpha) { CanvasGroup::Of(object).alpha = alpha; };
    return {};
}

}  // namespace

ClipPlayer& UIAnimator::Player() {
    if (_player) return *_player;
    std::vector<Clip> clips;
    for (const Drawn& drawn : _clips) {
        Clip& clip = clips.emplace_back(Clip{drawn.name, drawn.length, drawn.loop, true});
        for (const Track& track : drawn.tracks) {
            Curve& curve = clip.tracks.emplace_back(ClipTrack{track.field}).curve;
            for (const Vector2 point : track.points) curve.keys.push_back({point.x, point.y});
        }
    }
    // All tracks that move the same field share one setter, because the setter remembers the last offset.
    std::map<std::string, std::shared_ptr<ClipPlayer::FieldSetter>> setters;
    return _player.emplace(GetScope().Need<Tweens>(), clips, [&](const std::string& field) {
        auto& setter = setters[field];
        if (!setter) setter = std::make_shared<ClipPlayer::FieldSetter>(FindField(field));
        return [setter](float value) { (*setter)(value); };
    });
}

ClipPlayer::FieldSetter UIAnimator::FindField(const std::string& field) const {
    const size_t dot = field.rfind('.');
    const Ref<Object> object =
        dot == field.npos ? Ref<Object>(GetObject()) : GetObject().FindWithin(field.substr(0, dot));
    const ObjectSetter set = SetterOf(field.substr(dot + 1));
    if (!object || !set) LogError("{} has nothing to animate by the name \"{}\".", GetObject().name, field);
    return [object, set](float value) {
        if (object && set) set(*object, value);
    };
}
