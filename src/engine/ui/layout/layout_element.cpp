/*
 * Applies an element's own limits to its measured extent. The maximum comes last, so it wins over
 * a larger minimum.
 */
#include "engine/ui/layout/layout_element.h"

#include <algorithm>

void LayoutElement::Limit(Axis axis, Extent& extent) const {
    if (Along(axis, min) > 0) extent.min = Along(axis, min);
    if (Along(axis, flexible) > 0) extent.flexible = Along(axis, flexible);
    if (const float most = Along(axis, max); most > 0) {
        extent.min = std::min(extent.min, most);
        extent.preferred = std::min(extent.preferred, most);
    }
}
