/*
 * Turns a scroll list into a selector that brings one item to the middle, scales the items by
 * their distance from it and marks the selection with dots. Init, the end of a drag and the wheel
 * all lead to SetCurrentSelectIndex, which scrolls, calls back and then stores the index. While
 * the list scrolls, the items and dots are refreshed, and a changed scroll range centres the
 * selection again. Items are read from the content's children at each use, so no list of them has
 * to be kept in step.
 */
#include "view/ui/widgets/layout/scale_select_view.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/ui/core/canvas_group.h"

namespace {

// The colour is not copied, because RefreshPageIndicators sets it on every dot.
Ref<Image> CopyOfDot(const Image& dot, Object& holder) {
    const Ref<Image> copy = holder.AddChild(dot.GetObject().name)->Add<Image>();
    copy->SetSprite(dot.GetSprite());
    copy->raycastTarget = dot.raycastTarget;
    copy->GetRectTransform().SetPlacement(Anchor::Center, {}, dot.GetRectTransform().SizeDelta());
    return copy;
}

}  // namespace

void ScaleSelectView::Init(int defaultIndex, std::function<void(int)> onCurrentIndexChanged) {
    // With -1, a default index from 0 up counts as a change, so the callback runs even if that
    // item was selected before.
    _currentSelectIndex = -1;
    // Also empties the map, so that ScaleItems records the sizes afresh.
    for (const auto& [item, size] : std::exchange(_itemSizeDeltaDict, {})) {
        if (item) item->SetSizeDelta(size);  // Restores the size, or the curves would apply twice.
    }
    _indexChangedCallback = std::move(onCurrentIndexChanged);
    SetCurrentSelectIndex(defaultIndex, false, true);
}

void ScaleSelectView::SetCurrentSelectIndex(int index, bool animated, bool needCallback) {
    // The range and the item sizes read below depend on a finished layout.
    Scroll().Content().RebuildLayoutNow();
    // Stored before scrolling, or the scroll listener would take the new range for a resize and go
    // back to the old index.
    _range = Range();
    if (!Items().empty()) {
        const float along = NormalizedPositionOf(index);
        // The vertical position runs the other way, so the first item of a column is near 1.
        const Vector2 position = {along, 1 - along};
        animated ? void(Scroll().ScrollTo(position, StickTime)) : Scroll().SetNormalizedPosition(position);
    }
    // The callback runs before the index is stored, so CurrentSelectIndex still returns the old
    // one inside it.
    if (needCallback && index != _currentSelectIndex && _indexChangedCallback) {
        const auto callback = _indexChangedCallback;  // A copy, because the callback may call Init, which replaces it.
        callback(index);
    }
    _currentSelectIndex = index;
    ScaleItems();
    RefreshPageIndicators();
}

bool ScaleSelectView::Interactable() const { return CanvasGroup::Of(GetObject()).blocksRaycasts; }

void ScaleSelectView::SetInteractable(bool interactable) { CanvasGroup::Of(GetObject()).blocksRaycasts = interactable; }

float ScaleSelectView::NormalizedPositionOf(int index) const {
    const float range = Range();
    if (range <= 0 || Items().empty()) return 0;
    const float step = Along(Line().Direction(), Items()[0]->Size()) + Line().Spacing();
    // Three items of 100 with a spacing of 20 give a step of 120. With a range of 240, they are at
    // 0, 0.5 and 1. The result is not clamped: a range of 200 puts the first at -0.1.
    return 0.5f + step * (float(index) - float(Items().size() - 1) / 2) / range;
}

void ScaleSelectView::Created() {
    Scroll().onValueChanged.Listen(*this, [this](Vector2) {
        // Before the first selection the index is -1, and there is nothing to centre again. A
        // resize keeps the selection, so it needs neither animation nor callback.
        const bool isResized = _currentSelectIndex >= 0 && Range() != _range;
        if (isResized) return SetCurrentSelectIndex(_currentSelectIndex, false, false);
        ScaleItems();
        RefreshPageIndicators();
    });
    Scroll().onBeginDrag.Listen(*this, [this] { _startDragIndex = ClosestIndex(); });
    Scroll().onEndDrag.Listen(*this, [this] { EndDrag(); });
    Scroll().onWheel.Listen(*this, [this](float notches) { Settle(_currentSelectIndex + (notches > 0 ? 1 : -1)); });
}

float ScaleSelectView::DistanceOf(const RectTransform& item) const {
    // Measured on the screen, so the current scroll position is included.
    const Vector2 way = item.ToScreen({}) - Scroll().GetRectTransform().WorldRect().Center();
    return std::abs(Along(Line().Direction(), way));
}

int ScaleSelectView::ClosestIndex() const {
    const auto items = Items();
    const auto distance = [this](const Ref<RectTransform>& item) { return DistanceOf(*item); };
    // An empty list gives 0, and of two equally close items the first one wins.
    return int(std::ranges::min_element(items, {}, distance) - items.begin());
}

void ScaleSelectView::Settle(int index) {
    if (!Items().empty()) SetCurrentSelectIndex(std::clamp(index, 0, int(Items().size()) - 1), true, true);
}

void ScaleSelectView::EndDrag() {
    if (Range() <= 0) return;  // The whole list is visible.
    const int closest = ClosestIndex();
    // The vertical speed is negated, so that a negative speed means the next item in both
    // directions.
    const float speed = IsHorizontal() ? Scroll().Velocity().x : -Scroll().Velocity().y;
    // A fling turns only if the drag itself has not changed the closest item. From item 2, a speed
    // of -600 leads to item 3, while -400 settles on item 2 again.
    const bool turns = closest == _startDragIndex && std::abs(speed) > TurningThreshold;
    Settle(turns ? closest + (speed < 0 ? 1 : -1) : closest);
}

void ScaleSelectView::ScaleItems() {
    for (const Ref<RectTransform>& item : Items()) {
        // The lower limit of 1 avoids a division by zero. By default, an item 150 pixels away gets
        // 0.5 and so a scale of 0.9.
        const float away = DistanceOf(*item) / std::max(ScaleDistance, 1.0f);
        const float scale = ScaleCurve.At(away);
        item->GetObject().SetLocalScale({scale, scale, scale});
        if (!useSizeDeltaCurve) continue;
        // Keeps the size that was recorded first, so the curve applies to the original and not to
        // its own last result.
        Vector2 size = _itemSizeDeltaDict.try_emplace(item, item->SizeDelta()).first->second;
        IsHorizontal() ? size.y *= SizeDeltaHeightCurve.At(away) : size.x *= SizeDeltaWidthCurve.At(away);
        item->SetSizeDelta(size);
    }
}

void ScaleSelectView::RefreshPageIndicators() {
    const Ref<Image> first = IsHorizontal() ? HorizPageIndicator : VertPageIndicator;
    if (!first) return;
    if (HorizPageIndicatorHolder) HorizPageIndicatorHolder->SetActive(IsHorizontal());
    if (VertPageIndicatorHolder) VertPageIndicatorHolder->SetActive(!IsHorizontal());
    Object& holder = *(IsHorizontal() ? HorizPageIndicatorHolder : VertPageIndicatorHolder);

    const size_t count = Items().size();
    if (_pageIndicators.empty()) _pageIndicators.push_back(first);
    while (_pageIndicators.size() < count) _pageIndicators.push_back(CopyOfDot(*first, holder));
    for (size_t index = 0; index < _pageIndicators.size(); ++index) {
        Image& dot = *_pageIndicators[index];
        // Surplus dots are hidden and kept for reuse: when 5 items become 3, the last two dots go
        // dark but stay in the list.
        dot.GetObject().SetActive(index < count);
        dot.SetThemeColor(int(index) == _currentSelectIndex ? PageIndicatorSelectColor : PageIndicatorNormalColor);
    }
}
