#pragma once

#include "engine/motion/tweens.h"
#include "engine/routine/routine.h"
#include "engine/ui/controls/scroll_rect.h"
#include "engine/ui/core/image.h"

// The dark cover of a spotlight, with a hole in it.
class GuideSpotLightMask : public Graphic {
public:
    Rect hole;                           // In the cover's units. Empty for no hole.
    std::vector<Ref<ScrollRect>> texts;  // Can be scrolled unless all touches are blocked.
    void SetRaycastFilterTarget(Ref<RectTransform> target, bool blockAll);

    void Paint(Painter& painter) override;
    bool BlocksTouch(Vector2 pixel) const override;

    RECORD_OF_BASE(GuideSpotLightMask, Graphic)

private:
    Ref<RectTransform> _target;
    bool _blockAll = false;
};

// Darkens the screen around an element and the texts in its GuideMark::readWith.
class GuideSpotlight : public Component {
public:
    Ref<GuideSpotLightMask> blackCover;
    Ref<Image> squareFrame;
    float focusTime = 0.3f, fadeTime = 0.1f;
    Color blackCoverColor = {0, 0, 0, 0.5f};
    // How much larger the light is than its target, and how much larger the frame is than the light.
    Vector2 defaultPadding, framePadding;

    // With `filterRaycast`, the player can only touch the target and its texts. With `blockAll`, he can touch nothing.
    void FocusOn(Object& target, bool filterRaycast, bool blockAll) {
        FocusOn(target, filterRaycast, blockAll, defaultPadding, {});
    }
    void FocusOn(Object& target, bool filterRaycast, bool blockAll, Vector2 padding, Vector2 offset);
    void TurnOff();

    void CloseIn();  // Enlarges the hole and shrinks it to the target again.

    RECORD(GuideSpotlight, blackCover, squareFrame, focusTime, fadeTime, blackCoverColor, defaultPadding, framePadding)
    HANDLERS(GuideSpotlight, CloseIn)

private:
    void Created() override;
    void LateUpdated() override;
    Routine Focus(bool filterRaycast, bool blockAll);
    void Follow();

    Rect LightOn(const RectTransform& element, Vector2 padding) const;

    Ref<RectTransform> _target;
    std::vector<Ref<RectTransform>> _readWith;
    bool _isOnlyRead = false;  // The player can read the target, but not press it.
    Vector2 _ground;
    Vector2 _padding;
    Vector2 _offset;  // Pixels of the screen.
    float _zoom = 1;  // The scale of the hole while it closes in.
};
