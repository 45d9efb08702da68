/*
 * Registers the animation components and looping effects through one RegisterAll call. A new
 * component of this kind must join the type list to be registered here.
 */
#include "engine/template/register_all.h"
#include "view/ui/framework/animation/complex_panel_animation.h"
#include "view/ui/framework/animation/holder_animations.h"
#include "view/ui/framework/animation/looping_effects.h"
#include "view/ui/framework/animation/pulse_animation.h"
#include "view/ui/framework/animation/simple_panel_animation.h"
#include "view/ui/framework/animation/ui_animator.h"
#include "view/ui/framework/animation/ui_gyroscope_animation.h"
#include "view/ui/framework/animation/ui_text_counter.h"
#include "view/view_components.h"

// SlidingHolderAnimation isn't listed: it only serves as a base, and the two listed classes
// derived from it are registered themselves.
void RegisterAnimationComponents(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<UIAnimation, UIAnimator, PulseAnimation, SimplePanelAnimation, ComplexPanelAnimation,
                SimpleBornDeathUIAnimation, SimpleShowHideUIAnimation, BuildingOperationViewAnimation, UIBreathingText,
                UIFade, UIFadeToggle, UIFrameAnimation, UIGyroscopeAnimation, UITextCounter>(components, handlers);
}
