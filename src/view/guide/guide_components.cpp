/*
 * Hands the guide's component types to the shared registration template in one call. A new guide
 * component joins by being added to this list.
 */
#include "engine/template/register_all.h"
#include "view/guide/guide_finger.h"
#include "view/guide/guide_mark.h"
#include "view/guide/guide_moving_finger.h"
#include "view/guide/guide_spotlight.h"
#include "view/view_components.h"

void RegisterGuideComponents(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<GuideFinger, GuideFingerRotate, GuideFingerZoom, GuideMark, GuideMovingFinger, GuideSpotlight,
                GuideSpotLightMask>(components, handlers);
}
