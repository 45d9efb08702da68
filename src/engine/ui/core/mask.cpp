/*
 * Pushes a mask in the sprite's shape, or a plain clip if there is none, and tests touches against
 * the padded rectangle in the element's own coordinates.
 */
#include "engine/ui/core/mask.h"

#include "engine/base/scope.h"
#include "engine/ui/paint/painter.h"
#include "engine/ui/paint/sprites.h"

bool Mask::ClipChildren(Painter& painter) {
    if (!_shape && !_sprite.empty()) _shape = GetScope().Need<Sprites>().Get(_sprite);
    _shape ? painter.PushMask(*_shape, Window()) : painter.PushClip(Window());
    return true;
}

bool Mask::LetsTouchIn(Vector2 pixel) const { return Window().Contains(GetRectTransform().FromScreen(pixel)); }
