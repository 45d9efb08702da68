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

// Makes a carousel of its object's ScrollRect. The items must have the same size, in a centred row or column.
class ScaleSelectView : public Component {
public:
    // The first dot of the page indicator, for a horizontal and for a vertical list. The other dots are copies of it.
    Ref<Image> HorizPageIndicator, VertPageIndicator;
    Ref<Object> HorizPageIndicatorHolder, VertPageIndicatorHolder;
    std::string PageIndicatorNormalColor = "cream_soft", PageIndicatorSelectColor = "accent";

    // An item's distance from the middle, in pixels, that counts as 1 on the curves' x axis.
    float ScaleDistance = 300;
    Curve ScaleCurve = Curve::Straight({{0, 1}, {1, 0.8f}});
    bool useSizeDeltaCurve = false;
    Curve SizeDeltaWidthCurve = Curve::Straight({{0, 1}}), SizeDeltaHeightCurve = Curve::Straight({{0, 1}});

    float StickTime = 0.1f;
    // A faster fling moves on to the next item, however short it is. In units per second.
    float TurningThreshold = 500;

    // Calls back at once with `defaultIndex`.
    void Init(int defaultIndex, std::function<void(int)> onCurrentIndexChanged);

    int CurrentSelectIndex() const { return _currentSelectIndex; }
    void SetCurrentSelectIndex(int index, bool animated, bool needCallback);

    bool Interactable() const;
    void SetInteractable(bool interactable);

    // The scroll position at which the item is in the middle. 0 is the list's start, 1 its end.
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
    float _range = 0;  // The scroll range when the selected item was last centred. A resize centres the item again.
    std::function<void(int)> _indexChangedCallback;
    std::unordered_map<Ref<RectTransform>, Vector2> _itemSizeDeltaDict;  // Each item's original size.
};
