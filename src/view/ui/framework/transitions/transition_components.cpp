#include "view/ui/framework/transitions/transition_components.h"

#include "engine/template/component_types.h"
#include "view/ui/framework/transitions/scene_transition_animation.h"
#include "view/ui/framework/transitions/transition_anim.h"

void RegisterTransitionComponents(ComponentTypes& components) {
    components.Register<SceneTransitionAnimation>("SceneTransitionAnimation");
    components.Register<SceneObjectTransitionAnim>("SceneObjectTransitionAnim");
    components.Register<TransitionAnim>("TransitionAnim");
    components.Register<UITransitionAnim>("UITransitionAnim");
}
