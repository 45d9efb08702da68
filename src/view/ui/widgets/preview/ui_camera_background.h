#pragma once

#include "engine/draw/draw_list.h"

// A vertical gradient that fills a preview's picture, behind the model or as a veil in front of it.
class UICameraBackground {
public:
    enum Place { Behind, InFront };
    explicit UICameraBackground(Place place = Behind);

    void SetAlpha(float alpha);

    // If `bottom` is left out, it is a darker colour that resembles `top`.
    void SetColor(Color top, Color bottom = {0, 0, 0, 0});
    void SetCoinStyle();
    void SetDiamondStyle();
    void SetQualityStyle(int qualityIndex);
    void SetDifficultyStyle(int /*difficulty*/) {}  // Does nothing.

    struct Look {
        Color top, bottom;
        float alpha = 1;

        bool operator==(const Look&) const = default;
    };
    const Look& GetLook() const { return _look; }

    void Draw(DrawList& list);

private:
    Look _look;
    Mesh _cover = Mesh::WholePicture();
    Material _material{"backdrop", Blend::Mixed};
};
