#include "engine/template/register_all.h"
#include "view/hud/map/fog_searcher_confirm_view.h"
#include "view/hud/map/mini_map_controls.h"
#include "view/view_components.h"

void RegisterMapHud(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<FogSearcherConfirmView, MapButton, MapDragHandler, MiniMap, MiniMapCameraUI, MiniMapRotationHandler>(
        components, handlers);
}
