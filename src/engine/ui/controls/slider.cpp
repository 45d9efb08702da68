/*
 * Maps a horizontal pointer position to a number and shows it by a fill and a handle. Pointer
 * input goes through MoveTo to SetValue, which rounds, clamps and redraws through
 * SetValueWithoutNotify before it notifies.
 */
#include "engine/ui/controls/slider.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/core/pointers.h"
#include "engine/ui/core/ui_tweens.h"

void Slider::SetValue(float value) {
    const float before = _value;
    SetValueWithoutNotify(value);
    // Compares the stored values, so a drag that stays within the same whole number raises
    // nothing.
    if (_value != before) onValueChanged.Raise(float(_value));
}

void Slider::SetValueWithoutNotify(float value) {
    // Rounds before clamping, so a limit that is not whole can still be the result.
    _value = std::max(_minValue, std::min(_wholeNumbers ? std::nearbyint(value) : value, _maxValue));
    // An empty range would divide by zero.
    const float part = _maxValue > _minValue ? (_value - _minValue) / (_maxValue - _minValue) : 0;
    if (_fill) _fill->SetFillAmount(part);
    if (_handle) _handle->SetAnchors({{part, 0.5f}, {part, 0.5f}});
}

bool Slider::Takes(PointerEvent event, const PointerData& pointer) const {
    if (event != PointerEvent::BeginDrag) return event != PointerEvent::Wheel;
    return interactable && Pointers::IsDragFor(GetObject(), Axis::Horizontal, pointer);
}

void Slider::OnPointer(PointerEvent event, const PointerData& pointer) {
    // The base must count the press first, because IsPressed is read below.
    Selectable::OnPointer(event, pointer);
    if (_handle && (event == PointerEvent::Down || event == PointerEvent::Up)) {
        UiTweens::Scale(*_handle, IsPressed() && interactable ? 1.15f : 1, 0.08f);
    }
    if (!interactable) return;
    // A press moves the slider at once, unless it may still become a drag that scrolls a list.
    const bool isSure = event == PointerEvent::Down && Takes(PointerEvent::BeginDrag, pointer);
    // A press that is not sure moves the slider only when it becomes a Click or a Drag.
    if (isSure || event == PointerEvent::Drag || event == PointerEvent::Click) MoveTo(pointer.position);
    if (event == PointerEvent::EndDrag) Sound(sound);
}

void Slider::MoveTo(Vector2 pixel) {
    const RectTransform& track = _handle ? *_handle->Parent() : GetRectTransform();
    const Rect rect = track.GetRect();
    // With a track from -100 to 100 and values from 0 to 20, a pointer at x = 50 gives 0.75 and so
    // 15. SetValue clamps positions beyond the ends.
    if (rect.width > 0) SetValue(Lerp(_minValue, _maxValue, (track.FromScreen(pixel).x - rect.x) / rect.width));
}
