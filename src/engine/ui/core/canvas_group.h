#pragma once

#include "engine/record/record.h"
#include "engine/ui/core/element_part.h"

// Fades its element with all that hangs from it, or keeps pointers from it.
class CanvasGroup : public ElementPart {
public:
    float alpha = 1;
    bool interactable = true;    // Else it covers what lies behind, but nothing in it answers.
    bool blocksRaycasts = true;  // Else pointers go through it.
    bool ignoreParentGroups = false;
    bool gray = false;

    // The object's group, which is added when it is missing.
    static CanvasGroup& Of(Object& object);

    void Amend(ElementState& state) const override;

    RECORD(CanvasGroup, alpha, interactable, blocksRaycasts, ignoreParentGroups, gray)
};
