#pragma once

#include "engine/ecs/entity.h"
#include "engine/model/figure_crowd.h"
#include "view/battle/hurt_effect_component.h"
#include "view/battle/unit_motion.h"

// What the screen keeps beside a small enemy or a soldier.
struct UnitFigure {
    Entity entity;
    bool isSeen = false;  // In the last frame. Out of the picture nothing below is kept up.
    FigureMotion motion;
    VA_AnimatorComponent animator;
    HurtEffectComponent hurt;
    Fix lastAttack = -1;  // When the attack began that it has played last.
    FigureColors colors;

    // As it comes into the picture: in its place, in the middle of what it does, and without a flash for what is past.
    void Appear(const FixedPosition& place, const UnitAnimation& asked, const VA_AnimationLibrary& library, Fix now);

    // Follows its place, and takes up the clip that the rules ask for, or else walks or stands.
    void Follow(const FixedPosition& place, const UnitAnimation& asked, const VA_AnimationLibrary& library, Fix now,
                MotionStep step);

    // It leans back by `tilt` degrees, and flinches while `shake` goes from 0 to 1.
    Matrix4 Place(float tilt = 0, float shake = 0) const;
};
