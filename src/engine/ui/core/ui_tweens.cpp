/*
 * Starts tweens on the properties of interface elements through the Tweens of the element's own
 * scope, and makes each of them unscaled. TweenProperty turns a getter and a setter, given as
 * member pointers, into the callbacks that read and write the value. Only the fade of a
 * CanvasGroup skips it and passes the alpha field directly.
 */
#include "engine/ui/core/ui_tweens.h"

#include <functional>

#include "engine/base/scope.h"
#include "engine/motion/tweens.h"
#include "engine/ui/core/canvas_group.h"
#include "engine/ui/core/image.h"

namespace {

// Changes a property of `holder`, which is the target or its object.
template <typename Holder, typename Getter, typename Setter, typename T>
Tween TweenProperty(Component& target, Holder& holder, Getter get, Setter set, T end, float seconds) {
    // Both callbacks keep a reference to the holder, so the holder must live as long as the tween
    // uses them.
    const auto read = [&holder, get] { return std::invoke(get, holder); };
    const auto write = [&holder, set](T value) { std::invoke(set, holder, value); };
    // The tween's target is the component, even where the property belongs to its object.
    return target.GetScope().Need<Tweens>().To(target, read, write, end, seconds).Unscaled();
}

}  // namespace

namespace UiTweens {

Tween Fade(CanvasGroup& group, float alpha, float seconds) {
    return group.GetScope().Need<Tweens>().To(group, group.alpha, alpha, seconds).Unscaled();
}

Tween Fade(Graphic& graphic, float alpha, float seconds) {
    return TweenProperty(graphic, graphic, &Graphic::Alpha, &Graphic::SetAlpha, alpha, seconds);
}

Tween Tint(Graphic& graphic, Color color, float seconds) {
    return TweenProperty(graphic, graphic, &Graphic::GetColor, &Graphic::SetColor, color, seconds);
}

Tween Fill(Image& image, float amount, float seconds) {
    return TweenProperty(image, image, &Image::FillAmount, &Image::SetFillAmount, amount, seconds);
}

Tween MoveAnchored(RectTransform& element, Vector2 anchoredPosition, float seconds) {
    return TweenProperty(element, element, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition,
                         anchoredPosition, seconds);
}

// Moves the object relative to its parent object, without going through the anchored position.
Tween MoveLocal(RectTransform& element, Vector3 localPosition, float seconds) {
    return TweenProperty(element, element.GetObject(), &Object::LocalPosition, &Object::SetLocalPosition, localPosition,
                         seconds);
}

Tween Move(RectTransform& element, Vector3 pixel, float seconds) {
    return TweenProperty(element, element.GetObject(), &Object::Position, &Object::SetPosition, pixel, seconds);
}

// Animates the difference from the space between the anchors: with anchors 300 apart, a width of
// 20 ends at 320.
Tween Resize(RectTransform& element, Vector2 sizeDelta, float seconds) {
    return TweenProperty(element, element, &RectTransform::SizeDelta, &RectTransform::SetSizeDelta, sizeDelta, seconds);
}

Tween Scale(RectTransform& element, Vector3 scale, float seconds) {
    return TweenProperty(element, element.GetObject(), &Object::LocalScale, &Object::SetLocalScale, scale, seconds);
}

Tween Scale(RectTransform& element, float scale, float seconds) {
    return Scale(element, Vector3{scale, scale, scale}, seconds);
}

Tween Turn(RectTransform& element, Vector3 degrees, float seconds) {
    // The end is an orientation, not an angle to travel: from 0, an end of 270 degrees is reached
    // by turning 90 degrees backwards.
    return TweenProperty(element, element.GetObject(), &Object::LocalRotation, &Object::SetLocalRotation,
                         Quaternion::FromEuler(degrees), seconds);
}

}  // namespace UiTweens
