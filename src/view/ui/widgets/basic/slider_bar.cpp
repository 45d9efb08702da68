/*
 * Keeps a ratio from 0 to 1 and shows it as a fill and a handle position. A drag is turned into a
 * ratio along the track, rounded to a stop and passed to SetRatio, which raises the event. Code
 * that must not trigger listeners uses SetRatioWithoutCall.
 */
#include "view/ui/widgets/basic/slider_bar.h"

#include <algorithm>
#include <cmath>

#include "engine/text/numbers.h"
#include "engine/ui/core/event_trigger.h"

void SliderBar::SetRatio(float ratio) {
    const float before = _currentRatio;
    SetRatioWithoutCall(ratio);
    // Compares after clamping, so pushing past an end raises nothing.
    if (!Miscs::Approximately(before, _currentRatio)) OnRatioChanged.Raise();
}

// Moves the handle by its anchors, so that it stays in place when the track changes its size.
void SliderBar::SetRatioWithoutCall(float ratio) {
    _currentRatio = ratio > 0 ? std::min(ratio, 1.0f) : 0;
    // Only the handle is rounded: with four pages, 0.3 is kept and filled, but the handle stands
    // at 0.25.
    const Vector2 place = {GetPagedValue(_currentRatio, 0, 1), 0.5f};
    SliderBtn->GetRectTransform().SetAnchors({place, place});
    FillImage->SetFillAmount(_currentRatio);
}

void SliderBar::SetEnable(bool enable) {
    _enable = SliderBtn->interactable = enable;
    if (const Ref<Image> image = SliderBtn->GetObject().Get<Image>()) image->raycastTarget = enable;
}

float SliderBar::GetPagedValue(float value, float min, float max) const {
    // An empty range would make the step zero and the division below invalid.
    if (PageCount < 1 || min == max) return value;
    const float step = (max - min) / float(PageCount);
    return min + step * std::nearbyint((value - min) / step);
}

void SliderBar::Created() {
    auto& trigger = *SliderBtn->GetObject().Add<EventTrigger>();
    trigger.onDrag.Listen(*this, [this](const PointerData& pointer) { DragTo(pointer.position); });
    SetRatioWithoutCall(_currentRatio);
}

void SliderBar::DragTo(Vector2 pixel) {
    const RectTransform& track = RectTransform::Of(GetObject());
    const Rect rect = track.GetRect();
    if (_enable && rect.width > 0) SetRatio(GetPagedValue((track.FromScreen(pixel).x - rect.x) / rect.width, 0, 1));
}
