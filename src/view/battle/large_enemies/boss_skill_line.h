#pragma once

#include "engine/math/vector.h"
#include "engine/object/component.h"
#include "engine/record/math_json.h"

// A band between two bosses when a skill evens out their health. An AutoDestroy in its template must remove it.
class BossSkillLine : public Component {
public:
    float width = 0.35f;
    Color color;
    float seconds = 1;  // How long the band takes to thin out.
    RECORD(BossSkillLine, width, color, seconds)

    void Connect(Vector3 from, Vector3 to);
};
