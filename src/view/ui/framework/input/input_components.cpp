#include "view/ui/framework/input/input_components.h"

#include "engine/template/component_types.h"
#include "view/ui/framework/input/track_btn_click.h"
#include "view/ui/framework/input/ui_raycast_blocker.h"

void RegisterInputComponents(ComponentTypes& components) {
    components.Register<TrackBtnClick>("TrackBtnClick");
    components.Register<UIRaycastBlocker>("UIRaycastBlocker");
}
