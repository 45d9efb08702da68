/*
 * Declares the component that hides the scene change behind a picture and a falling day count.
 */
#pragma once

#include "engine/draw/texture.h"
#include "engine/motion/curve.h"
#include "engine/ui/core/canvas_group.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "view/ui/widgets/canvas_particles.h"

// The transition from the fallen town to the first lesson.
class GuideIntroFinishPanel : public Component {
public:
    // Gets the picture of the old match in Created.
    Ref<RawImage> rawImage;
    Ref<Image> vignetteImage;
    Ref<CanvasGroup> dayCanvasGroup;
    Ref<Label> dayText;
    // Shapes the pace of the count from day 91 to day 1 in RollBack.
    Curve dayTextRollingCurve;
    Ref<CanvasParticles> ps;

    RECORD(GuideIntroFinishPanel, rawImage, vignetteImage, dayCanvasGroup, dayText, dayTextRollingCurve, ps)

private:
    void Created() override;
    void Started() override;
    void RollBack(Scope& match);
};
