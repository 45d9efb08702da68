#pragma once

#include <string>

#include "engine/ui/core/rect_transform.h"
#include "engine/ui/paint/sprite.h"

// Clips the children of its element to the element's rectangle, for drawing and for pointers. With a sprite, the
// children are only drawn inside the sprite's shape, which costs a draw call: "Mask": {} or "Mask": "circle".
class Mask : public ElementPart {
public:
    Edges padding;  // Negative values leave room for shadows.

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
