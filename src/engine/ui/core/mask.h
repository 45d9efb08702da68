#pragma once

#include <string>

#include "engine/ui/core/rect_transform.h"
#include "engine/ui/paint/sprite.h"

// Its element's children are seen and hit only inside its rectangle. With a sprite they are seen only inside that
// shape, which costs a draw: "Mask": {} or "Mask": "circle".
class Mask : public ElementPart {
public:
    Edges padding;  // Below 0 it leaves room for shadows.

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
