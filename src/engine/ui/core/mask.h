#pragma once

#include <string>

#include "engine/ui/core/rect_transform.h"
#include "engine/ui/paint/sprite.h"

// Clips the children of its element to its rectangle, or to the shape of a sprite: "Mask": "circle".
// Pointers always use the rectangle.
class Mask : public ElementPart {
public:
    Edges padding;  // Makes the visible area smaller. Negative values make it larger, for example for shadows.

    bool ClipChildren(Painter& painter) override;
    bool LetsTouchIn(Vector2 pixel) const override;

    void ReadShort(JsonReader& json) { _sprite = json.Text(); }

private:
    Rect Window() const { return padding.Inside(GetRectTransform().GetRect()); }

    std::string _sprite;
    SpriteRef _shape;

public:
    RECORD(Mask, padding, _sprite)
};
