/*
 * Animates fingers that show the player a drag, a turn or a zoom. All of them use Gesture, which
 * wraps a given movement in a press, a pause, a release and a fade, and repeats it. The single
 * finger follows targets that may move, so it checks them each frame and starts over when they
 * jump. The two-finger gestures run between fixed local points and are started once for each
 * finger.
 */
#include "view/guide/guide_moving_finger.h"

#include "engine/ui/core/ui_tweens.h"
#include "view/ui/framework/camera/camera_util.h"

namespace {

constexpr float PressedScale = 0.85f, PressTime = 0.12f;

// With the default times, one round takes 0.12 + 0.5 + 1 + 0.12 + 0.5 = 2.24 seconds. It runs on
// unscaled time, so it goes on while the game's time stands still.
TweenSequence Gesture(Tweens& tweens, const Owner& owner, Image& finger, float delay, const Tween& way, float fade) {
    RectTransform& hand = finger.GetRectTransform();
    const TweenSequence gesture = tweens.Sequence(owner);
    // The round before ends faded out, so each one has to begin by showing the finger again at
    // full size.
    gesture.Call([&finger, &hand] {
        finger.SetAlpha(1);
        hand.GetObject().SetLocalScale({1, 1, 1});
    });
    gesture.Append(UiTweens::Scale(hand, PressedScale, PressTime));
    gesture.Interval(delay);
    gesture.Append(way);
    gesture.Append(UiTweens::Scale(hand, 1, PressTime));
    gesture.Append(UiTweens::Fade(finger, 0, fade));
    gesture.Loops(Endless).Unscaled();
    return gesture;
}

}  // namespace

Vector3 GuideFingerTarget::GetUIPosition(Scope& scene) const {
    Vector3 point;
    if (const auto* object = std::get_if<Ref<Object>>(&place)) {
        if (!*object) return {};
        // An element's rectangle is already in pixels of the screen. Other objects and plain
        // positions go through the camera.
        if (const Ref<RectTransform> element = (*object)->Get<RectTransform>()) {
            const Vector2 middle = element->WorldRect().Center();
            return {middle.x, middle.y - below, 0};
        }
        point = (*object)->Position();
    } else {
        point = std::get<Vector3>(place);
    }
    const Vector3 seen = scene.Get<CameraUtil>().WorldToScreenPoint(point);
    return {seen.x, seen.y - below, 0};
}

void GuideMovingFinger::UseDefaultTarget() {
    startTarget = {GetObject().Child("start")};
    endTarget = {GetObject().Child("end")};
}

void GuideMovingFinger::Updated() {
    const Vector3 start = startTarget.GetUIPosition(GetScope()), end = endTarget.GetUIPosition(GetScope());
    // Both targets have to stay within a pixel of their last place for a frame. Until then the
    // finger is hidden, for example while the camera moves.
    const bool keptStill = Length(start - _lastStartUIPosition) < 1 && Length(end - _lastEndUIPosition) < 1;
    _lastStartUIPosition = start;
    _lastEndUIPosition = end;
    if (!keptStill) {
        _sequence.Kill();
        finger->SetAlpha(0);
        return;
    }
    if (_sequence.Active()) return;
    Object& hand = finger->GetObject();
    // The movement only begins after the press and the pause, so the finger is put at the start
    // beforehand.
    hand.SetPosition(start);
    auto& tweens = GetScope().Need<Tweens>();
    const Tween way = tweens.Run(*this, 0.0f, 1.0f, moveTime, [this, &hand](float part) {
        // Reads the members, which Updated refreshes each frame, so a target that drifts by half a
        // pixel a frame is followed without a restart.
        hand.SetPosition(_lastStartUIPosition + (_lastEndUIPosition - _lastStartUIPosition) * part);
    });
    _sequence = Gesture(tweens, *this, *finger, delayTime, way.Eased(EaseKind::InOutQuad), fadeTime);
}

// `way` needs at least a start and a goal, as its first point is read without a check.
void GuideTwoFingers::Play(Image& finger, std::vector<Vector3> way) const {
    Object& hand = finger.GetObject();
    hand.SetLocalPosition(way.front());
    auto& tweens = GetScope().Need<Tweens>();
    const auto set = [&hand](Vector3 place) { hand.SetLocalPosition(place); };
    // Returns the fixed first point, not where the hand is at the time.
    const auto get = [start = way.front()] { return start; };
    const Tween move = tweens.Follow(*this, get, set, {way.begin() + 1, way.end()}, moveTime,
                                     way.size() > 2 ? PathShape::Curved : PathShape::Straight);
    Gesture(tweens, *this, finger, delayTime, move.Eased(EaseKind::InOutQuart), fadeTime);
}

void GuideFingerRotate::Started() {
    constexpr float Bulge = 100;  // How far the two arcs bend, in opposite directions.
    const auto arc = [](Vector3 from, Vector3 to, float bulge) {
        // The middle point is halfway up and shifted sideways. From (0, -50) to (0, 50) with a
        // bulge of -100, it is (-100, 0).
        return std::vector{from, Vector3{from.x + bulge, (from.y + to.y) / 2, 0}, to};
    };
    Play(*finger1, arc(At(start1), At(end1), -Bulge));
    Play(*finger2, arc(At(start2), At(end2), Bulge));
}

// Runs from the end points back to the start points, the reverse of ZoomOut.
void GuideFingerZoom::ZoomIn() const {
    Play(*finger1, {At(end1), At(start1)});
    Play(*finger2, {At(end2), At(start2)});
}

void GuideFingerZoom::ZoomOut() const {
    Play(*finger1, {At(start1), At(end1)});
    Play(*finger2, {At(start2), At(end2)});
}
