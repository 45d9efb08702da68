#include "view/hud/map/map_hud_components.h"

#include "engine/template/component_types.h"
#include "view/hud/map/fog_searcher_confirm_view.h"
#include "view/hud/map/mini_map_controls.h"

void RegisterMapHud(ComponentTypes& components, Handlers& handlers) {
    components.Register<FogSearcherConfirmView>("FogSearcherConfirmView");
    components.Register<MapButton>("MapButton");
    components.Register<MapDragHandler>("MapDragHandler");
    components.Register<MiniMap>("MiniMap");
    components.Register<MiniMapCameraUI>("MiniMapCameraUI");
    components.Register<MiniMapRotationHandler>("MiniMapRotationHandler");
    handlers.Register("OnConfirmBtnClick", &FogSearcherConfirmView::OnConfirmBtnClick);
}
