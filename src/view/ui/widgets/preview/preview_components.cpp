/*
 * Registers the component types of the previews in a single call; a new one has to join this list
 * to be registered with them.
 */
#include "engine/template/register_all.h"
#include "view/ui/widgets/preview/town_picture.h"
#include "view/ui/widgets/preview/ui_camera_controllers.h"
#include "view/view_components.h"

void RegisterPreviewComponents(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<CanvasParticles, TownPicture, UICamaraControllerRenderTexture, UICameraControllerScene,
                UICamearControllerEnemySelection>(components, handlers);
}
