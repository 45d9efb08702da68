#pragma once

#include <optional>

#include "engine/motion/tween.h"
#include "engine/ui/controls/scrollbar.h"

class FrameClock;

// A window on a larger content, which follows a drag, glides on, springs back from its ends and obeys the wheel.
// The content's parent is the viewport, and usually has a Mask.
class ScrollRect : public ElementPart, public PointerHandler {
public:
    bool horizontal = false, vertical = true;

    Event<Vector2> onValueChanged;  // Once in a frame in which it has moved or a size has changed.
    Event<> onBeginDrag, onEndDrag;
    Event<float> onWheel;  // With a listener, the wheel does not scroll the content by itself.

    RectTransform& Content() const { return *_content; }
    RectTransform& Viewport() const;

    // How far the content is scrolled from its left and its top, and how far it can be.
    Vector2 Offset() const;
    Vector2 Range() const;
    void SetOffset(Vector2 offset);

    // From 0 at the left and at the bottom to 1; 0 where all is seen. What is set stays within the ends.
    Vector2 NormalizedPosition() const;
    void SetNormalizedPosition(Vector2 position);

    // The tween is in this component's name, and ends when the player takes over.
    Tween ScrollTo(Vector2 normalizedPosition, float seconds);
    Tween ToEnd(float seconds) { return ScrollTo({1, 0}, seconds); }

    // Of the content, in units a second to the right and up.
    Vector2 Velocity() const { return {-_speed.x, _speed.y}; }

    // A touch that stops a flying list does not press what happens to pass.
    bool LetsTouchIn(Vector2) const override { return !IsFlying(); }
    bool BlocksTouch(Vector2 pixel) const override { return IsFlying() && Viewport().Contains(pixel); }
    bool Takes(PointerEvent event, const PointerData& pointer) const override;
    void OnPointer(PointerEvent event, const PointerData& pointer) override;

private:
    void Created() override;
    void Disabled() override;
    void LateUpdated() override;

    bool Scrolls(Axis axis) const { return axis == Axis::Horizontal ? horizontal : vertical; }
    bool IsFlying() const;
    float WithinEnds(Axis axis, float offset) const;
    Vector2 OffsetAt(Vector2 normalizedPosition) const;
    void Put(Vector2 offset);
    void StopMovement();
    void Drag(Vector2 pixel);
    void Turn(float notches);
    float Glide(Axis axis, float offset, float seconds);
    void Report();

    Ref<RectTransform> _content;
    Ref<Scrollbar> _scrollbar;  // For the vertical, unless it scrolls only sideways.

    const FrameClock* _clock = nullptr;
    std::optional<int> _finger;
    Vector2 _dragStart, _offsetAtDragStart;
    Vector2 _speed, _wheelWay;  // Of the offset; what is left of the wheel's.
    bool _springs = false;      // It was thrown or pulled, and may be beyond an end.
    Tween _scrolling;

    struct Seen {
        Vector2 offset, content, viewport;
        bool operator==(const Seen&) const = default;
    } _reported;

public:
    RECORD(ScrollRect, horizontal, vertical, onValueChanged, onBeginDrag, onEndDrag, _content, _scrollbar)
};
