#pragma once

#include <algorithm>
#include <cmath>
#include <numbers>

// The flash of a unit whose health falls below its lowest value so far.
struct HurtEffectComponent {
    float EffectStartTime = -999;
    int LastHealth = -1;  // -1 before the first call of Notice.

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

    // How much of the flash's colour is added.
    static float StrengthAt(float progress) {
        return progress < 1 ? 1 - std::sin(progress * std::numbers::pi_v<float> / 2) : 0;
    }
};
