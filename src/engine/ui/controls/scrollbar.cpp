/*
 * Sizes and places a scrollbar's handle and turns presses and drags on the track into places from
 * 0 to 1. Show stores the state that Amend and OnPointer later read. A drag only raises onDragged:
 * the handle moves when Show is called with the new place.
 */
#include "engine/ui/controls/scrollbar.h"

#include <algorithm>

namespace {

constexpr float ShortestHandle = 32;
constexpr float HalfALine = 10;  // The mark for more content appears only if more than this is hidden below.

}  // namespace

void Scrollbar::Show(float place, float partSeen) {
    _place = std::clamp(place, 0.0f, 1.0f);
    _partSeen = partSeen;
    Vector2 size = GetRectTransform().Size();
    float& length = Along(Direction(), size);
    // The whole content measures length / partSeen. For a track of 200, a quarter seen and place
    // 0.5, it is 800, so 600 are hidden and 300 of them below. This must run before the next line,
    // which changes `length` and, through the reference, `size`.
    const float below = (1 - _place) * (length / partSeen - length);
    // The outer min keeps the handle inside a track that is shorter than ShortestHandle.
    length = std::min(std::max(length * partSeen, ShortestHandle), length);
    _handle->SetAnchors(Anchors::Of(Anchor::TopLeft));
    _handle->SetPivot({0, 1});
    _handle->SetSizeDelta(size);
    // Travel reads the handle's size, so the new size must be set first.
    const float offset = _place * Travel();
    _handle->SetAnchoredPosition(Direction() == Axis::Horizontal ? Vector2{offset, 0} : Vector2{0, -offset});
    if (const Ref<Object> more = GetObject().Child("more")) more->SetActive(below > HalfALine);
}

void Scrollbar::Amend(ElementState& state) const {
    if (_partSeen < 1) return;
    state.opacity = 0;
    state.blocksRaycasts = false;
}

bool Scrollbar::Takes(PointerEvent event, const PointerData&) const {
    return event == PointerEvent::Down || event == PointerEvent::BeginDrag || event == PointerEvent::Drag;
}

void Scrollbar::OnPointer(PointerEvent event, const PointerData& pointer) {
    // A handle that fills the track has no room to move, and the division below would fail.
    if (Travel() <= 0) return;
    if (event == PointerEvent::Down) {
        const float length = Along(Direction(), _handle->Size());
        _grip = OffsetOf(pointer.position) - _place * Travel();
        // A press beside the handle grabs it by its middle. With a travel of 150 and a handle of
        // 50 at place 0, a press at 100 gives (100 - 25) / 150 = 0.5.
        if (_grip < 0 || _grip > length) _grip = length / 2;
    }
    onDragged.Raise(std::clamp((OffsetOf(pointer.position) - _grip) / Travel(), 0.0f, 1.0f));
}

Axis Scrollbar::Direction() const {
    const Vector2 size = GetRectTransform().Size();
    return size.x > size.y ? Axis::Horizontal : Axis::Vertical;
}

float Scrollbar::Travel() const { return Along(Direction(), GetRectTransform().Size() - _handle->Size()); }

float Scrollbar::OffsetOf(Vector2 pixel) const {
    const Rect track = GetRectTransform().GetRect();
    const Vector2 point = GetRectTransform().FromScreen(pixel);
    // The y axis points up, so a vertical offset is counted down from the upper edge.
    return Direction() == Axis::Horizontal ? point.x - track.x : track.Max().y - point.y;
}
