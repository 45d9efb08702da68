/*
 * Instantiates the blocker's template under the root, unless Scenes already finds a blocker, so
 * repeated calls add nothing.
 */
#include "view/ui/framework/input/ui_raycast_blocker.h"

#include "engine/object/scenes.h"
#include "engine/template/templates.h"

void Miscs::CreateUIRaycastBlocker(Scope& scene) {
    const auto& scenes = scene.Need<Scenes>();
    if (!scenes.Find<UIRaycastBlocker>()) scene.Need<Templates>().Instantiate("ui_raycast_blocker", scenes.Root());
}
