#pragma once

#include "engine/task/event.h"
#include "engine/ui/core/pointer_handler.h"
#include "engine/ui/core/rect_transform.h"

// Shows which part of a list is visible, and can be dragged. Hidden if all is visible.
class Scrollbar : public ElementPart, public PointerHandler {
public:
    Event<float> onDragged;  // The new position, from 0 at the left or the top to 1.

    void Show(float place, float partSeen);

    void Amend(ElementState& state) const override;
    bool Takes(PointerEvent event, const PointerData& pointer) const override;
    void OnPointer(PointerEvent event, const PointerData& pointer) override;

private:
    Axis Direction() const;
    float Travel() const;
    float OffsetOf(Vector2 pixel) const;

    Ref<RectTransform> _handle;  // The part that shows the position. A child of the scrollbar.
    float _place = 0, _partSeen = 1;
    float _grip = 0;  // The distance from the handle's start to the pointer.

public:
    RECORD(Scrollbar, _handle)
};
