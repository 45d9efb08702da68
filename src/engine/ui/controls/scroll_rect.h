#pragma once

#include <optional>

#include "engine/motion/tween.h"
#include "engine/ui/controls/scrollbar.h"

class FrameClock;

// A window onto larger content, which follows drags and the wheel.
class ScrollRect : public ElementPart, public PointerHandler {
public:
    bool horizontal = false, vertical = true;

    Event<Vector2> onValueChanged;  // Raised once in each frame in which the content has moved or a size has changed.
    Event<> onBeginDrag, onEndDrag;
    Event<float> onWheel;  // If it has listeners, the wheel does not scroll the content.

    RectTransform& Content() const { return *_content; }
    RectTransform& Viewport() const;  // The content's parent.

    // How far the content is scrolled from its left and its top.
    Vector2 Offset() const;
    // How far the content can be scrolled.
    Vector2 Range() const;
    void SetOffset(Vector2 offset);

    // From 0 at the left and the bottom to 1. 0 if everything is visible. New positions are clamped.
    Vector2 NormalizedPosition() const;
    void SetNormalizedPosition(Vector2 position);

    // Scroll to a position within `seconds`. The tween ends early if the player scrolls.
    Tween ScrollTo(Vector2 normalizedPosition, float seconds);
    Tween ToEnd(float seconds) { return ScrollTo({1, 0}, seconds); }

    // The content's velocity during a drag and the glide after it, in units per second: x to the right, y up.
    Vector2 Velocity() const { return {-_speed.x, _speed.y}; }

    // A touch that stops a fast list does not press the control under the finger.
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
    Ref<Scrollbar> _scrollbar;  // Vertical, unless the content only scrolls sideways.

    const FrameClock* _clock = nullptr;
    std::optional<int> _finger;
    Vector2 _dragStart, _offsetAtDragStart;
    Vector2 _speed, _wheelWay;  // `_wheelWay` is the distance that the wheel still has to scroll.
    bool _springs = false;      // True from the end of a drag until the content rests.
    Tween _scrolling;

    struct Seen {
        Vector2 offset, content, viewport;
        bool operator==(const Seen&) const = default;
    } _reported;

public:
    RECORD(ScrollRect, horizontal, vertical, onValueChanged, onBeginDrag, onEndDrag, _content, _scrollbar)
};
