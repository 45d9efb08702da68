#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/math/color.h"
#include "engine/ui/core/rect_transform.h"

// What an element shows: classes derived from it override Paint. It has a colour, and may catch pointers.
// By itself it shows nothing, and is an area to touch.
class Graphic : public ElementPart {
public:
    bool raycastTarget = true;
    float touchMargin = 0;  // How far around its rectangle it is still hit.

    Color GetColor() const;
    void SetColor(Color color) { _tint = color; }
    void SetThemeColor(std::string_view name);
    float Alpha() const { return GetColor().a; }
    void SetAlpha(float alpha);

    bool BlocksTouch(Vector2 pixel) const override;

protected:
    // Until a colour is set or named. Asked each time.
    virtual Color DefaultColor() const { return {}; }

private:
    std::string _color;  // Of the theme.
    mutable std::optional<Color> _tint;

public:
    RECORD(Graphic, raycastTarget, touchMargin, _color)
};
