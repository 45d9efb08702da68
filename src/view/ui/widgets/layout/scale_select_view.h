#pragma once

#include <functional>
#include <span>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/motion/curve.h"
#include "engine/ui/controls/scroll_rect.h"
#include "engine/ui/core/image.h"
#include "engine/ui/layout/linear_layout_group.h"

// Makes a carousel of its object's ScrollRect: items grow towards the middle, the list snaps to one item, which is then
// selected, and dots show which. The items must have the same size, in a centred row or column.
class ScaleSelectView : public Component {
public:
    // The first dot of each direction. The others are copies of it.
    Ref<Image> HorizPageIndicator, VertPageIndicator;
    Ref<Object> HorizPageIndicatorHolder, VertPageIndicatorHolder;
    std::string PageIndicatorNormalColor = "cream_soft", PageIndicatorSelectColor = "accent";

    // The curves are read at 0 in the middle, and at 1 this many pixels away.
    float ScaleDistance = 300;
    Curve ScaleCurve = Curve::Straight({{0, 1}, {1, 0.8f}});
    bool useSizeDeltaCurve = false;
    Curve SizeDeltaWidthCurve = Curve::Straight({{0, 1}}), SizeDeltaHeightCurve = Curve::Straight({{0, 1}});

    float StickTime = 0.1f;
    // A faster fling goes on to the next item even if the old one is still the nearest.
    float TurningThreshold = 500;

    // Calls back at once with `defaultIndex`.
    void Init(int defaultIndex, std::function<void(int)> onCurrentIndexChanged);

    int CurrentSelectIndex() const { return _currentSelectIndex; }
    void SetCurrentSelectIndex(int index, bool animated, bool needCallback);

    bool Interactable() const;
    void SetInteractable(bool interactable);

    // The scroll position from 0 to 1 at which the item is in the middle. 0 if the whole list is visible.
    float NormalizedPositionOf(int index) const;

    RECORD(ScaleSelectView, HorizPageIndicator, VertPageIndicator, HorizPageIndicatorHolder, VertPageIndicatorHolder,
           PageIndicatorNormalColor, PageIndicatorSelectColor, ScaleDistance, ScaleCurve, useSizeDeltaCurve,
           SizeDeltaWidthCurve, SizeDeltaHeightCurve, StickTime, TurningThreshold)

private:
    void Created() override;

    ScrollRect& Scroll() const { return *GetObject().Get<ScrollRect>(); }
    const LinearLayoutGroup& Line() const { return *Scroll().Content().GetObject().Get<LinearLayoutGroup>(); }
    std::span<const Ref<RectTransform>> Items() const { return Scroll().Content().Children(); }
    bool IsHorizontal() const { return Line().Direction() == Axis::Horizontal; }
    float Range() const { return Along(Line().Direction(), Scroll().Range()); }
    float DistanceOf(const RectTransform& item) const;
    int ClosestIndex() const;
    void Settle(int index);
    void EndDrag();
    void ScaleItems();
    void RefreshPageIndicators();

    std::vector<Ref<Image>> _pageIndicators;
    int _currentSelectIndex = -1, _startDragIndex = 0;
    float _range = 0;  // The scroll range when the selected item was centred. A resize changes it.
    std::function<void(int)> _indexChangedCallback;
    std::unordered_map<Ref<RectTransform>, Vector2> _itemSizeDeltaDict;  // The sizes without the curves.
};
