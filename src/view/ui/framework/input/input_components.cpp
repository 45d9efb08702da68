#include "engine/template/register_all.h"
#include "view/ui/framework/input/track_btn_click.h"
#include "view/ui/framework/input/ui_raycast_blocker.h"
#include "view/view_components.h"

void RegisterInputComponents(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<TrackBtnClick, UIRaycastBlocker>(components, handlers);
}
