/*
 * Looks up the element's RectTransform on first use and keeps it for later calls.
 */
#include "engine/ui/core/element_part.h"

#include "engine/ui/core/rect_transform.h"

RectTransform& ElementPart::GetRectTransform() const {
    if (!_rectTransform) _rectTransform = RectTransform::Of(GetObject());
    return *_rectTransform;
}
