#pragma once

#include "engine/ecs/entity.h"
#include "engine/model/figure_crowd.h"
#include "view/battle/hurt_effect_component.h"
#include "view/battle/unit_motion.h"

// How a small enemy or a soldier is drawn.
struct UnitFigure {
    Entity entity;
    bool isSeen = false;  // If false, the fields below are outdated.
    FigureMotion motion;
    VA_AnimatorComponent animator;
    HurtEffectComponent hurt;
    Fix lastAttack = -1;  // Match time when the last played attack began.
    FigureColors colors;

    // Puts the figure in its place at once, without a flash for past hits.
    void Appear(const FixedPosition& place, const UnitAnimation& asked, const VA_AnimationLibrary& library, Fix now);

    // Follows the unit's place, and plays the attack or death that the match asks for.
    void Follow(const FixedPosition& place, const UnitAnimation& asked, const VA_AnimationLibrary& library, Fix now,
                MotionStep step);

    // Returns where to draw the figure. `tilt` is in degrees. `shake` goes from 0 at a hit to 1 when the shaking is
    // over.
    Matrix4 Place(float tilt = 0, float shake = 0) const;
};
