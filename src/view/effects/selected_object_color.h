#pragma once

#include <cmath>
#include <numbers>

#include "view/effects/hurt_effect_editor.h"

// The tint of a selected or encouraged soldier. The alpha is the strength of the tint.
inline Color SelectedObjectColor(bool selected, bool motivated, const HurtEffectEditor& looks, double unscaledTime) {
    if (!selected && !motivated) return {1, 1, 1, 0};
    Color tint = motivated ? looks.embraveObjectColorLerpTo : looks.selectedObjectColorLerpTo;
    const double period = looks.selectedObjectColorChangeDuration;
    if (period > 0) tint.a = float(std::abs(tint.a * std::sin(unscaledTime / period * std::numbers::pi)));
    return tint;
}
