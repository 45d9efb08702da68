#pragma once

#include "engine/object/component.h"
#include "engine/record/record.h"

// A dashed ring on the ground that shows a radius, such as a tower's range. It comes as the template "ring_effect".
class RingEffect : public Component {
public:
    float defaultRadius = 5;
    float width = 0.15f;    // Of its line.
    float density = 1.23f;  // Dashes in a unit of its length.
    RECORD(RingEffect, defaultRadius, width, density)

    void SetRadius(float radius);
    void Render();

private:
    void Created() override;
};
