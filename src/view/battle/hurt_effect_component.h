#pragma once

#include <algorithm>
#include <cmath>
#include <numbers>

// The flash that shows that a unit was hit.
struct HurtEffectComponent {
    float EffectStartTime = -999;
    int LastHealth = -1;  // -1 until it is known.

    void Notice(int health, float now) {
        health = std::max(health, 0);
        if (LastHealth != -1 && health >= LastHealth) return;
        if (LastHealth != -1) EffectStartTime = now;
        LastHealth = health;
    }

    // From 0 at the hit to 1 when the flash is over. Always 1 if `duration` is 0.
    float Progress(float now, float duration) const {
        return now - EffectStartTime < duration ? (now - EffectStartTime) / duration : 1;
    }

    // How strongly the flash colours the unit: 1 at the hit, 0 when the flash is over.
    static float StrengthAt(float progress) {
        return progress < 1 ? 1 - std::sin(progress * std::numbers::pi_v<float> / 2) : 0;
    }
};
