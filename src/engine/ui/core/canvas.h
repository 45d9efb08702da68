#pragma once

#include <optional>

#include "engine/ui/core/rect_transform.h"

// The root of a tree of elements, which covers the screen.
// A canvas below another one is a normal element with its own sorting order.
class Canvas : public ElementPart {
public:
    // The nearest canvas on the object or above it.
    static Ref<Canvas> Around(Object& object);
    // The outermost canvas on the object or above it.
    static Ref<Canvas> RootOf(Object& object);

    // Pixels for each unit.
    float ScaleFactor() const { return GetObject().Scale().x; }

    // Higher orders are in front.
    int SortingOrder() const { return _sortingOrder; }
    void SetSortingOrder(int order);

    Vector2 ReferenceResolution() const { return _referenceResolution; }
    void SetReferenceResolution(Vector2 size);

    // 0 keeps the reference width, 1 the reference height. Nullopt fits both into the screen.
    std::optional<float> MatchWidthOrHeight() const { return _matchWidthOrHeight; }
    void SetMatchWidthOrHeight(std::optional<float> match);

    bool StandsApart() const override { return true; }

private:
    void Created() override { CoverScreen(); }
    void Enabled() override;
    void Updated() override { CoverScreen(); }
    void Disabled() override;

    void CoverScreen();

    int _sortingOrder = 0;
    Vector2 _referenceResolution = {1280, 720};
    std::optional<float> _matchWidthOrHeight;

public:
    RECORD(Canvas, _sortingOrder, _referenceResolution, _matchWidthOrHeight)
};
