/*
 * Fits a root canvas to the screen and registers canvases as separate trees for drawing and hit
 * tests. CoverScreen runs at creation, in each update and after a change of the scaling settings,
 * so it follows the screen's size.
 */
#include "engine/ui/core/canvas.h"

#include <algorithm>
#include <cmath>

#include "engine/base/scope.h"
#include "engine/screen/screen.h"
#include "engine/ui/core/canvases.h"

Ref<Canvas> Canvas::Around(Object& object) {
    for (Ref<Object> above = object; above; above = above->Parent()) {
        if (const Ref<Canvas> canvas = above->Get<Canvas>()) return canvas;
    }
    return {};
}

Ref<Canvas> Canvas::RootOf(Object& object) {
    // Asks the parent first, so the outermost canvas wins.
    const Ref<Canvas> outer = object.Parent() ? RootOf(*object.Parent()) : Ref<Canvas>();
    return outer ? outer : object.Get<Canvas>();
}

void Canvas::SetSortingOrder(int order) {
    _sortingOrder = order;
    // Adding the canvas again moves it to its new order. A disabled one is added with that order
    // when it is enabled.
    if (IsEnabled() && GetObject().IsActive()) Enabled();
}

void Canvas::SetReferenceResolution(Vector2 size) {
    _referenceResolution = size;
    CoverScreen();
}

void Canvas::SetMatchWidthOrHeight(std::optional<float> match) {
    _matchWidthOrHeight = match;
    CoverScreen();
}

void Canvas::Enabled() { GetScope().Need<Canvases>().Add(GetRectTransform(), _sortingOrder); }

void Canvas::Disabled() { GetScope().Need<Canvases>().Remove(GetRectTransform()); }

void Canvas::CoverScreen() {
    RectTransform& element = GetRectTransform();
    // A canvas below another element keeps the size and scale it has there.
    if (element.Parent()) return;
    const Screen& screen = GetScope().Need<Screen>();
    // At least one pixel, so that the scale is never zero in the divisions below.
    const Vector2 pixels = {float(std::max(screen.Width(), 1)), float(std::max(screen.Height(), 1))};
    const float byWidth = pixels.x / std::max(_referenceResolution.x, 1.0f);
    // With a screen of 5120 by 720 and the default reference, the scales are 4 and 1. A match of
    // 0.5 gives 4 * (1 / 4)^0.5 = 2, and nullopt gives 1.
    const float byHeight = pixels.y / std::max(_referenceResolution.y, 1.0f);
    // Interpolates between the two scales geometrically, not linearly.
    const float scale = _matchWidthOrHeight ? byWidth * std::pow(byHeight / byWidth, *_matchWidthOrHeight)
                                            : std::min(byWidth, byHeight);
    // Size times scale gives the screen again: at scale 2, 5120 by 720 pixels are 2560 by 360
    // units.
    element.SetSizeDelta({pixels.x / scale, pixels.y / scale});
    element.SetAnchoredPosition(pixels / 2);
    GetObject().SetLocalScale({scale, scale, scale});
}
