/*
 * Moves an icon through drop, flight and arrival. Created hides it, Started scatters it around its
 * source, Fly sends it along a random arc, and Arrive pulses the target and destroys the icon.
 * Each stage starts the next when its tween completes, so subclasses only choose the start, and
 * act in OnTakeOff and OnArrival. Their Init must set the target before the drop ends, because Fly
 * reads it then.
 */
#include "view/ui/widgets/flying/flying_icon.h"

#include <algorithm>
#include <utility>

#include "engine/app/frame_events.h"
#include "engine/base/scope.h"
#include "engine/math/bezier_util.h"
#include "engine/motion/tweens.h"
#include "engine/random/random.h"
#include "engine/ui/core/ui_tweens.h"
#include "view/sound/audio_manager.h"
#include "view/ui/framework/camera/camera_util.h"

namespace {

std::vector<Vector3> RandomArc(Vector3 start, Vector3 end, Random& random) {
    constexpr int Points = 100;
    const auto between = [&](float from, float to) { return Lerp(from, to, random.Float(0, 1)); };
    // Each coordinate is drawn between those of the two ends, so the arc bends differently for
    // each icon but stays within the box they span.
    const Vector3 control = {between(start.x, end.x), between(start.y, end.y), between(start.z, end.z)};
    return BezierUtil::Bezier2Path(start, control, end, Points);
}

}  // namespace

void FlyingIconBase::AimAt(Ref<RectTransform> target, Vector3 endOffset) {
    _endTrans = target;
    _endOffset = endOffset;
}

// Hides the icon at once, because it may be drawn before Started.
void FlyingIconBase::Created() {
    _fullScale = GetObject().LocalScale();
    GetObject().SetLocalScale({});
}

void FlyingIconBase::Started() {
    const Vector2 scatter = GetScope().Need<Random>().InUnitCircle() * drop_distance;
    const Vector3 dropped = flying_rect->GetObject().LocalPosition() + Vector3{scatter.x, scatter.y, 0};
    // Full size is reached halfway through the drop, after 0.175 of the default 0.35 seconds.
    UiTweens::Scale(RectTransform::Of(GetObject()), _fullScale, drop_time / 2).Eased(drop_ease);
    UiTweens::MoveLocal(*flying_rect, dropped, drop_time).Eased(drop_ease).OnComplete([self = Ref(*this)] {
        // The tween moves the child, and the icon itself may be gone when it completes.
        if (self) self->Fly();
    });
}

void FlyingIconBase::Fly() {
    OnTakeOff();
    // An icon whose target is gone skips the flight but still arrives, so OnArrival runs and the
    // icon is destroyed.
    if (!_endTrans) return Arrive();
    const Ref<Object> picture = flying_rect->GetObject();
    const Vector3 start = picture->Position(), end = _endTrans->GetObject().Position() + _endOffset;
    // At 1000 pixels a second, 1500 pixels would take 1.5 seconds and are cut to 1, while 100
    // pixels are raised from 0.1 to 0.3.
    const float seconds = std::max(flying_time_min, std::min(flying_time_max, Distance(start, end) / flying_speed));
    const auto get = [start] { return start; };
    const auto set = [picture](Vector3 position) { picture->SetPosition(position); };
    GetScope()
        .Need<Tweens>()
        .Follow(*this, get, set, RandomArc(start, end, GetScope().Need<Random>()), seconds)
        .Eased(flying_ease)
        .Unscaled()
        .OnComplete([this] { Arrive(); });
}

void FlyingIconBase::Arrive() {
    if (RectTransform* target = _endTrans.TryGet()) {
        // Icons may arrive in quick succession; the previous pulse must not go on shrinking the
        // target while a new one starts.
        GetScope().Need<Tweens>().Kill(*target);
        target->GetObject().SetLocalScale({end_scale, end_scale, end_scale});
        UiTweens::Scale(*target, 1, end_time);
    }
    GetObject().Destroy();
    OnArrival();
}

void FlyingIcon::Init(Ref<RectTransform> target, Vector3 startWorldPosition, Vector3 startOffset, Vector3 endOffset) {
    AimAt(target, endOffset);
    const auto follow = [this, source = startWorldPosition + startOffset] {
        GetObject().SetPosition(GetScope().Get<CameraUtil>().WorldToScreenPoint(source));
    };
    follow();
    // Until take-off, the icon stays over its point of the world, even if the camera settles
    // elsewhere.
    GetScope().Need<EventBus>().Listen<ON_CAMERA_SETTLED>(*this, follow);
}

// From here on the child follows a fixed path on the screen, and moving its parent would drag it
// off.
void FlyingIcon::OnTakeOff() { GetScope().Need<EventBus>().Erase<ON_CAMERA_SETTLED>(*this); }

void FlyingIcon::OnArrival() { GetScope().Need<AudioManager>().Play("flying_icon_death"); }

void FlyingIconScreenPosOnly::Init(Vector3 startScreenPosition, Ref<RectTransform> target, Vector3 endOffset) {
    AimAt(target, endOffset);
    GetObject().SetPosition(startScreenPosition);
}

void FlyingIconScreenPosOnly::SetIcon(SpriteRef icon) { IconImage->SetSprite(std::move(icon)); }

void FlyingIconScreenPosOnly::OnArrival() {
    if (OnComplete) OnComplete();
}
