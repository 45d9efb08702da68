/*
 * Paints a sprite, a plain colour or a texture into an element's rectangle. A sprite given by name
 * is loaded when GetSprite first needs it, and both Measure and Paint go through GetSprite.
 * Setting a different sprite marks the layout dirty, because an image that keeps its proportions
 * reports the sprite's size as its preferred one.
 */
#include "engine/ui/core/image.h"

#include <algorithm>

#include "engine/base/scope.h"
#include "engine/ui/paint/painter.h"
#include "engine/ui/paint/sprites.h"

namespace {

bool IsNineSliced(const Sprite& sprite) { return sprite.border != Edges{}; }

// In a room of 200 x 100, a sprite of 50 x 50 has the ratios 4 and 2. It becomes 100 x 100, or 200
// x 200 if it covers, and is centred either way.
Rect WithProportions(const Rect& room, Vector2 proportions, bool covers) {
    const auto [least, most] = std::minmax({room.width / proportions.x, room.height / proportions.y});
    const Vector2 size = proportions * (covers ? most : least);
    return Rect::Between(room.Center() - size / 2, room.Center() + size / 2);
}

}  // namespace

const SpriteRef& Image::GetSprite() const {
    if (!_loaded && !_sprite.empty()) _loaded = GetScope().Need<Sprites>().Get(_sprite);
    return _loaded;
}

void Image::SetSprite(SpriteRef sprite) {
    // If a name is still set, the same sprite goes on, so that the name is cleared too.
    if (sprite == _loaded && _sprite.empty()) return;
    _sprite.clear();
    _loaded = std::move(sprite);
    GetRectTransform().MarkLayoutDirty();
}

void Image::SetSprite(std::string_view name) {
    if (name.empty()) return SetSprite(SpriteRef());
    if (name == _sprite) return;
    _sprite = name;
    _loaded.reset();
    GetRectTransform().MarkLayoutDirty();
}

// The comparison also turns NaN into 0.
void Image::SetFillAmount(float amount) { _fillAmount = amount > 0 ? std::min(amount, 1.0f) : 0; }

Extent Image::Measure(Axis axis) {
    const SpriteRef& sprite = GetSprite();
    if (!sprite || stretch || IsNineSliced(*sprite)) return {};
    return {0, Along(axis, sprite->Size()), 0};
}

void Image::Paint(Painter& painter) {
    const SpriteRef& sprite = GetSprite();
    const Color color = GetColor();
    Rect rect = GetRectTransform().GetRect();
    if (_fillAmount <= 0 || color.a <= 0 || rect.IsEmpty()) return;
    painter.additive = additive;
    // Keeps a gray that the painter already had, while `additive` replaces the old value.
    painter.gray |= gray;
    const Rect part = FilledPart();
    if (!sprite) return painter.Fill(Rect::Between(rect.At(part.Min()), rect.At(part.Max())), color);

    if (!stretch && !IsNineSliced(*sprite)) rect = WithProportions(rect, sprite->Size(), cover);
    // Relies on Clock and CounterClock being the last methods of the enum. A full image takes the
    // plain Draw below, with the whole sprite as its part.
    if (fillMethod >= FillMethod::Clock && _fillAmount < 1) {
        painter.DrawSector(*sprite, rect, color, 0, fillMethod == FillMethod::Clock ? _fillAmount : -_fillAmount);
    } else {
        painter.Draw(*sprite, rect, color, part);
    }
}

// The part is in shares of the rectangle. Left with an amount of 0.25 gives {0.75, 0, 0.25, 1},
// the rightmost quarter.
Rect Image::FilledPart() const {
    switch (fillMethod) {
        case FillMethod::Left:
            return {1 - _fillAmount, 0, _fillAmount, 1};
        case FillMethod::Up:
            return {0, 0, 1, _fillAmount};
        case FillMethod::Down:
            return {0, 1 - _fillAmount, 1, _fillAmount};
        default:
            return {0, 0, _fillAmount, 1};
    }
}

void RawImage::Paint(Painter& painter) {
    if (texture) painter.Draw(*texture, GetRectTransform().GetRect(), GetColor(), uv);
}
