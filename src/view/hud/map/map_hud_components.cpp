#include "view/hud/map/map_hud_components.h"

#include "engine/template/component_types.h"
#include "view/hud/map/mini_map_controls.h"

void RegisterMapHud(ComponentTypes& components) {
    components.Register<MapButton>("MapButton");
    components.Register<MapDragHandler>("MapDragHandler");
    components.Register<MiniMap>("MiniMap");
    components.Register<MiniMapCameraUI>("MiniMapCameraUI");
    components.Register<MiniMapRotationHandler>("MiniMapRotationHandler");
}
