#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"

// A ratio that the player sets with a handle. It cannot be dragged before SetEnable.
class SliderBar : public Component {
public:
    Ref<Button> SliderBtn;
    Ref<Image> FillImage;
    int PageCount = 0;  // The handle moves in this many equal steps from end to end. 0: it moves freely.
    Event<> OnRatioChanged;

    // From 0 to 1. SetRatio may set a value between two stops; the handle then shows the nearer stop.
    float CurrentRatio() const { return _currentRatio; }
    void SetRatio(float ratio);
    void SetRatioWithoutCall(float ratio);

    void SetEnable(bool enable);

    RECORD(SliderBar, SliderBtn, FillImage, PageCount, OnRatioChanged)

private:
    void Created() override;

    // Rounds `value` to the nearest stop between `min` and `max`.
    float GetPagedValue(float value, float min, float max) const;
    void DragTo(Vector2 pixel);

    float _currentRatio = 0;
    bool _enable = false;
};
