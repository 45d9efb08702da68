#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/math/color.h"
#include "engine/ui/core/rect_transform.h"

// The base of everything that an element shows. A plain Graphic is an invisible area to touch.
class Graphic : public ElementPart {
public:
    bool raycastTarget = true;
    float touchMargin = 0;  // How far outside the rectangle a touch still counts.

    Color GetColor() const;
    void SetColor(Color color) { _tint = color; }
    void SetThemeColor(std::string_view name);
    float Alpha() const { return GetColor().a; }
    void SetAlpha(float alpha);

    bool BlocksTouch(Vector2 pixel) const override;

protected:
    // The colour while no other one is set.
    virtual Color DefaultColor() const { return {}; }

private:
    std::string _color;  // The name of a colour in the theme.
    mutable std::optional<Color> _tint;

public:
    RECORD(Graphic, raycastTarget, touchMargin, _color)
};
