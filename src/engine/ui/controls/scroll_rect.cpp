/*
 * Moves content within a viewport by drags, the wheel, tweens and the glide after a drag. Pointer
 * events move the content directly or leave a speed or a distance behind, which LateUpdated works
 * off through Glide unless a finger or a tween is in control. Each of these ways ends in Put, the
 * one place that writes the content's position, and Report then tells the listeners once per
 * frame. Offsets grow to the right and downwards while positions grow upwards, so x and y take
 * opposite signs in conversions.
 */
#include "engine/ui/controls/scroll_rect.h"

#include <algorithm>
#include <cmath>

#include "engine/base/scope.h"
#include "engine/motion/tweens.h"
#include "engine/time/frame_clock.h"
#include "engine/ui/core/pointers.h"

namespace {

// Lengths are in canvas units. Rates are those of an exponential decay, per second.
constexpr float GlideRate = 2.5f, OverrunRate = 30, SpringRate = 14, WheelRate = 20, SpeedMemoryRate = 25;
// A decaying speed never reaches 0, so Glide cuts it off below StopSpeed. Above FlyingSpeed, a
// touch stops the content instead of reaching a control.
constexpr float StopSpeed = 10, FlyingSpeed = 300;
constexpr float WheelNotch = 90;
constexpr float CloseEnough = 0.25f;

// The share that is left after a time. Two short frames leave the same share as one long frame, so
// the motion hardly depends on the frame rate.
float LeftAfter(float rate, float seconds) { return std::exp(-rate * seconds); }

// How far the content follows a pull beyond its end: never further than the viewport's length.
float Rubbery(float pull, float viewport) { return viewport * pull / (std::abs(pull) + 2 * std::max(viewport, 1.0f)); }

}  // namespace

RectTransform& ScrollRect::Viewport() const { return _content->Parent() ? *_content->Parent() : GetRectTransform(); }

Vector2 ScrollRect::Offset() const {
    const Rect window = Viewport().GetRect(), content = _content->GetRect();
    const Vector3 position = _content->GetObject().LocalPosition();
    return {window.x - (position.x + content.x), position.y + content.Max().y - window.Max().y};
}

Vector2 ScrollRect::Range() const {
    const Vector2 excess = _content->Size() - Viewport().Size();
    // A tiny excess, such as one from rounding, does not count as scrollable.
    return {excess.x > CloseEnough ? excess.x : 0, excess.y > CloseEnough ? excess.y : 0};
}

void ScrollRect::SetOffset(Vector2 offset) {
    // Otherwise a glide or a tween would carry the content away again in the next frames.
    StopMovement();
    _content->RebuildLayoutNow();
    Put({WithinEnds(Axis::Horizontal, offset.x), WithinEnds(Axis::Vertical, offset.y)});
}

Vector2 ScrollRect::NormalizedPosition() const {
    const Vector2 offset = Offset(), range = Range();
    return {range.x > 0 ? offset.x / range.x : 0, range.y > 0 ? 1 - offset.y / range.y : 0};
}

void ScrollRect::SetNormalizedPosition(Vector2 position) {
    // OffsetAt needs the current size of the content, before SetOffset does its own rebuild.
    _content->RebuildLayoutNow();
    SetOffset(OffsetAt(position));
}

Tween ScrollRect::ScrollTo(Vector2 normalizedPosition, float seconds) {
    StopMovement();
    const auto step = [this, from = Offset(), normalizedPosition](float part) {
        _content->RebuildLayoutNow();  // Updates the content's size, which may change during the tween.
        Put(Lerp(from, OffsetAt(normalizedPosition), part));
    };
    return _scrolling = GetScope().Need<Tweens>().Run(*this, 0.0f, 1, seconds, step).Unscaled();
}

void ScrollRect::StopMovement() {
    _speed = _wheelWay = {};
    _scrolling.Kill();
}

bool ScrollRect::Takes(PointerEvent event, const PointerData& pointer) const {
    switch (event) {
        case PointerEvent::Down:
            return IsFlying();
        case PointerEvent::BeginDrag:
            return (horizontal && vertical) || std::ranges::any_of(BothAxes, [&](Axis axis) {
                       return Scrolls(axis) && Pointers::IsDragFor(GetObject(), axis, pointer);
                   });
        case PointerEvent::Drag:
        case PointerEvent::EndDrag:
            // Other fingers are ignored during a drag. Without a drag `_finger` is empty and
            // equals no finger.
            return _finger == pointer.finger;
        case PointerEvent::Wheel:
            return Range() != Vector2{} || !Pointers::TakerOf(event, GetObject().Parent(), pointer);
        default:
            return false;
    }
}

void ScrollRect::OnPointer(PointerEvent event, const PointerData& pointer) {
    if (event == PointerEvent::Down) StopMovement();
    if (event == PointerEvent::Wheel && !_finger) Turn(pointer.wheel);
    if (event == PointerEvent::Drag) Drag(pointer.position);
    if (event == PointerEvent::BeginDrag && !_finger) {
        StopMovement();
        _finger = pointer.finger;
        // Starts at the press, so that the content makes up for the way the finger went before the
        // drag was recognised.
        _dragStart = Viewport().FromScreen(pointer.pressPosition);
        _offsetAtDragStart = Offset();
        onBeginDrag.Raise();
    }
    if (event == PointerEvent::EndDrag) {
        _finger.reset();
        // Lets Glide bring overpulled content back gradually. Without it, the content would jump
        // to its end in the next frame.
        _springs = true;
        onEndDrag.Raise();
    }
}

void ScrollRect::Created() {
    _clock = &GetScope().Need<FrameClock>();
    if (!_scrollbar) return;
    _scrollbar->onDragged.Listen(*this, [this](float place) {
        SetOffset(vertical ? Vector2{Offset().x, place * Range().y} : Vector2{place * Range().x, Offset().y});
    });
}

void ScrollRect::Disabled() {
    _finger.reset();
    _speed = _wheelWay = {};
}

void ScrollRect::LateUpdated() {
    _content->RebuildLayoutNow();
    const float seconds = _clock->UnscaledDeltaTime();
    const Vector2 offset = Offset();
    if (_finger) {
        // A frame without duration would divide by 0. Otherwise the measured speed is blended with
        // the old one: at 1/60 s, exp(-25 / 60) = 0.66 of the old speed remains, which evens out
        // jerky frames.
        if (seconds > 0)
            _speed = Lerp((offset - _reported.offset) / seconds, _speed, LeftAfter(SpeedMemoryRate, seconds));
    } else if (!_scrolling.Active()) {
        const Vector2 next = {Glide(Axis::Horizontal, offset.x, seconds), Glide(Axis::Vertical, offset.y, seconds)};
        _springs = _springs && (next != offset || _speed != Vector2{});
        Put(next);
    }
    Report();
}

bool ScrollRect::IsFlying() const { return !_finger && Length(_speed) > FlyingSpeed; }

// Limits an offset to the ends of the content. Content smaller than the viewport is placed by its pivot.
float ScrollRect::WithinEnds(Axis axis, float offset) const {
    const float excess = Along(axis, _content->Size() - Viewport().Size());
    if (excess > 0) return std::clamp(offset, 0.0f, excess);
    // The excess is negative or 0 here: at -100, a pivot at the top gives the offset 0 and a pivot
    // in the middle gives -50, which centres the content.
    return excess * (axis == Axis::Horizontal ? _content->Pivot().x : 1 - _content->Pivot().y);
}

Vector2 ScrollRect::OffsetAt(Vector2 normalizedPosition) const {
    return {WithinEnds(Axis::Horizontal, normalizedPosition.x * Range().x),
            WithinEnds(Axis::Vertical, (1 - normalizedPosition.y) * Range().y)};
}

void ScrollRect::Put(Vector2 offset) {
    const Vector2 now = Offset();
    // A larger offset moves the content to the left or up. Callers may pass both axes, as one that
    // is switched off stays put.
    const Vector2 way = {horizontal ? now.x - offset.x : 0, vertical ? offset.y - now.y : 0};
    if (Length(way) > 0.001f) _content->SetAnchoredPosition(_content->AnchoredPosition() + way);
}

void ScrollRect::Drag(Vector2 pixel) {
    // Measures from the start of the drag, not from the last event, so that moving the finger back
    // also undoes the rubbery part.
    const Vector2 way = Viewport().FromScreen(pixel) - _dragStart;
    Vector2 offset = _offsetAtDragStart + Vector2{-way.x, way.y};
    for (const Axis axis : BothAxes) {
        const float within = WithinEnds(axis, Along(axis, offset));
        // Only the part beyond the end is damped: a pull of 200 in a viewport of 400 moves the
        // content by 400 * 200 / (200 + 800) = 80.
        Along(axis, offset) = within + Rubbery(Along(axis, offset) - within, Along(axis, Viewport().Size()));
    }
    Put(offset);
}

void ScrollRect::Turn(float notches) {
    if (onWheel.HasListeners()) return onWheel.Raise(notches);
    const Axis axis = vertical ? Axis::Vertical : Axis::Horizontal;
    const float offset = Along(axis, Offset());
    // Adds the way that is still left, so that quick notches add up: with 30 left, one more notch
    // aims 120 further, but not beyond the end.
    const float aim = WithinEnds(axis, offset + Along(axis, _wheelWay) + notches * WheelNotch);
    // Clears `_wheelWay` too, so it must come after the sum above and before the new value.
    StopMovement();
    Along(axis, _wheelWay) = aim - offset;
}

float ScrollRect::Glide(Axis axis, float offset, float seconds) {
    if (!Scrolls(axis)) return offset;
    float& speed = Along(axis, _speed);
    float& wheelWay = Along(axis, _wheelWay);
    const float wheelLeft = std::abs(wheelWay) < CloseEnough ? 0 : wheelWay * LeftAfter(WheelRate, seconds);
    // Brakes much harder once the content is beyond its end.
    const float rate = WithinEnds(axis, offset) == offset ? GlideRate : OverrunRate;
    const float speedLeft = speed * LeftAfter(rate, seconds);
    // The exact distance covered while the speed decays: from 1000 to 500 at a rate of 2.5, it is
    // 500 / 2.5 = 200.
    offset += (wheelWay - wheelLeft) + (speed - speedLeft) / rate;
    wheelWay = wheelLeft;
    speed = std::abs(speedLeft) < StopSpeed ? 0 : speedLeft;

    const float within = WithinEnds(axis, offset);
    // Without the spring nothing stays beyond the end, for example when the content has shrunk.
    const float beyond = _springs ? (offset - within) * LeftAfter(SpringRate, seconds) : 0;
    return std::abs(beyond) < CloseEnough ? within : within + beyond;
}

void ScrollRect::Report() {
    const Seen seen = {Offset(), _content->Size(), Viewport().Size()};
    // Compares sizes as well as the offset, because they change the range and the scrollbar even
    // if nothing moves.
    if (seen == _reported) return;
    _reported = seen;
    if (_scrollbar) {
        const Axis axis = vertical ? Axis::Vertical : Axis::Horizontal;
        const float range = Along(axis, Range());
        // A viewport of 400 over content of 1000 gives the bar a size of 0.4. Without a range it
        // fills its whole track.
        _scrollbar->Show(range > 0 ? Along(axis, seen.offset) / range : 0,
                         range > 0 ? Along(axis, seen.viewport) / Along(axis, seen.content) : 1);
    }
    onValueChanged.Raise(NormalizedPosition());
}
