#include "view/ui/framework/animation/animation_components.h"

#include "engine/template/component_types.h"
#include "view/ui/framework/animation/complex_panel_animation.h"
#include "view/ui/framework/animation/holder_animations.h"
#include "view/ui/framework/animation/looping_effects.h"
#include "view/ui/framework/animation/pulse_animation.h"
#include "view/ui/framework/animation/simple_panel_animation.h"
#include "view/ui/framework/animation/ui_animator.h"
#include "view/ui/framework/animation/ui_gyroscope_animation.h"
#include "view/ui/framework/animation/ui_text_counter.h"

void RegisterAnimationComponents(ComponentTypes& components) {
    components.Register<UIAnimation>("UIAnimation");
    components.Register<UIAnimator>("UIAnimator");
    components.Register<PulseAnimation>("PulseAnimation");
    components.Register<SimplePanelAnimation>("SimplePanelAnimation");
    components.Register<ComplexPanelAnimation>("ComplexPanelAnimation");
    components.Register<SimpleBornDeathUIAnimation>("SimpleBornDeathUIAnimation");
    components.Register<SimpleShowHideUIAnimation>("SimpleShowHideUIAnimation");
    components.Register<BuildingOperationViewAnimation>("BuildingOperationViewAnimation");
    components.Register<UIBreathingText>("UIBreathingText");
    components.Register<UIFade>("UIFade");
    components.Register<UIFadeToggle>("UIFadeToggle");
    components.Register<UIFrameAnimation>("UIFrameAnimation");
    components.Register<UIGyroscopeAnimation>("UIGyroscopeAnimation");
    components.Register<UITextCounter>("UITextCounter");
}
