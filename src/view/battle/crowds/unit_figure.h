#pragma once

#include "engine/ecs/entity.h"
#include "engine/model/figure_crowd.h"
#include "view/battle/hurt_effect_component.h"
#include "view/battle/unit_motion.h"

// How a small enemy or a soldier is drawn.
struct UnitFigure {
    Entity entity;
    bool isSeen = false;  // Whether it was visible in the last frame. If not, the fields below are outdated.
    FigureMotion motion;
    VA_AnimatorComponent animator;
    HurtEffectComponent hurt;
    Fix lastAttack = -1;  // When the last attack began that the figure has played.
    FigureColors colors;

    // Call this when the unit comes into view, or when the match has caught up on several ticks. The figure starts in
    // the middle of its clip, without a flash for past hits.
    void Appear(const FixedPosition& place, const UnitAnimation& asked, const VA_AnimationLibrary& library, Fix now);

    // Follows the unit's place, and plays the attack or death that the match asks for. Without one, the figure walks or
    // stands.
    void Follow(const FixedPosition& place, const UnitAnimation& asked, const VA_AnimationLibrary& library, Fix now,
                MotionStep step);

    // Returns where to draw the figure. It leans back by `tilt` degrees, and flinches while `shake` goes from 0 to 1.
    Matrix4 Place(float tilt = 0, float shake = 0) const;
};
