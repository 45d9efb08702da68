#pragma once

#include <cmath>
#include <numbers>

#include "view/effects/hurt_effect_editor.h"

// The tint with which a chosen or an encouraged soldier pulses, also in a pause. Its alpha is how much of it shows.
inline Color SelectedObjectColor(bool selected, bool motivated, const HurtEffectEditor& looks, double unscaledTime) {
    if (!selected && !motivated) return {1, 1, 1, 0};
    Color tint = motivated ? looks.embraveObjectColorLerpTo : looks.selectedObjectColorLerpTo;
    const double period = looks.selectedObjectColorChangeDuration;
    if (period > 0) tint.a = float(std::abs(tint.a * std::sin(unscaledTime / period * std::numbers::pi)));
    return tint;
}
