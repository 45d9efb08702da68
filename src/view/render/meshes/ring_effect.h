#pragma once

#include "engine/object/component.h"
#include "engine/record/record.h"

// A dashed ring on the ground that shows a radius, such as a tower's range (template "ring_effect").
class RingEffect : public Component {
public:
    float defaultRadius = 5;
    float width = 0.15f;    // The width of its line.
    float density = 1.23f;  // Dashes per unit of length.
    RECORD(RingEffect, defaultRadius, width, density)

    void SetRadius(float radius);
    void Render();

private:
    void Created() override;
};
