#pragma once

#include "engine/motion/tweens.h"
#include "engine/routine/routine.h"
#include "engine/ui/controls/scroll_rect.h"
#include "engine/ui/core/image.h"

// The dark of a spotlight, with a hole in it. It keeps pointers from all that is dark, or from everything.
class GuideSpotLightMask : public Graphic {
public:
    Rect hole;                           // In its own units. An empty one leaves no hole.
    std::vector<Ref<ScrollRect>> texts;  // Texts in the hole. They scroll, unless nothing can be touched.
    void SetRaycastFilterTarget(Ref<RectTransform> target, bool blockAll);

    void Paint(Painter& painter) override;
    bool BlocksTouch(Vector2 pixel) const override;

    RECORD_OF_BASE(GuideSpotLightMask, Graphic)

private:
    Ref<RectTransform> _target;
    bool _blockAll = false;
};

// Darkens the screen around an element and what its GuideMark says is read with it, and follows them: the template
// "guide_spotlight". A tap on the dark is answered by closing in on the element once more.
class GuideSpotlight : public Component {
public:
    Ref<GuideSpotLightMask> blackCover;
    Ref<Image> squareFrame;
    float focusTime = 0.3f, fadeTime = 0.1f;
    Color blackCoverColor = {0, 0, 0, 0.5f};
    Vector2 defaultPadding, framePadding;  // What the light is larger than its target, and the frame than that.

    // Once the target has found its size. With `filterRaycast` only it can be touched, with `blockAll` nothing.
    void FocusOn(Object& target, bool filterRaycast, bool blockAll) {
        FocusOn(target, filterRaycast, blockAll, defaultPadding, {});
    }
    void FocusOn(Object& target, bool filterRaycast, bool blockAll, Vector2 padding, Vector2 offset);
    void TurnOff();

    void CloseIn();  // On the target, once more.

    RECORD(GuideSpotlight, blackCover, squareFrame, focusTime, fadeTime, blackCoverColor, defaultPadding, framePadding)
    HANDLERS(GuideSpotlight, CloseIn)

private:
    void Created() override;
    void LateUpdated() override;
    Routine Focus(bool filterRaycast, bool blockAll);
    void Follow();

    Rect LightOn(const RectTransform& element) const;

    Ref<RectTransform> _target;
    std::vector<Ref<RectTransform>> _readWith;
    bool _isOnlyRead = false;  // Nothing can be pressed.
    Vector2 _ground;
    Vector2 _padding;
    Vector2 _offset;  // Pixels of the screen.
    float _zoom = 1;  // Of the hole, which closes in on its target.
};
