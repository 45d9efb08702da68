#pragma once

#include <string>
#include <string_view>

#include "engine/ui/core/graphic.h"
#include "engine/ui/paint/sprite.h"

// The direction in which an image fills. Clock and CounterClock sweep from the top.
enum class FillMethod { Right, Left, Up, Down, Clock, CounterClock };

// Shows a sprite, or a plain colour if it has none:
//
//     "Image": "panel"      "Image": {"sprite": "bar_fill", "color": "health", "fillAmount": 0.5}
class Image : public Graphic {
public:
    FillMethod fillMethod = FillMethod::Right;
    bool stretch = false;  // Stretches even a sprite without borders, which would otherwise keep its proportions.
    bool cover = false;    // Fills the whole element. The sprite may reach beyond it.
    bool additive = false;
    bool gray = false;

    const SpriteRef& GetSprite() const;
    void SetSprite(SpriteRef sprite);
    void SetSprite(std::string_view name);

    // The part that is shown, from 0 to 1. SetFillAmount clamps its argument.
    float FillAmount() const { return _fillAmount; }
    void SetFillAmount(float amount);

    Extent Measure(Axis axis) override;
    void Paint(Painter& painter) override;

    void ReadShort(JsonReader& json) { _sprite = json.Text(); }

private:
    Rect FilledPart() const;

    std::string _sprite;
    mutable SpriteRef _loaded;
    float _fillAmount = 1;

public:
    RECORD_OF_BASE(Image, Graphic, _sprite, _fillAmount, fillMethod, stretch, cover, additive, gray)
};

// A picture that the game draws itself, such as a map.
class RawImage : public Graphic {
public:
    std::shared_ptr<const Texture> texture;
    Rect uv = {0, 0, 1, 1};

    void Paint(Painter& painter) override;
};
