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

// Makes a carousel of its object's ScrollRect: items grow towards the middle, the list snaps to one, which is then the
// selected one, and dots tell which. The items are of one size, in the middle of a row or a column.
class ScaleSelectView : public Component {
public:
    // Each is the first dot, of which the others are copies.
    Ref<Image> HorizPageIndicator, VertPageIndicator;
    Ref<Object> HorizPageIndicatorHolder, VertPageIndicatorHolder;
    std::string PageIndicatorNormalColor = "cream_soft", PageIndicatorSelectColor = "accent";

    // The curves are read at 0 in the middle, and at 1 this many pixels away.
    float ScaleDistance = 300;
    Curve ScaleCurve = Curve::Straight({{0, 1}, {1, 0.8f}});
    bool useSizeDeltaCurve = false;
    Curve SizeDeltaWidthCurve = Curve::Straight({{0, 1}}), SizeDeltaHeightCurve = Curve::Straight({{0, 1}});

    float StickTime = 0.1f;
    float TurningThreshold = 500;  // A faster fling goes on to the next item, however short it was.

    // The callback hears of the first index at once.
    void Init(int defaultIndex, std::function<void(int)> onCurrentIndexChanged);

    int CurrentSelectIndex() const { return _currentSelectIndex; }
    void SetCurrentSelectIndex(int index, bool animated, bool needCallback);

    bool Interactable() const;
    void SetInteractable(bool interactable);

    // From the list's beginning, where the item would be in the middle; 0 when all is seen.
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
    float _range = 0;  // As the selected item came into the middle. It changes with the window.
    std::function<void(int)> _indexChangedCallback;
    std::unordered_map<Ref<RectTransform>, Vector2> _itemSizeDeltaDict;  // Before the curves.
};
