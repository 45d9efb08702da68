/*
 * Resolves the colour lazily: GetColor looks a theme name up when `_tint` is empty and keeps the
 * result, so a colour from SetColor wins until SetThemeColor clears it.
 */
#include "engine/ui/core/graphic.h"

#include "engine/base/scope.h"
#include "engine/ui/paint/theme.h"

Color Graphic::GetColor() const {
    if (!_tint && !_color.empty()) _tint = GetScope().Need<Theme>().ColorOf(_color);
    return _tint ? *_tint : DefaultColor();
}

void Graphic::SetThemeColor(std::string_view name) {
    _color = name;
    _tint.reset();
}

void Graphic::SetAlpha(float alpha) {
    Color color = GetColor();
    color.a = alpha;
    SetColor(color);
}

bool Graphic::BlocksTouch(Vector2 pixel) const {
    return raycastTarget && GetRectTransform().Contains(pixel, touchMargin);
}
