#include "view/guide/guide_components.h"

#include "engine/template/component_types.h"
#include "view/guide/guide_finger.h"
#include "view/guide/guide_mark.h"
#include "view/guide/guide_moving_finger.h"
#include "view/guide/guide_spotlight.h"

void RegisterGuideComponents(ComponentTypes& components) {
    components.Register<GuideFinger>("GuideFinger");
    components.Register<GuideFingerRotate>("GuideFingerRotate");
    components.Register<GuideFingerZoom>("GuideFingerZoom");
    components.Register<GuideMark>("GuideMark");
    components.Register<GuideMovingFinger>("GuideMovingFinger");
    components.Register<GuideSpotlight>("GuideSpotlight");
    components.Register<GuideSpotLightMask>("GuideSpotLightMask");
}
