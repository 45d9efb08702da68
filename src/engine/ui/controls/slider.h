#pragma once

#include "engine/ui/controls/selectable.h"
#include "engine/ui/core/image.h"

// A number that the player sets by a press or a drag along a horizontal track.
class Slider : public Selectable {
public:
    Slider() { moves = false; }

    Event<float> onValueChanged;

    float Value() const { return _value; }
    void SetValue(float value);
    void SetValueWithoutNotify(float value);

    bool Takes(PointerEvent event, const PointerData& pointer) const override;
    void OnPointer(PointerEvent event, const PointerData& pointer) override;

private:
    void Created() override { SetValueWithoutNotify(_value); }
    void MoveTo(Vector2 pixel);

    float _value = 0, _minValue = 0, _maxValue = 1;
    bool _wholeNumbers = false;
    Ref<Image> _fill;
    Ref<RectTransform> _handle;  // Travels over the width of its parent.

public:
    RECORD_OF_BASE(Slider, Selectable, onValueChanged, _value, _minValue, _maxValue, _wholeNumbers, _fill, _handle)
};
