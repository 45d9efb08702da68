/*
 * Lets the images of a scroll list catch touches only while there is something to scroll. The
 * images are collected once at the start, and later scroll changes switch them together.
 */
#include "view/ui/widgets/layout/scrollview_auto_raycast.h"

void ScrollviewAutoRaycast::Started() {
    _scrollRect = GetObject().Get<ScrollRect>();
    Collect(GetObject());
    _scrollRect->onValueChanged.Listen(*this, [this](Vector2) { Check(); });
    _scrollRect->Content().RebuildLayoutNow();
    Check();
}

void ScrollviewAutoRaycast::Collect(Object& object) {
    const Ref<Image> image = object.Get<Image>();
    if (image && image->raycastTarget) _raycastTargets.push_back(image);
    // The content's own image is included, but its children keep their setting.
    if (&object == &_scrollRect->Content().GetObject()) return;
    for (const Ref<Object>& child : object.Children()) Collect(*child);
}

void ScrollviewAutoRaycast::Check() {
    const bool scrolls = _scrollRect->Range() != Vector2{};
    for (const Ref<Image>& image : _raycastTargets) {
        if (image) image->raycastTarget = scrolls;
    }
}
