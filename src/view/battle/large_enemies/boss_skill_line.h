#pragma once

#include "engine/math/vector.h"
#include "engine/object/component.h"
#include "engine/record/math_json.h"

// A band between two bosses that share their health. It comes as the template "boss_skill_line", which ends it.
class BossSkillLine : public Component {
public:
    float width = 0.35f;
    Color color;
    float seconds = 1;  // To thin out.
    RECORD(BossSkillLine, width, color, seconds)

    void Connect(Vector3 from, Vector3 to);
};
