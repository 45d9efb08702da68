#include "engine/template/register_all.h"
#include "view/ui/framework/transitions/scene_transition_animation.h"
#include "view/ui/framework/transitions/transition_anim.h"
#include "view/view_components.h"

void RegisterTransitionComponents(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<SceneTransitionAnimation, SceneObjectTransitionAnim, TransitionAnim, UITransitionAnim>(components,
                                                                                                       handlers);
}
