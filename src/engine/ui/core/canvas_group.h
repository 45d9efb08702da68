#pragma once

#include "engine/record/record.h"
#include "engine/ui/core/element_part.h"

// Fades its element and everything below it, or keeps pointers away from them.
class CanvasGroup : public ElementPart {
public:
    float alpha = 1;
    bool interactable = true;    // If false, it ignores pointers, but still covers what is behind.
    bool blocksRaycasts = true;  // If false, pointers go through it.
    bool ignoreParentGroups = false;
    bool gray = false;

    // Returns the object's group. Adds one if it is missing.
    static CanvasGroup& Of(Object& object);

    void Amend(ElementState& state) const override;

    RECORD(CanvasGroup, alpha, interactable, blocksRaycasts, ignoreParentGroups, gray)
};
