#include "view/ui/widgets/preview/ui_camera_background.h"

#include <algorithm>

#include "engine/math/color_space.h"
#include "sim/data/text_colors.h"

UICameraBackground::UICameraBackground(Place place) { _material.alwaysOnTop = place == InFront; }

void UICameraBackground::SetAlpha(float alpha) { _look.alpha = std::clamp(alpha, 0.0f, 1.0f); }

void UICameraBackground::SetColor(Color top, Color bottom) {
    if (Dot(Miscs::ToFloat4(bottom), Miscs::ToFloat4(bottom)) < 1e-10f) {
        const auto [hue, saturation, value] = Miscs::ToHsv(top);
        const float turned = hue < 0.5f ? hue - 0.125f : hue + 0.125f;
        bottom = Miscs::FromHsv({turned < 0 ? turned + 1 : turned, saturation * 1.1f, value * 0.8f});
    }
    _look.top = top;
    _look.bottom = bottom;
}

void UICameraBackground::SetCoinStyle() { SetColor(Color::Hex(0xB4B4B4), Color::Hex(0x787878)); }

void UICameraBackground::SetDiamondStyle() { SetColor(Color::Hex(0x3CBE78), Color::Hex(0x196450)); }

void UICameraBackground::SetQualityStyle(int qualityIndex) {
    constexpr float Brighter = 1.2f;
    const auto [r, g, b, a] = Miscs::GetQualityColor(qualityIndex);
    SetColor({r * Brighter, g * Brighter, b * Brighter, a * Brighter});
}

void UICameraBackground::Draw(DrawList& list) {
    if (_look.alpha <= 0) return;
    _material.Set("_TopColor", _look.top);
    _material.Set("_BottomColor", _look.bottom);
    _material.Set("_Alpha", _look.alpha);
    list.DrawUnplaced(_cover, _material, 1);
}
