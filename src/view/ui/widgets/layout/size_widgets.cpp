/*
 * Sizes or scales elements by a label's text, the screen or another element. The components work
 * in the late update, and all but PanelAdaptiveSize first check whether anything has changed.
 * Screen sizes are in pixels and are divided by the canvas scale where an element needs canvas
 * units.
 */
#include "view/ui/widgets/layout/size_widgets.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/base/scope.h"
#include "engine/screen/screen.h"
#include "engine/ui/core/canvas.h"
#include "engine/ui/text/label.h"

namespace {

Vector2 PixelsOfScreen(const Component& component) {
    const Screen& screen = component.GetScope().Need<Screen>();
    return {float(screen.Width()), float(screen.Height())};
}

float CanvasScaleAround(Object& object) {
    // Without a canvas, a unit counts as one pixel.
    const Ref<Canvas> canvas = Canvas::RootOf(object);
    return canvas ? canvas->ScaleFactor() : 1;
}

}  // namespace

void ContentFitterText::Init() {
    _text = GetObject().GetWithin<Label>();
    if (_text) return;
    LogError("No label was found among the children of {}: its ContentFitterText is disabled", GetObject().name);
    SetEnabled(false);
}

void ContentFitterText::Refresh(Ref<RectTransform> source, Ref<Label> text) {
    RectTransform& element = source ? *source : RectTransform::Of(GetObject());
    if (!text) text = _text ? _text : GetObject().GetWithin<Label>();
    // Remembered so that LateUpdated stays idle until the text changes.
    _lastText = text->Text();
    const bool isEmpty = _lastText->empty();
    // An empty text leaves just the padding. Each call passes on the other side's current size, so
    // the height step keeps the new width.
    if (isFitterWidth) element.SetSize({(isEmpty ? 0 : text->PreferredWidth()) + padding.x, element.Size().y});
    if (isFitterHeight) element.SetSize({element.Size().x, (isEmpty ? 0 : text->PreferredHeight()) + padding.y});
}

void ContentFitterText::LateUpdated() {
    // `_lastText` starts without a value, which differs even from an empty text, so the first
    // check always refreshes.
    if (_text && _text->Text() != _lastText) Refresh();
}

void PanelAdaptiveSize::Adapt() {
    RectTransform& element = RectTransform::Of(GetObject());
    // A screen 1920 pixels wide at a canvas scale of 2 is 960 units, so a percentage of 0.5 gives
    // 480. A side with a percentage needs its maximum as well, since the default of 0 would shrink
    // it to nothing.
    const Vector2 screen = PixelsOfScreen(*this) / CanvasScaleAround(GetObject());
    Vector2 size = element.SizeDelta();
    if (widthPercentage > 0) size.x = std::min(widthPercentage * screen.x, maxWidth);
    if (heightPercentage > 0) size.y = std::min(heightPercentage * screen.y, maxHeight);
    element.SetSizeDelta(size);
}

void UISizeSynchronizer::Synchronize() {
    if (!target) return;
    RectTransform& element = RectTransform::Of(GetObject());
    element.SetSize(target->Size());
    element.RebuildLayoutNow();
}

void UISizeSynchronizer::LateUpdated() {
    if (!target) return;
    // The target's size is only up to date after its layout.
    target->RebuildLayoutNow();
    // The tolerance keeps rounding differences from causing a new layout in every frame.
    if (Distance(RectTransform::Of(GetObject()).Size(), target->Size()) >= 0.01f) Synchronize();
}

void PanelScaler::LateUpdated() {
    const Vector2 screen = PixelsOfScreen(*this);
    if (screen == _lastUpdateSize) return;
    RectTransform& panel = RectTransform::Of(GetObject());
    panel.RebuildLayoutNow();
    // Leaves before the screen size is stored, so an empty panel is tried again in the next frame
    // and never divides by zero below.
    if (panel.GetRect().IsEmpty()) return;
    _lastUpdateSize = screen;

    const Edges margins = {leftSpaceRatio * screen.x, upSpaceRatio * screen.y, rightSpaceRatio * screen.x,
                           downSpaceRatio * screen.y};
    const Rect free = margins.Inside({0, 0, screen.x, screen.y});
    // The smaller ratio makes both sides fit. A screen of 1000 by 500 with margins of 0.1 leaves
    // 800 by 400, so a panel of 400 by 400 gets min(2, 1) = 1 at a canvas scale of 1.
    const float scale =
        std::min(free.width / panel.Size().x, free.height / panel.Size().y) / CanvasScaleAround(GetObject());
    GetObject().SetPosition({free.Center().x, free.Center().y, 0});
    GetObject().SetLocalScale({scale, scale, scale});
}
