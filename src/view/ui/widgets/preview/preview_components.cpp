#include "view/ui/widgets/preview/preview_components.h"

#include "engine/template/component_types.h"
#include "view/ui/widgets/preview/ui_camera_controllers.h"

void RegisterPreviewComponents(ComponentTypes& components) {
    components.Register<CanvasParticles>("CanvasParticles");
    components.Register<UICamaraControllerRenderTexture>("UICamaraControllerRenderTexture");
    components.Register<UICameraControllerScene>("UICameraControllerScene");
    components.Register<UICamearControllerEnemySelection>("UICamearControllerEnemySelection");
}
